using System.Collections;
using System.Numerics;

namespace Streethaul.Ui;

public sealed class UIDriveHudRefs : UIReferences
{
    public PressArea eventTriggerTurnRight = null!, eventTriggerTurnLeft = null!, eventTriggerBrake = null!, eventTriggerThrottle = null!;
    public Button buttonSwitchCamera = null!, buttonToggleMirror = null!, buttonGearChange = null!, buttonPause = null!,
        buttonChat = null!, buttonForms = null!;
    public Label tmp_textSpeedometerText = null!, tmp_textStreetName = null!;

    /// <summary>The gear as a text. A template may leave it out, as the lever shows the gear too.</summary>
    public Label? tmp_textGear;

    /// <summary>The letters of the gears, from reverse to drive. A click on one shifts to it.</summary>
    public Button[] gearLetters = [];
    public Slider sliderGearChange = null!;
    public RectTransform rectTransformMirrorLeft = null!, rectTransformMirrorRight = null!;
    public CanvasGroup canvasGroupStreetNameArea = null!, canvasGroupGPS = null!, canvasGroupSpeedometer = null!;
    public Label tmp_textDistanceText = null!;
    public RectTransform rectTransformDirectionImageTransform = null!, rectTransformChatMessage = null!;
    public Image imageSpeedFill = null!;
    public Label tmp_textFPS = null!;
    public RectTransform rectTransformTutorialDrive = null!, gearKeys = null!, reverseHint = null!, brakeHint = null!, engineHint = null!,
        neutralHint = null!;
}

/// <summary>The display of the drive: speed, direction, street names, mirrors, gears, and pedals for mouse or fingers.</summary>
public sealed class UIDriveHud : UIElement<UIDriveHudRefs>
{
    /// <summary>The name under which the player's last choice of a camera is kept.</summary>
    const string ChosenView = "DriveView";

    TouchPedals pedals = null!;
    TouchAreaLook areaLook = null!;
    StreetNameBanner streetName = null!;
    Speedometer speedometer = null!;
    DestinationDisplay destination = null!;
    DrivenTruck truck = null!;
    ReverseHint reverseHint = null!, brakeHint = null!;
    ThrottleHint engineHint = null!, neutralHint = null!;
    bool hidOverlayAlert, isResuming, wantsPause;

    static GameTruckGamePlayOperations Truck => Game.truckGameplayOperations;

    public override void Initialize()
    {
        pedals = new TouchPedals(Host.Input);
        areaLook = new TouchAreaLook([References.eventTriggerTurnLeft, References.eventTriggerTurnRight, References.eventTriggerBrake,
            References.eventTriggerThrottle]);
        streetName = new StreetNameBanner(References.tmp_textStreetName, References.canvasGroupStreetNameArea);
        speedometer = new Speedometer(References.tmp_textSpeedometerText, References.imageSpeedFill);
        destination = new DestinationDisplay(References.tmp_textDistanceText, References.rectTransformDirectionImageTransform)
        {
            // Updated every frame, because the map shows the distance too, and both numbers must be the same.
            checkInterval = 0,
        };
        truck = new DrivenTruck(Host);
        reverseHint = new ReverseHint(References.reverseHint.Object, hasTwoPedals: false);
        brakeHint = new ReverseHint(References.brakeHint.Object, hasTwoPedals: true);
        engineHint = new ThrottleHint(References.engineHint.Object, static truck => !truck.isStarted);
        neutralHint = new ThrottleHint(
            References.neutralHint.Object,
            static truck => truck is { isStarted: true, UseSimpleControlls: false, currentGear: AutomaticGears.Neutral });
        streetName.Clear();
        References.canvasGroupStreetNameArea.Alpha = 0;
        References.tmp_textFPS.Object.SetActive(false);
    }

    /// <summary>Hides mirrors and street name at the start of a drive. After a pause they stay as they were.</summary>
    void ResetDisplay()
    {
        streetName.Clear();
        References.rectTransformMirrorLeft.Object.SetActive(false);
        References.rectTransformMirrorRight.Object.SetActive(false);
    }

