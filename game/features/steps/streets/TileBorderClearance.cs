namespace Streethaul.Features;

/// <summary>
/// A tile is built without a look at its neighbours, so a house at its edge may stand in a street that runs just beyond it. This
/// last step notes what stands there, and whichever of two tiles is finished later clears the lanes of both.
/// </summary>
public sealed class TileBorderClearance : TileStep
{
    /// <summary>Houses come first: their doors and balconies share their fate.</summary>
    static readonly FeatureSlot[] slots =
    [
        BuildingPolygon.Slot, SpawnPositionFeature.LandcoverSlot,
        PolygonalSpawnPositionFeature.ResolvedRoadSideSlot, PolygonalSpawnPositionFeature.ResolvedBuildingDecorationSlot,
    ];

    readonly List<(Feature, FootprintBox)> atBorder = [];

    public override string StepTitle => "Border clearance";

    public override void ProcessTile(Tile tile, TileConfiguration configuration)
    {
        atBorder.Clear();
        var inner = FootprintBox.Around([tile.SceneTileCenter], MappingConstants.HalfTileSize - Lanes.Reach);
        foreach (var slot in slots)
            foreach (var feature in tile.GetFeatures<Feature>(slot) ?? [])
                if (FootprintBox.Of(HouseOf(feature) ?? feature) is var box && !inner.Contains(box))
                    atBorder.Add((feature, box));
    }

    static BuildingPolygon? HouseOf(Feature feature) => (feature as PolygonalSpawnPositionFeature)?.House as BuildingPolygon;

    public override void FinalizeProcessing(Tile tile) => tile.AtBorder = [.. atBorder];

    /// <summary>On the main thread, which owns the store and what is shown.</summary>
    internal static void MeetNeighbors(Tile tile)
    {
        for (var i = 0; i < 9; i++)
        {
            var identifier = TileData.GetIdentifier(tile.canonicalTileIDX + i % 3 - 1, tile.canonicalTileIDY + i / 3 - 1);
            if (identifier == tile.TileID || TileData.Instance.GetTileData(identifier) is not { IsFurnished: true } neighbor)
                continue;
            Clear(tile, neighbor);
            Clear(neighbor, tile);
        }
    }

    static void Clear(Tile tile, Tile neighbor)
    {
        if (neighbor.Lanes is not { } lanes)
            return;
        var near = FootprintBox.Around([neighbor.SceneTileCenter], MappingConstants.HalfTileSize + Lanes.Reach);
        foreach (var (feature, box) in tile.AtBorder)
        {
            if (!near.Overlaps(box))
                continue;
            if (feature is BuildingPolygon building)
                building.ExitMarked |= lanes.AreBlockedBy(building);
            else
                feature.IsSkipped |= HouseOf(feature) is { ExitMarked: true } || StandsIn(lanes, (SpawnPositionFeature)feature);
        }
    }

    static bool StandsIn(Lanes lanes, SpawnPositionFeature thing) =>
        thing.spawnClass != SpawnClass.SimpleBalcony && lanes.AreBlockedBy(thing);

    public override object Clone() => new TileBorderClearance();
}
