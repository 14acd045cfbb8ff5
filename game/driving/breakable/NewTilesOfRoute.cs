namespace Streethaul.Driving;

/// <summary>Finds breakable props beside the job's route in tiles that load during the drive, and forgets them when their tile is
/// removed.</summary>
sealed class NewTilesOfRoute : IDisposable
{
    /// <summary>Largest distance in metres between a prop and the route. Prepared routes use the same.</summary>
    const float BesideRoute = 20;

    readonly RouteLeg?[] legs;
    readonly BreakablePropSettings settings;
    readonly Queue<(string TileId, eRouteLeg Leg)> waiting = new();
    readonly Dictionary<string, List<RouteSegmentRoadSideFeature>> known = [];
    readonly TileData store = TileData.Instance;

    public NewTilesOfRoute(RouteLeg?[] legs, BreakablePropSettings settings)
    {
        this.legs = legs;
        this.settings = settings;
        TileDataRequester.TileDataPostProcessed += Furnished;
        store.onTileRemoved += Forget;
        TileData.ForAllTiles(tile =>
        {
            if (tile.IsFurnished)
                Await(tile.TileID);
        });
    }

    void Furnished(string[] tileIds, eTileRoutine routine) => Array.ForEach(tileIds, Await);

    void Await(string tileId)
    {
        waiting.Enqueue((tileId, eRouteLeg.SpawnToPickup));
        waiting.Enqueue((tileId, eRouteLeg.PickupToDestination));
    }

    /// <summary>Handles one leg in one tile, because a frame has no time for more. Returns true if props were found.</summary>
    public bool GroupNext()
    {
        if (!waiting.TryDequeue(out var next) || legs[(int)next.Leg] is not { } leg || store.GetTileData(next.TileId) is not { } tile)
            return false;
        var props = tile.GetFeatures<PolygonalSpawnPositionFeature>(PolygonalSpawnPositionFeature.ResolvedRoadSideSlot) ?? [];
        props = props.FindAll(prop => settings.TryGetProfile(prop.spawnClass, out _));
        if (props.Count == 0)
            return false;
        var grouping = new TileRouteSegmentRoadSideProps(PolygonalSpawnPositionFeature.ResolvedRoadSideSlot, BesideRoute);
        grouping.AssignPropsToLeg(next.Leg, leg.Route, props);
        if (!known.TryGetValue(next.TileId, out var pieces))
            known[next.TileId] = pieces = [];
        foreach (var piece in grouping.SegmentFeatures)
        {
            leg.Add(piece);
            pieces.Add(piece);
        }
        return grouping.SegmentFeatures.Count > 0;
    }

    void Forget(string[] tileIds)
    {
        foreach (var id in tileIds)
            if (known.Remove(id, out var pieces))
                foreach (var piece in pieces)
                    legs[(int)piece.leg]?.Remove(piece);
    }

    public void Dispose()
    {
        TileDataRequester.TileDataPostProcessed -= Furnished;
        store.onTileRemoved -= Forget;
    }
}
