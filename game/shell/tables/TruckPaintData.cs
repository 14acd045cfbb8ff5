/*
 * Holds truck paint definitions and finds one by its paint value in the shared lookup of
 * DefinitionLookups.Current, which gives null for an unknown paint.
 */
namespace Streethaul.Shell;

public sealed class TruckPaintDefinition
{
    public eTruckPaint paint;
    public string colorName = "";
    public Color color;
    public float metallic, smoothness;

    public override string ToString() => $"Vaduv Color: {colorName}";
}

public sealed class TruckPaintData
{
    public List<TruckPaintDefinition> Items = [];

    public static Dictionary<eTruckPaint, TruckPaintDefinition> Lookup => DefinitionLookups.Current.Paints;

    public static TruckPaintDefinition? TruckPaint_GetDefinition(eTruckPaint paint) => Lookup.GetValueOrDefault(paint);

    /// <summary>
    /// Two nulls match, but null never matches a definition; otherwise only the paint value counts.
    /// </summary>
    public static bool Compare(TruckPaintDefinition? a, TruckPaintDefinition? b) => a == b || a?.paint == b?.paint;
}
