using System.Numerics;

namespace Streethaul.Shell;

/// <summary>Copies the active mission to where the drive's parts read it, and lays the scene's zero point on its first tile.</summary>
public sealed class MissionPrepare : PreSimulationBehavior
{
    /// <summary>World metres: farther away lies another city.</summary>
    const float WithinCity = 100_000;

    public override void Run(Action onComplete)
    {
        var player = Game.Instance.Player;
        if (player.Missions.Mission_GetActive() is { Data: { } definition, spawnToPickupRoute: [var first, ..] } mission)
        {
            FillCache(player.playerCacheData, mission, definition, first);
            mission.stats = new MissionStats();
            ShareRoutes(mission);
        }
        onComplete();
    }

    static void FillCache(PlayerCacheData cache, Mission mission, MissionDefinition definition, Vector2d start)
    {
        cache.spawnPoint = start;
        cache.pickupPoint = mission.pointOfInteresetCoordinate_pickupPoint;
        cache.destinationPoint = mission.pointOfInteresetCoordinate_destinationPoint;
        cache.route_spawnToPickup = mission.spawnToPickupRoute ?? [];
        cache.route_pickupToDestination = mission.pickupToDestinationRoute ?? [];
        cache.missionTimeRemaining = definition.secondsToComplete;
        cache.allRouteTileIDs = mission.allRouteTileIDs ?? [];
        cache.missionCargoType = definition.cargoType;
        cache.toPickup = true;
        cache.toDestination = false;
        cache.currentTileIdentifier = cache.newStreetName = cache.overlayAlertMessage = cache.fadeToBlackAlertMessage = "";
        cache.newUnannouncedStreetName = false;
        // Where every new truck's driver begins, whatever the last one looked at.
        cache.currentActiveCameraMode = eTruckCameraMode.Cockpit;
    }

    /// <summary>Tile steps that work along the route read it from there.</summary>
    internal static void ShareRoutes(Mission mission)
    {
        var center = Helpers.GetTileCenter(mission.spawnTile.x, mission.spawnTile.y, MappingConstants.ZOOM_LEVEL);
        // jobs of a city that the player has just left may have been the last to look at the map
        if (Vector3.Distance(TileData.ReferencePoint, center) > WithinCity)
            TileData.Instance.ClearTileData();
        if (!TileData.IsReferencePointSet)
            TileData.SetReferencePoint(center, mission.spawnTile.GetIdentifier());
        if (TileRoutineData.GetTileRoutineData<RouteCoordinateData>(eTileRoutine.HighlightedFeaturesVisualization) is { } routes)
        {
            routes.spawnToPickupRoute = mission.spawnToPickupRoute ?? [];
            routes.pickupToDestinationRoute = mission.pickupToDestinationRoute ?? [];
            routes.routeBoundary = mission.missionRouteBoundary ?? [];
            // Not always the centre: a job that looked for its streets may have laid the
            // zero point on another tile, and the way would miss its own.
            routes.referencePoint = TileData.ReferencePoint;
        }
    }
}
