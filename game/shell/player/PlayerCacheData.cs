using System.Numerics;

namespace Streethaul.Shell;

public enum eTruckCameraMode
{
    Cockpit,
    Backview,
    Orbital,
    None,
}

public enum eMissionState
{
    NotStarted,
    Start,
    SpawnToPickup,
    PickupToDestination,
    Complete,
}

public enum GarageState
{
    Any,
    Idle,
    PowerWash,
    MissionComplete,
    Entry,
}

/// <summary>Data that scene components exchange while the game runs. It is empty whenever the game starts.</summary>
public sealed class PlayerCacheData
{
    // ---- the prepared job: its points and routes as latitude and longitude, and its routes as scene positions ----

    public Vector2d spawnPoint, pickupPoint, destinationPoint;
    public bool toPickup, toDestination;
    public Vector2d[] route_spawnToPickup = [], route_pickupToDestination = [];
    public Vector3[] routeWorld_spawnToPickup = [], routeWorld_pickupToDestination = [];
    public GameTileID[] allRouteTileIDs = [];

    /// <summary>The route on which the truck is now; empty before and after the job.</summary>
    public Vector3[] CurrentRouteWorld => currentMissionState switch
    {
        eMissionState.SpawnToPickup => routeWorld_spawnToPickup,
        eMissionState.PickupToDestination => routeWorld_pickupToDestination,
        _ => [],
    };
    public eCargoType missionCargoType;

    /// <summary>In seconds.</summary>
    public int missionTimeRemaining;

    /// <summary>Whether the validation is loading or examining a tile. Such a tile has nothing to show.</summary>
    public bool missionValidationHoldsTile;
    public bool missionValidationRunning, missionValidationRerunPending, missionRoadValidationRunning;

    public Vector3 currentPlayerPosition, currentPlayerPositionFlat;

    /// <summary>Angle of the arrow to the destination, in degrees.</summary>
    public float destinationPointerZangle;
    public float remainingMeters;
    public string currentTileIdentifier = "";
    public bool newUnannouncedStreetName;
    public string newStreetName = "";
    public eTruckCameraMode currentActiveCameraMode;
    public eMissionState currentMissionState;

    public string overlayAlertMessage = "", fadeToBlackAlertMessage = "";
    public float alertWaitTime = 5, fadeToBlackAlertTime = 3;

    /// <summary>Set it to request that the power wash is switched to <see cref="powerWashState"/>.</summary>
    public bool powerWashSwitch;

    /// <summary>Whether the power wash has to be on.</summary>
    public bool powerWashState;
    public int activeTruckID;
    public bool garageStateSwitch;
    public GarageState nextGarageState;
    public bool debugCompleteMission;
    public bool chatLinkButtonClicked;
}
