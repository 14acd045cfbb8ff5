using System.Collections;
using System.Numerics;

namespace Streethaul.Shell;

/// <summary>
/// Runs one job inside the drive: to the pickup point, on with the trailer to the delivery point, and back to the garage,
/// whether the job was done or failed.
/// </summary>
public sealed class MissionVisualizationManager : SceneComponent
{
    const string PickupMessage = "Drive the truck to the pickup point by following the GPS", AttachingMessage = "Attaching trailer...",
        DeliveryMessage = "Trailer attached! Now drive to the delivery point.";
    const float MessageDelay = 0.334f;

    /// <summary>Seconds for which the loading screen stays for the traffic alone, and for its streets on a slow machine.</summary>
    const float MostWaitForTraffic = 5, MostWaitForStreets = 30;

    /// <summary>Seconds in which the truck stops for its trailer.</summary>
    public float slowdownTime = 2;

    public SimulationManager simulationManager = null!;
    public VisualizationConfiguration configuration = null!;
    public VisualizationPools pools = null!;
    public Template missionPickupPoint = null!, missionDestinationPoint = null!;

    public PalloweCarController _carController = null!;
    public Body _truckBody = null!;
    public Transform _fifthWheel = null!;
    public SuspensionWheel[] _truckRearWheels = [];
    public Dictionary<eCargoType, Transform> trailers = [];

    /// <summary>What makes the simulated traffic see the trailer; none without traffic.</summary>
    public Dictionary<eCargoType, SceneObject> trailerTrafficLogicLookup = [];

    /// <summary>Whether the streets have their traffic. The loading screen covers them until then.</summary>
    public Func<bool> isCityAlive = static () => true;

    /// <summary>Whether streets are being made just now.</summary>
    public Func<bool> areStreetsComing = static () => false;

    public RectTransform? minimapCanvasTransform, guidingArrow;
    public Camera? minimapCamera;
    public Label? timerText, distanceText;
    public Transform movingTransform = null!, routeParent = null!, detectorParent = null!;

    MinimapRouteVisualization toPickupLine = null!, toDestinationLine = null!;
    MissionTrailerController trailerController = null!;
    MinimapLocator poiMinimapLocator = null!;
    MissionTimer missionTimer = null!;
    MissionDistance missionDistance = null!;
    readonly MissionCompletion missionCompletion = new();
    MissionPointTrigger pickup_routeDetector = null!, destination_routeDetector = null!;
    Vector3[] spawnToPickup = [], pickupToDestination = [];

    /// <summary>The job has ended; whatever else happens now doesn't count.</summary>
    public bool terminating { get; private set; }

    /// <summary>The drive's, while it is loaded.</summary>
    public static MissionVisualizationManager? instance =>
        Host.Current?.Service<MissionVisualizationManager>() is { IsDestroyed: false } found ? found : null;

    static Game Game => Game.Instance;
    static Player Player => Game.Player;
    static PlayerCacheData Cache => Player.playerCacheData;

    // ---- getting ready ----

    protected override void Wake()
    {
        Host.SetService(this);
        pools.Initialize();
        toPickupLine = new(false, pools.MeshPool, pools.MeshObjectPool);
        toDestinationLine = new(false, pools.MeshPool, pools.MeshObjectPool);
        foreach (var line in (MinimapRouteVisualization[])[toPickupLine, toDestinationLine])
        {
            line.SetMinimapCamera(minimapCamera);
            line.SetUICanvasTransform(minimapCanvasTransform?.Transform);
            line.SetGuidingUI(guidingArrow);
        }
        missionDistance = new MissionDistance(movingTransform, distanceText);
        missionTimer = new MissionTimer(timerText);
        poiMinimapLocator = new MinimapLocator(minimapCanvasTransform, guidingArrow, minimapCamera);
        trailerController = new MissionTrailerController(_carController, trailers, _truckBody, _fifthWheel, _truckRearWheels);
        pickup_routeDetector = NewPoint(missionPickupPoint, "pickup_point", SwitchToDestination);
        destination_routeDetector = NewPoint(missionDestinationPoint, "destination_point", CompleteMission);
        foreach (var logic in trailerTrafficLogicLookup.Values)
            logic.SetActive(false);
    }

