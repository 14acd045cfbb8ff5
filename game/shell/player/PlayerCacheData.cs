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

/// <summary>What scene components hand to each other while the game runs. Starts empty with every start of the game.</summary>
public sealed class PlayerCacheData
{
    /// <summary>The prepared mission's places (latitude, longitude).</summary>
    public Vector2d spawnPoint, pickupPoint, destinationPoint;
    public bool toPickup, toDestination;
    public Vector2d[] route_spawnToPickup = [], route_pickupToDestination = [];
    public Vector3[] routeWorld_spawnToPickup = [], routeWorld_pickupToDestination = [];
    public GameTileID[] allRouteTileIDs = [];

    /// <summary>The leg that the truck is on; empty before and after the job.</summary>
    public Vector3[] CurrentRouteWorld => currentMissionState switch
    {
        eMissionState.SpawnToPickup => routeWorld_spawnToPickup,
        eMissionState.PickupToDestination => routeWorld_pickupToDestination,
        _ => [],
    };
    public eCargoType missionCargoType;

    /// <summary>Seconds.</summary>
    public int missionTimeRemaining;

    /// <summary>A tile is in the store for a look at its streets only; it holds nothing to see.</summary>
    public bool missionValidationHoldsTile;
    public bool missionValidationRunning, missionValidationRerunPending, missionRoadValidationRunning;

    public Vector3 currentPlayerPosition, currentPlayerPositionFlat;

    /// <summary>Degrees.</summary>
    public float destinationPointerZangle;
    public float remainingMeters;
    public string currentTileIdentifier = "";
    public bool newUnannouncedStreetName;
    public string newStreetName = "";
    public eTruckCameraMode currentActiveCameraMode;
    public eMissionState currentMissionState;

    public string overlayAlertMessage = "", fadeToBlackAlertMessage = "";
    public float alertWaitTime = 5, fadeToBlackAlertTime = 3;

    /// <summary>The switch asks for a change, the state says to what.</summary>
    public bool powerWashSwitch, powerWashState;
    public int activeTruckID;
    public bool garageStateSwitch;
    public GarageState nextGarageState;
    public bool debugCompleteMission;
    public bool chatLinkButtonClicked;
}
