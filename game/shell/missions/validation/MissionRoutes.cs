namespace Streethaul.Shell;

/// <summary>Stores in a job what its validation has found: its points, the routes between them, and the tiles that they need.</summary>
static class MissionRoutes
{
    /// <summary>Shortest possible route, in web-mercator metres. A shorter drive would be over at once.</summary>
    const float MinRouteLength = 50;

    /// <summary>Chooses a point on one of the tile's streets. If the tile has no suitable street, nothing changes.</summary>
    public static void PlaceOnTile(Mission mission, GameTileID tile, ePointOfInterest role)
    {
        if (PlacesOnTile(tile) is { Count: > 0 } places)
            mission.SetPoint(role, ZVUtils.RandomElement(places));
    }

    /// <summary>The points of a tile where jobs can start and end: one on each suitable street.</summary>
    public static List<Vector2d> PlacesOnTile(GameTileID tile) =>
        TileData.Instance.GetTileData(tile.GetIdentifier())?.tileQualityManager.GetQualitySatisfiedFeatures(eTileQuality.CanHaveSpawnPoint)
            ?.ConvertAll(MiddleOf) ?? [];

    /// <summary>
    /// The point halfway between two junctions. <c>featureCenter2d</c> can't be used for this: it is one of the points of the whole street,
    /// and usually lies on a junction.
    /// </summary>
    static Vector2d MiddleOf(Feature street) =>
        street is Line piece ? TileData.Origin.ToCoordinate(piece.lineMiddle) : street.featureCenter2d;

    public static void SetRouteToPickup(Mission mission, bool success, Vector2d[] route)
    {
        mission.spawnToPickupRoute = route;
        mission.spawnToPickupRouteValidated = success && RouteTiles.Length(route) >= MinRouteLength;
        if (mission.spawnToPickupRouteValidated)
            mission.spawnToPickupRouteTileIDs = RouteTiles.Along(route);
    }

    public static void SetRouteToDestination(Mission mission, bool success, Vector2d[] route)
    {
        mission.pickupToDestinationRoute = route;
        mission.pickupToDestinationRouteValidated = success && RouteTiles.Length(route) >= MinRouteLength;
        if (mission.pickupToDestinationRouteValidated)
            mission.pickupToDestinationRouteTileIDs = RouteTiles.Along(route);
    }

    /// <summary>Called when both routes are known. Calculates their length, the outline round them, and all tiles that they need.</summary>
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