    MissionPointTrigger NewPoint(Template template, string name, Action onReached)
    {
        var point = Object.Scene.Create(template, detectorParent.Object);
        point.Name = name;
        point.SetActive(false);
        var trigger = point.Get<MissionPointTrigger>()!;
        trigger.onTriggerCallback = onReached;
        return trigger;
    }

    // ---- the run ----

    /// <summary>Both routes in scene positions.</summary>
    public void VisualizeMission(Vector3[] spawnToPickup, Vector3[] pickupToDestination, int timerSeconds)
    {
        ClearMissionVisualization();
        this.spawnToPickup = spawnToPickup;
        this.pickupToDestination = pickupToDestination;
        Game.uiOperations.LoadDriveUIElements();
        SetMissionTimer(timerSeconds);
        HeadFor(spawnToPickup, toPickupLine);
        pickup_routeDetector.Transform.Position = spawnToPickup[^1];
        destination_routeDetector.Transform.Position = pickupToDestination[^1];
        pickup_routeDetector.Object.SetActive(true);
        destination_routeDetector.Object.SetActive(false);
        Cache.currentMissionState = eMissionState.SpawnToPickup;
        if (VisualizationManager.instance is { } city)
            StartRoutine(city.WaitUntilInitialActorSpawningIsComplete(() => StartRoutine(ShowLivingRoad())));
        else
            ShowRoad();
    }

    void HeadFor(Vector3[] route, MinimapRouteVisualization line)
    {
        missionDistance.Start(route[^1]);
        poiMinimapLocator.Start(route[^1]);
        missionCompletion.Start(route);
        line.SetRouteData(route);
        StartRoutine(line.Create(null, "Route", routeParent, configuration, []));
    }

    public void SetMissionTimer(int seconds)
    {
        missionTimer.onTimerFinished -= RunOutOfTime;
        missionTimer.onTimerFinished += RunOutOfTime;
        missionTimer.Start(seconds);
    }

    void RunOutOfTime() => TerminateMission(eMissionTerminationTrigger.TimerEnd);

    IEnumerator ShowLivingRoad()
    {
        for (float waited = 0, idle = 0; !isCityAlive()
            && idle < MostWaitForTraffic
            && waited < MostWaitForStreets; waited += Host.Time.Delta)
        {
            idle = areStreetsComing() ? 0 : idle + Host.Time.Delta;
            yield return null;
        }
        ShowRoad();
    }

    /// <summary>The city stands: takes the loading screen away and counts the job as begun.</summary>
    void ShowRoad()
    {
        if (UILoadingScreen.Instance is { } cover)
            cover.StartRoutine(cover.HideLoading());
        Host.Tweens.Call(this, MessageDelay, () =>
        {
            Game.Alert(PickupMessage);
            Player.missionData.totalNumberOfStartedMissions++;
            Game.loggingOperations.LogEvent(ePlayerEvent.MissionStart, Player.missionData.totalNumberOfStartedMissions,
                (int)Player.GeneralOperations.Player_GetCurrentLocation());
        });
    }

    protected override void EachFrame()
    {
        if (terminating)
            return;
        Cache.currentPlayerPosition = movingTransform.Position;
        Cache.currentPlayerPositionFlat = movingTransform.Position.OnGround();
        missionTimer.Update(Host.Time.Delta);
        missionDistance.Update(Host.Time.Delta);
        poiMinimapLocator.Update();
        if (!missionCompletion.Update(Host.Time.Delta))
            return;
        var line = Cache.currentMissionState == eMissionState.SpawnToPickup ? toPickupLine : toDestinationLine;
        line.BuildRouteMinimapMesh(missionCompletion.currentCompletion);
    }

