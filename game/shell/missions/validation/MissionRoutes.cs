namespace Streethaul.Shell;

/// <summary>Writes into a job what was found for it: its places, the ways between them, and the ground that they need.</summary>
static class MissionRoutes
{
    /// <summary>World metres; a shorter one is over before it has begun.</summary>
    const float ShortestRoute = 50;

    /// <summary>Picks one of the tile's streets. Nothing changes when the tile has none.</summary>
    public static void PlaceOnTile(Mission mission, GameTileID tile, ePointOfInterest role)
    {
        if (PlacesOnTile(tile) is { Count: > 0 } places)
            mission.SetPoint(role, ZVUtils.RandomElement(places));
    }

    /// <summary>Where jobs can begin and end: one place on each street.</summary>
    public static List<Vector2d> PlacesOnTile(GameTileID tile) =>
        TileData.Instance.GetTileData(tile.GetIdentifier())?.tileQualityManager.GetQualitySatisfiedFeatures(eTileQuality.CanHaveSpawnPoint)
            ?.ConvertAll(MiddleOf) ?? [];

    /// <summary>
    /// Halfway from one crossing to the next. The point that stands for the whole street is as a rule one of its crossings.
    /// </summary>
    static Vector2d MiddleOf(Feature street) =>
        street is Line piece ? TileData.Origin.ToCoordinate(piece.lineMiddle) : street.featureCenter2d;

    public static void SetWayToPickup(Mission mission, bool success, Vector2d[] route)
    {
        mission.spawnToPickupRoute = route;
        mission.spawnToPickupRouteValidated = success && RouteTiles.Length(route) >= ShortestRoute;
        if (mission.spawnToPickupRouteValidated)
            mission.spawnToPickupRouteTileIDs = RouteTiles.Along(route);
    }

    public static void SetWayOn(Mission mission, bool success, Vector2d[] route)
    {
        mission.pickupToDestinationRoute = route;
        mission.pickupToDestinationRouteValidated = success && RouteTiles.Length(route) >= ShortestRoute;
        if (mission.pickupToDestinationRouteValidated)
            mission.pickupToDestinationRouteTileIDs = RouteTiles.Along(route);
    }

    /// <summary>Once both ways are there: how long they are, what lies round them, and which tiles that takes.</summary>
    public static void Measure(Mission mission)
    {
        DrawOutline(mission);
        mission.routeBoundaryTileIDs = RouteTiles.Around(mission.missionRouteBoundary!);
        mission.totalDistance =
            RouteTiles.Length(mission.spawnToPickupRoute ?? []) + RouteTiles.Length(mission.pickupToDestinationRoute ?? []);
        mission.allRouteTileIDs =
            [.. (mission.spawnToPickupRouteTileIDs ?? [])
                .Union(mission.pickupToDestinationRouteTileIDs ?? [])
                .Union(mission.routeBoundaryTileIDs)];
    }

    public static void DrawOutline(Mission mission) =>
        mission.missionRouteBoundary = RouteBoundary.Around(mission.spawnToPickupRoute, mission.pickupToDestinationRoute);

    public static void DrawRectangle(Mission mission) =>
        mission.missionRouteBoundary =
            RouteBoundary.RectangleAround([.. mission.spawnToPickupRoute ?? [], .. mission.pickupToDestinationRoute ?? []]);
}
