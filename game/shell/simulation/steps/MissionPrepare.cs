using System.Numerics;

namespace Streethaul.Shell;

/// <summary>
/// Copies the active job's data to where the drive reads it. If the scene's origin doesn't lie in the job's city, puts it on the job's
/// first tile.
/// </summary>
public sealed class MissionPrepare : PreSimulationBehavior
{
    /// <summary>In web-mercator metres. An origin that is farther away belongs to another city.</summary>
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
        // A drive always starts in the cockpit. Its screen then switches to the view that the player has chosen last.
        cache.currentActiveCameraMode = eTruckCameraMode.Cockpit;
    }

    /// <summary>Gives the routes to the tile steps that work along them.</summary>
    internal static void ShareRoutes(Mission mission)
    {
        var center = Helpers.GetTileCenter(mission.spawnTile.x, mission.spawnTile.y, MappingConstants.ZOOM_LEVEL);
        // The map may still hold tiles of the city that the player has just left, loaded to validate jobs there.
        if (Vector3.Distance(TileData.ReferencePoint, center) > WithinCity)
            TileData.Instance.ClearTileData();
        if (!TileData.IsReferencePointSet)
            TileData.SetReferencePoint(center, mission.spawnTile.GetIdentifier());
        if (TileRoutineData.GetTileRoutineData<RouteCoordinateData>(eTileRoutine.HighlightedFeaturesVisualization) is { } routes)
        {
            routes.spawnToPickupRoute = mission.spawnToPickupRoute ?? [];
            routes.pickupToDestinationRoute = mission.pickupToDestinationRoute ?? [];
            routes.routeBoundary = mission.missionRouteBoundary ?? [];
            // The reference point isn't always the tile's centre: the validation of a job may have put the origin on another tile. With the
            // centre, the route wouldn't lie on its own streets.
            routes.referencePoint = TileData.ReferencePoint;
        }
    }
}