    /// <summary>At the pickup point: stops the truck, hangs the trailer on and shows the way to the delivery point.</summary>
    public void SwitchToDestination()
    {
        // The truck rolls on while the screen fades.
        if (terminating)
            return;
        toPickupLine.Toggle(false);
        HeadFor(pickupToDestination, toDestinationLine);
        if (trailerTrafficLogicLookup.TryGetValue(Cache.missionCargoType, out var logic))
            logic.SetActive(true);
        pickup_routeDetector.Object.SetActive(false);
        destination_routeDetector.Object.SetActive(true);
        Cache.fadeToBlackAlertMessage = AttachingMessage;
        Game.uiOperations.UI_ShowElement(eUIType.FadeToBlackAlert, false);
        trailerController.StopTruck(slowdownTime, restart: true, AttachTrailer);
        Host.Tweens.Call(this, Cache.fadeToBlackAlertTime, AnnounceDelivery);
        Cache.toPickup = false;
        Cache.toDestination = true;
        Cache.currentMissionState = eMissionState.PickupToDestination;
    }

    void AnnounceDelivery()
    {
        if (!terminating)
            Game.Alert(DeliveryMessage);
    }

    void AttachTrailer()
    {
        if (terminating)
            return;
        WayOnFromPickup.TurnIfNeeded(_truckBody, pickupToDestination);
        trailerController.ToggleTrailer(true, Cache.missionCargoType);
        if (Cache.currentActiveCameraMode == eTruckCameraMode.Backview)
            return;
        Game.truckGameplayOperations.ForceTruckCameraMode(eTruckCameraMode.Backview);
        Game.uiOperations.RefreshActiveUI();
    }

    // ---- the end ----

    public void CompleteMission()
    {
        if (terminating)
            return;
        terminating = true;
        var data = Player.missionData;
        var mission = Player.Missions.Mission_GetActive();
        Cache.currentMissionState = eMissionState.Complete;
        Player.Missions.Mission_SetActiveComplete(new MissionStats { secondsLeft = missionTimer.GetCurrentTimerValue() });
        data.missionUnderway = false;
        data.totalNumberOfCompletedMissions++;
        Game.SaveAfterFrame();
        LeaveForGarage();
        Game.loggingOperations.LogEvent(
            ePlayerEvent.MissionComplete,
            data.totalNumberOfCompletedMissions,
            mission?.stats.collisionCount ?? 0);
        if (Player.TutorialOperations.Tutorial_CompleteIfCurrent(eTutorialStep.FirstMissionComplete))
            Game.loggingOperations.LogEvent(ePlayerEvent.Tutorial_FirstMissionComplete);
    }

    /// <summary>The job failed; it stays on offer.</summary>
    public void TerminateMission(eMissionTerminationTrigger reason)
    {
        if (terminating)
            return;
        Game.truckGameplayOperations.ForceTruckCameraMode(eTruckCameraMode.None);
        terminating = true;
        var seconds = missionTimer.GetCurrentTimerElapsed();
        Player.Missions.Mission_SetActiveTerminated(reason);
        LeaveForGarage();
        Enabled = false;
        Player.missionData.totalNumberOfFailedMissions++;
        Game.loggingOperations.LogEvent(ePlayerEvent.MissionFail, seconds, Player.missionData.totalNumberOfFailedMissions);
    }

    void LeaveForGarage()
    {
        Cache.garageStateSwitch = true;
        Cache.nextGarageState = GarageState.MissionComplete;
        destination_routeDetector.onTriggerCallback = null;
        ClearMissionVisualization();
        AudioManager.Instance.StopTrack(eAudioTrack.CityAmbience, 0.2f);
        Game.uiOperations.UI_CloseElement(eUIType.DriveHud);
        // What was said on the road must not stand over the results.
        Cache.overlayAlertMessage = "";
        Game.uiOperations.UI_CloseElement(eUIType.OverlayAlert);
        TruckSceneManager.Instance.FadeAndLoadScene(GameScene.Garage.ToString(), showLoadingHint: false, TakeCityDown);
    }

    /// <summary>Not before the screen has faded: the player would see houses and ground vanish round his truck.</summary>
    void TakeCityDown()
    {
        simulationManager.CurrentSimulation.EndSimulation();
        TileData.Instance.ClearTileData();
    }

    public void ClearMissionVisualization()
    {
        toPickupLine.Clear();
        toDestinationLine.Clear();
    }
}