    // ---- opening and closing ----

    public override void OnEntering()
    {
        hidOverlayAlert = wantsPause = false;
        truck.ApplyGearbox();
        References.gearKeys.Object.SetActive(!MachineSettings.Of(Host).HasAutomaticGearbox);
        CommunityLinks.ShowButtons(References.buttonChat, References.buttonForms);
        if (!isResuming)
            ShowChosenView();
        Refresh();
        destination.Show(Player.playerCacheData);
        if (!isResuming)
            ResetDisplay();
        isResuming = false;
        PalloweCarController.constantTruckSpeedEvent += speedometer.UpdateSpeedDisplay;
        TutorialHint.Complete(eTutorialStep.FirstMissionStarted);
    }

    public override IEnumerator Exit()
    {
        PalloweCarController.constantTruckSpeedEvent -= speedometer.UpdateSpeedDisplay;
        pedals.ReleaseAll();
        yield break;
    }

    public override void SetCallbacks()
    {
        AddHoldCallback(References.eventTriggerTurnLeft, isDown => pedals.xAxisLeftDown = isDown);
        AddHoldCallback(References.eventTriggerTurnRight, isDown => pedals.xAxisRightDown = isDown);
        AddHoldCallback(References.eventTriggerBrake, isDown => pedals.SetPressed(ref pedals.yAxisBackwardDown, isDown));
        AddHoldCallback(References.eventTriggerThrottle, isDown => pedals.SetPressed(ref pedals.yAxisForwardDown, isDown));
        References.eventTriggerBrake.Dragged += SteerByPedal;
        References.eventTriggerThrottle.Dragged += SteerByPedal;
        References.buttonToggleMirror.AddButtonCallback(CycleMirrors);
        References.buttonSwitchCamera.AddButtonCallback(SwitchTruckCamera);
        References.buttonGearChange.AddButtonCallback(SwitchGear);
        for (var i = 0; i < References.gearLetters.Length; i++)
        {
            var gear = AutomaticGears.Reverse + i;
            References.gearLetters[i].AddButtonCallback(() => ShiftTo(gear));
        }
        References.buttonPause.AddButtonCallback(() => wantsPause = true);
        CommunityLinks.AddCallbacks(References.buttonChat, References.buttonForms);
        References.buttonChat.AddButtonCallback(CommunityLinks.RedirectToChat);
    }

    static void AddHoldCallback(PressArea area, Action<bool> changed)
    {
        area.ClearListeners();
        area.Pressed += () => changed(true);
        area.Released += () => changed(false);
    }

    void SteerByPedal(Vector2 pixels) => pedals.Drag(pixels.X / Host.Ui.Scale);

    // ---- each frame ----

    public override void UpdateElement(float dt)
    {
        engineHint.Update(truck.Current, dt);
        neutralHint.Update(truck.Current, dt);
        var running = truck.Current is { isStarted: true } started && !neutralHint.IsShown ? started : null;
        reverseHint.Update(running, dt);
        brakeHint.Update(running, dt);
        var cache = Player.playerCacheData;
        RefreshTutorial();
        pedals.ProcessAxes(dt);
        destination.Update(dt, cache);
        if (cache.newUnannouncedStreetName)
        {
            cache.newUnannouncedStreetName = false;
            streetName.UpdateStreetName(cache.newStreetName);
        }
        streetName.Update(dt);
        speedometer.Update(dt, truck.Current);
        areaLook.Update(Host, dt);
        References.sliderGearChange.SetWithoutEvent(Truck.GetCurrentGear());
        // A game in the background is paused, or the truck would drive on.
        if ((wantsPause || Host.IsInBackground) && CanPause)
            PauseGame();
    }

