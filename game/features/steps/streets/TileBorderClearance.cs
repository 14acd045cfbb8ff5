namespace Streethaul.Features;

/// <summary>
/// Removes houses and objects that block a lane of a neighbouring tile. Each tile is built without its neighbours, so a house near its
/// border may stand on a street of the next tile. This last step lists what stands near the border. When a tile is finished, it is compared
/// with all neighbours that are finished too.
/// </summary>
public sealed class TileBorderClearance : TileStep
{
    /// <summary>Buildings must be checked first, because their doors and balconies are removed with them.</summary>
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
            {
                var box = FootprintBox.Of(HouseOf(feature) ?? feature);
                if (!inner.Contains(box))
                    atBorder.Add((feature, box));
            }
    }

    static BuildingPolygon? HouseOf(Feature feature) => (feature as PolygonalSpawnPositionFeature)?.House as BuildingPolygon;

    public override void FinalizeProcessing(Tile tile) => tile.AtBorder = [.. atBorder];

    /// <summary>Must be called on the main thread, because it reads the stored tiles and changes which features are shown.</summary>
    internal static void ClearWithNeighbors(Tile tile)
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
