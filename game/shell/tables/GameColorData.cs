/*
 * Holds shared colours in two ways: those of fades and alerts are fields of a record and can
 * differ between its instances, while those of cargo labels are static and found by cargo type.
 */
namespace Streethaul.Shell;

/// <summary>Colours of fades, alerts and cargo labels.</summary>
public sealed class GameColorData : AssetRecord
{
    public Color FadeColor = Color.Clear;
    public Color FadeToBlack_textColor = new(0.9099731f, 0.9099731f, 0.9099731f);
    public Color OverlayAlert_displayColor = new(0.1698113f, 0.1698113f, 0.1698113f, 0.8588235f);
    public Color OverlayAlert_preDisplayColor = Color.White;
    public Color OverlayAlert_displayTextColor = new(0.9099731f, 0.9099731f, 0.9099731f);

    public static readonly Color TrailerBoxCargo_Color = new(0.8490566f, 0.7980548f, 0.6848522f);
    public static readonly Color TrailerBoxCargoRefrigerated_Color = new(0.5362673f, 0.8494786f, 0.9716981f);
    public static readonly Color TrailerBoxCargoTanker_Color = new(1, 0.818305f, 0);
    public static readonly Color TrailerBoxCargoDumper_Color = new(0.4764124f, 0.6037736f, 0.01423994f);

    /// <summary>
    /// Must stay below the four colours, because static fields are initialised from top to bottom
    /// and the dictionary would otherwise read them before they are set.
    /// </summary>
    public static readonly IReadOnlyDictionary<eCargoType, Color> cargoTypeUILookup = new Dictionary<eCargoType, Color>
    {
        [eCargoType.TrailerBox] = TrailerBoxCargo_Color,
        [eCargoType.TrailerBoxRefrigerated] = TrailerBoxCargoRefrigerated_Color,
        [eCargoType.OilTanker] = TrailerBoxCargoTanker_Color,
        [eCargoType.Dumper] = TrailerBoxCargoDumper_Color,
    };

    /// <summary>
    /// Throws KeyNotFoundException for a type without an entry, such as Count.
    /// </summary>
    public static Color GetTrailerBoxUIColor(eCargoType cargo) => cargoTypeUILookup[cargo];
}