    /// <summary>Completes the tutorial's step as soon as the throttle is pressed, with any device.</summary>
    void RefreshTutorial()
    {
        if (DriveControls.Of(Host).Actions.Value(DriveAction.Accelerate) > 0 || pedals.yAxisForwardDown)
            TutorialHint.Complete(eTutorialStep.FirstMissionThrottleDown);
        TutorialHint.ShowOn(eTutorialStep.FirstMissionThrottleDown, References.rectTransformTutorialDrive);
    }

    /// <summary>Hides speed and direction in the cockpit, where the dashboard shows them.</summary>
    public override void Refresh()
    {
        float? alpha = Player.playerCacheData.currentActiveCameraMode switch
        {
            eTruckCameraMode.Backview or eTruckCameraMode.Orbital => 1,
            eTruckCameraMode.Cockpit => 0,
            eTruckCameraMode.None => null,
            var other => throw new ArgumentOutOfRangeException(nameof(other), other, "There is no such view of the truck."),
        };
        if (alpha is { } shown)
            References.canvasGroupGPS.Alpha = References.canvasGroupSpeedometer.Alpha = shown;
        References.sliderGearChange.SetWithoutEvent(Truck.GetCurrentGear());
        CommunityLinks.ShowChatHint(References.rectTransformChatMessage);
    }

    // ---- buttons ----

    /// <summary>Shows no mirror, the left one, the right one, or both, in this order.</summary>
    public void CycleMirrors()
    {
        var left = References.rectTransformMirrorLeft.Object;
        var right = References.rectTransformMirrorRight.Object;
        var next = ((left.IsActive ? 1 : 0) + (right.IsActive ? 2 : 0) + 1) % 4;
        left.SetActive((next & 1) != 0);
        right.SetActive((next & 2) != 0);
    }

    void SwitchTruckCamera()
    {
        Truck.SwitchTruckCamera();
        Preferences.Of(Host)[ChosenView] = Player.playerCacheData.currentActiveCameraMode.ToString();
        Refresh();
    }

    /// <summary>A drive begins in the cab, unless the player has chosen another view in an earlier one.</summary>
    void ShowChosenView()
    {
        if (Enum.TryParse<eTruckCameraMode>(Preferences.Of(Host)[ChosenView], out var view)
            && view is eTruckCameraMode.Backview or eTruckCameraMode.Orbital)
            Truck.ForceTruckCameraMode(view);
    }

    void SwitchGear()
    {
        Truck.BounceGears();
        References.sliderGearChange.SetWithoutEvent(Truck.GetCurrentGear());
    }

    void ShiftTo(AutomaticGears gear)
    {
        Truck.ShiftTo(gear);
        References.sliderGearChange.SetWithoutEvent(Truck.GetCurrentGear());
    }

    public void PauseGame()
    {
        Game.systemOperations.PauseGame();
        Screens.UI_CloseElement(eUIType.DriveHud);
        Screens.UI_ShowElement(eUIType.DrivePause, false);
        if (Screens.GetElement(eUIType.OverlayAlert) is not { } alert || !alert.Object.IsActiveInHierarchy)
            return;
        hidOverlayAlert = true;
        Screens.SetElementActive(eUIType.OverlayAlert, false);
    }

    public void UnpauseGame()
    {
        isResuming = true;
        if (hidOverlayAlert)
            Screens.SetElementActive(eUIType.OverlayAlert, true);
        hidOverlayAlert = false;
        Screens.UI_CloseElement(eUIType.DrivePause);
        Screens.UI_ShowElement(eUIType.DriveHud, false);
        Game.systemOperations.UnpauseGame();
    }

    /// <summary>
    /// Whether the game can be paused. Loading covers and black fades run in game time,
    /// so they must end first. Otherwise they would stand still over the pause menu.
    /// </summary>
    static bool CanPause =>
        !Screens.UI_ActiveOverlay.Exists() && Screens.UI_ShowElementRequests.Count == 0 && !Screens.UI_IsAnyElementInTransition
        && UILoadingScreen.Instance?.CurrentState is null or UILoadingScreen.State.Hidden
        && MissionVisualizationManager.instance is not { terminating: true };
}
