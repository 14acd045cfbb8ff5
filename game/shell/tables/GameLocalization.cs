/*
 * Finds the display text of an enum value in the dictionary for its type. The overloads of
 * GetLocalization choose the dictionary by the type of the argument, and TextOf does the lookup
 * and the fallback. City names have no dictionary here and come from LocationDefinition.
 */
namespace Streethaul.Shell;

/// <summary>The names that screens show for enum values. A value without a text is shown by its own name.</summary>
public static class GameLocalization
{
    public static readonly IReadOnlyDictionary<eReward, string> rewardCategoryLookup = new Dictionary<eReward, string>
    {
        [eReward.GarageOperationUnlock] = "New Garage Operation",
        [eReward.Paint] = "New Paint Job",
        [eReward.Location] = "New Location",
    };

    /// <summary>
    /// Paint has no entry, so its text is "Paint".
    /// </summary>
    public static readonly IReadOnlyDictionary<eGarageAction, string> garageActionLookup = new Dictionary<eGarageAction, string>
    {
        [eGarageAction.PowerWash] = "Power Washing",
    };

    /// <summary>
    /// The texts are for display only and can differ from the names: Teal becomes "Deep Green
    /// (Pearl)".
    /// </summary>
    public static readonly IReadOnlyDictionary<eTruckPaint, string> truckPaintDescriptionLookup = new Dictionary<eTruckPaint, string>
    {
        [eTruckPaint.Green] = "Forest Green Matte",
        [eTruckPaint.Red] = "Glossy Red",
        [eTruckPaint.Teal] = "Deep Green (Pearl)",
    };

    public static readonly IReadOnlyDictionary<eCargoType, string> cargoTypeNameLookup = new Dictionary<eCargoType, string>
    {
        [eCargoType.TrailerBox] = "Regular",
        [eCargoType.TrailerBoxRefrigerated] = "Refrigerated",
        [eCargoType.Dumper] = "Gravel",
        [eCargoType.OilTanker] = "Oil",
    };

    public static string GetLocalization(eCargoType cargo) => TextOf(cargoTypeNameLookup, cargo);
    public static string GetLocalization(eReward reward) => TextOf(rewardCategoryLookup, reward);
    public static string GetLocalization(eGarageAction action) => TextOf(garageActionLookup, action);
    public static string GetLocalization(eTruckPaint paint) => TextOf(truckPaintDescriptionLookup, paint);

    /// <summary>
    /// A missing entry doesn't throw: Cash has none and becomes "Cash", and a number outside the
    /// enum becomes its digits.
    /// </summary>
    static string TextOf<T>(IReadOnlyDictionary<T, string> texts, T kind) where T : struct, Enum =>
        texts.TryGetValue(kind, out var text) ? text : kind.ToString();
}
