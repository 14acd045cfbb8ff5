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
    /// <summary>The points of the prepared job, as latitude and longitude.</summary>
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

    /// <summary>The first is set to request a change of the power wash; the second tells whether to switch it on or off.</summary>
    public bool powerWashSwitch, powerWashState;
    public int activeTruckID;
    public bool garageStateSwitch;
    public GarageState nextGarageState;
    public bool debugCompleteMission;
    public bool chatLinkButtonClicked;
}
