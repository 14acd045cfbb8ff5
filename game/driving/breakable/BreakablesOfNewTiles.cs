namespace Streethaul.Driving;

/// <summary>
/// Finds breakable props beside the job's route, also in tiles that load later in the drive, and forgets them when their tile is removed.
/// </summary>
sealed class BreakablesOfNewTiles : IDisposable
{
    /// <summary>Props that are farther from the route than this, in metres, don't belong to it.</summary>
    const float MaxDistanceToRoute = 20;

    readonly RouteLeg?[] legs;
    readonly BreakablePropSettings settings;
    readonly Queue<(string TileId, eRouteLeg Leg)> queue = new();
    readonly Dictionary<string, List<RouteSegmentRoadSideFeature>> segmentsByTile = [];
    readonly TileData store = TileData.Instance;

    public BreakablesOfNewTiles(RouteLeg?[] legs, BreakablePropSettings settings)
    {
        this.legs = legs;
        this.settings = settings;
        TileDataRequester.TileDataPostProcessed += OnTilesFurnished;
        store.onTileRemoved += OnTilesRemoved;
        TileData.ForAllTiles(tile =>
        {
            if (tile.IsFurnished)
                Enqueue(tile.TileID);
        });
    }

    void OnTilesFurnished(string[] tileIds, eTileRoutine routine) => Array.ForEach(tileIds, Enqueue);

    void Enqueue(string tileId)
    {
        queue.Enqueue((tileId, eRouteLeg.SpawnToPickup));
        queue.Enqueue((tileId, eRouteLeg.PickupToDestination));
    }

    /// <summary>Handles one leg in one tile, because a frame has no time for more. Returns true if props were found.</summary>
    public bool HandleNext()
    {
        if (!queue.TryDequeue(out var next) || legs[(int)next.Leg] is not { } leg || store.GetTileData(next.TileId) is not { } tile)
            return false;
        var props = tile.GetFeatures<PolygonalSpawnPositionFeature>(PolygonalSpawnPositionFeature.ResolvedRoadSideSlot) ?? [];
        props = props.FindAll(prop => settings.TryGetProfile(prop.spawnClass, out _));
        if (props.Count == 0)
            return false;
        var grouping = new TileRouteSegmentRoadSideProps(PolygonalSpawnPositionFeature.ResolvedRoadSideSlot, MaxDistanceToRoute);
        grouping.AssignPropsToLeg(next.Leg, leg.Route, props);
        if (!segmentsByTile.TryGetValue(next.TileId, out var segments))
            segmentsByTile[next.TileId] = segments = [];
        foreach (var segment in grouping.SegmentFeatures)
        {
            leg.Add(segment);
            segments.Add(segment);
        }
        return grouping.SegmentFeatures.Count > 0;
    }

    void OnTilesRemoved(string[] tileIds)
    {
        foreach (var id in tileIds)
            if (segmentsByTile.Remove(id, out var segments))
                foreach (var segment in segments)
                    legs[(int)segment.leg]?.Remove(segment);
    }

    public void Dispose()
    {
        TileDataRequester.TileDataPostProcessed -= OnTilesFurnished;
        store.onTileRemoved -= OnTilesRemoved;
    }
}
