namespace Streethaul.Shell;

/// <summary>Shows what belongs to the garage's state: the menu, the power wash, or the result of a job.</summary>
public sealed class GarageController : SceneComponent
{
    public SceneObject? hose, truckWithEntryAnimation;
    public PowerWashOperation? powerWash;
    public Transform? garageAmbienceTransform;
    public GarageState garageState;

    GarageStateManager? states;

    public GarageState GarageState => garageState;

    /// <summary>The controller of the loaded garage, or null.</summary>
    public static GarageController? Instance => Host.Current?.Service<GarageController>() is { IsDestroyed: false } found ? found : null;

    static PlayerCacheData Cache => Game.Instance.Player.playerCacheData;

    public void ResetGarageState() => garageState = GarageState.Any;

    protected override void Wake() => Host.SetService(this);

    protected override void FirstFrame()
    {
        states = GarageStateManager.instance;
        if (states is not null)
            states.onGarageStateChanged += OnStateChanged;
    }

    protected override void TurnedOff()
    {
        if (states is not null)
            states.onGarageStateChanged -= OnStateChanged;
    }

    void OnStateChanged(GarageState from, GarageState to)
    {
        garageState = to;
        if (from == GarageState.PowerWash)
            EndWash();
        if (from == GarageState.Entry && truckWithEntryAnimation is not null)
            ZVUtils.Show(truckWithEntryAnimation);
        switch (to)
        {
            case GarageState.Idle:
                ShowMenu();
                break;
            case GarageState.PowerWash:
                BeginWash();
                break;
            case GarageState.MissionComplete:
                ShowResult();
                break;
        }
    }

    void ShowMenu()
    {
        Game.Instance.uiOperations.UI_ShowElement(eUIType.GarageHud, false);
        PlayAmbience();
        Game.Instance.Player.Missions.Mission_CheckForRefresh();
    }

    void ShowResult()
    {
        Game.Instance.uiOperations.UI_ShowElement(eUIType.MissionEnd, false);
        Cache.debugCompleteMission = false;
        PlayAmbience();
    }

    void PlayAmbience() => AudioManager.Instance.PlayTrack(eAudioTrack.GarageAmbience, garageAmbienceTransform, 1);

    // ---- the power wash ----

    void BeginWash()
    {
        if (hose is not null)
            ZVUtils.Show(hose);
        powerWash?.ActivateOperation();
    }

    void EndWash()
    {
        powerWash?.EndOperation();
        if (hose is not null)
            ZVUtils.Hide(hose);
    }

    protected override void EachFrame()
    {
        if (states is not { currentState: GarageState.PowerWash } || !Cache.powerWashSwitch)
            return;
        Cache.powerWashSwitch = false;
        if (Cache.powerWashState)
            powerWash?.ToggleOperationOn();
        else
            powerWash?.ToggleOperationOff();
    }
}
