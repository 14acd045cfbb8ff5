/*
 * Each building of the consumed slot ends in exactly one of two lists, replaced or unreplaced,
 * depending on whether ready-made footprints could be fitted to it. The fitted footprints of the
 * whole tile are gathered first and then turned into features. FinalizeProcessing hands over all
 * three lists.
 */
namespace Streethaul.Features;

/// <summary>
/// Replaces buildings by ready-made models if these cover enough of the building's ground. Without settings, no building is replaced.
/// </summary>
public sealed class TilePremadeBuildingSpawnPoints(
    FeatureSlot buildingPolygonConsumedSlot,
    FeatureSlot unreplacedSlot,
    FeatureSlot replacedSlot,
    PremadeBuildingFitting.Settings? settings = null) : TileStep
{
    readonly List<PolygonalSpawnPositionFeature> premadeBuildingFeatures = [];
    readonly List<BuildingPolygon> unreplacedBuildings = [], replacedBuildings = [];
    /// <summary>
    /// This field starts as a copy of the constructor's parameter and hides it in the methods, so
    /// Clone passes on what SetConfiguration set last.
    /// </summary>
    PremadeBuildingFitting.Settings? settings = settings;

    public override string StepTitle => "Premade building spawn points";

    /// <summary>
    /// Changes the settings for tiles that are requested later. A tile that is being processed has its own copy of the step.
    /// </summary>
    public void SetConfiguration(PremadeBuildingConfiguration? configuration) =>
        settings = PremadeBuildingFitting.Settings.From(configuration);

    public override void ProcessTile(Tile tile, TileConfiguration configuration)
    {
        premadeBuildingFeatures.Clear();
        unreplacedBuildings.Clear();
        replacedBuildings.Clear();
        var fitted = new List<PremadeBuildingFitting.FittedFootprint>();
        // IsReplaced also collects the fitted footprints in the list it is given, so it must run
        // just once per building.
        foreach (var building in tile.GetFeatures<BuildingPolygon>(buildingPolygonConsumedSlot) ?? [])
            (IsReplaced(building, fitted) ? replacedBuildings : unreplacedBuildings).Add(building);
        foreach (var f in fitted)
            premadeBuildingFeatures.Add(new(f.position, f.rotation, f.footprint.spawnClass, f.corners, System.Numerics.Vector3.Zero,
                f.position.Y)
            { id = f.fittedBuildingID });
    }

    /// <summary>
    /// Without settings, without a band for this height, or with a band that has no footprints, the
    /// result is false and no fitting is tried.
    /// </summary>
    bool IsReplaced(BuildingPolygon building, List<PremadeBuildingFitting.FittedFootprint> fitted) =>
        settings?.GetBand(building.renderHeight) is { footprints.Length: > 0 } band && PremadeBuildingFitting.TryReplace(
            building.polygonWorldEdges, PremadeBuildingFitting.GetArea(building.featureWorldPoints), band, settings, fitted, building.id);

    public override void FinalizeProcessing(Tile tile)
    {
        tile.AddFinalFeatures(PolygonalSpawnPositionFeature.PremadeBuildingSlot, premadeBuildingFeatures);
        tile.AddFinalFeatures(unreplacedSlot, unreplacedBuildings);
        tile.AddFinalFeatures(replacedSlot, replacedBuildings);
    }

    public override object Clone() =>
        new TilePremadeBuildingSpawnPoints(buildingPolygonConsumedSlot, unreplacedSlot, replacedSlot, settings);
}
