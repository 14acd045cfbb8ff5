using System.Collections;

namespace Streethaul.Ui;

public sealed class UIWashRefs : UIReferences
{
    public Button buttonClose = null!;
    public PressArea eventTriggerWash = null!;
    public RectTransform rectTransformTutorialHoldToWash = null!, rectTransformTutorialTapExit = null!;
    public Slider sliderWashRatioSlider = null!;
    public Label tmp_textWashRatio = null!;

    /// <summary>
    /// The filled part of the bar, which matches the number beside it. The
    /// slider can't be used for this, as it never falls below its lowest value.
    /// </summary>
    public RectTransform washedPart = null!;

    /// <summary>The area that the water reaches.</summary>
    public RectTransform washingArea = null!;

    /// <summary>Warns that all dirt comes back if the player leaves now.</summary>
    public RectTransform leaveWarning = null!;
}

/// <summary>
/// The screen of the power wash. Holding the mouse button, a key or a trigger sprays, and a bar shows how clean the truck is.
/// </summary>
public sealed class UIWash : UIElement<UIWashRefs>
{
    public const float MinShownRatio = 0.233f, DefaultGoal = 0.8f;

    static readonly InputSource[] sprayKeys = [new KeySource(Key.Space), new AxisSource(GamepadAxis.RightTrigger)];

    bool spraysByKey, hasSprayed;

    static bool IsTooDirty => GarageController.Instance?.powerWash is { } wash && wash.cleanRatio < wash.successCleanRatio;

    public override void SetCallbacks()
    {
        References.buttonClose.AddButtonCallback(Leave);
        References.eventTriggerWash.Pressed += RunPowerWashOn;
        References.eventTriggerWash.Released += RunPowerWashOff;
    }

    public override void Clean()
    {
        References.eventTriggerWash.ClearListeners();
        SprayByKey(false);
    }

    /// <summary>
    /// Closes the wash. A truck that isn't clean enough gets all its dirt back, so a player who has sprayed is warned first.
    /// </summary>
    void Leave()
    {
        var warning = References.leaveWarning.Object;
        if (hasSprayed && IsTooDirty && !warning.IsActive)
            warning.SetActive(true);
        else
            Screens.UI_CloseElement(eUIType.Wash);
    }

    public override void OnEntering()
    {
        hasSprayed = false;
        References.leaveWarning.Object.SetActive(false);
        TutorialHint.ShowOn(eTutorialStep.PowerWashing_Garage_3, References.rectTransformTutorialHoldToWash);
        TutorialHint.ShowOn(eTutorialStep.PowerWashing_Garage_5, References.rectTransformTutorialTapExit);
        if (GarageController.Instance?.powerWash is { } wash)
            wash.washingArea = References.washingArea;
        PowerWashUpdate(1 - Player.Trucks.Truck_GetActiveTruckWear());
        GarageStateManager.instance?.StartGarageStateTransition(GarageState.PowerWash);
    }

    public override IEnumerator OnEnter()
    {
        yield return null;
        PowerWashOperation.onPowerWashCleanRatioUpdate += PowerWashUpdate;
    }

    public override IEnumerator Exit()
    {
        TutorialHint.Complete(eTutorialStep.PowerWashing_Garage_5, References.rectTransformTutorialTapExit);
        PowerWashOperation.onPowerWashCleanRatioUpdate -= PowerWashUpdate;
        yield return null;
        GarageStateManager.instance?.StartGarageStateTransition(GarageState.Idle);
    }

    protected override void EachFrame()
    {
        if (IsTransitioning)
            return;
        var isPressed = false;
        foreach (var source in sprayKeys)
            isPressed |= source.Read(Host.Input) > 0;
        SprayByKey(isPressed);
    }

    void SprayByKey(bool sprays)
    {
        if (spraysByKey == sprays)
            return;
        spraysByKey = sprays;
        if (sprays)
            RunPowerWashOn();
        else
            RunPowerWashOff();
    }

    void RunPowerWashOn()
    {
        hasSprayed = true;
        References.leaveWarning.Object.SetActive(false);
        Player.playerCacheData.powerWashSwitch = true;
        Player.playerCacheData.powerWashState = true;
        TutorialHint.Complete(eTutorialStep.PowerWashing_Garage_3, References.rectTransformTutorialHoldToWash);
    }

    void RunPowerWashOff()
    {
        Player.playerCacheData.powerWashSwitch = true;
        Player.playerCacheData.powerWashState = false;
    }

    void PowerWashUpdate(float ratio)
    {
        var isReached = ratio >= (GarageController.Instance?.powerWash?.successCleanRatio ?? DefaultGoal);
        var format = isReached ? Game_Static.POWERWASH_RATIO_DISPLAY_REACHED : Game_Static.POWERWASH_RATIO_DISPLAY;
        References.tmp_textWashRatio.Text = string.Format(format, (int)MathF.Floor(ratio * 100));
        References.sliderWashRatioSlider.SetWithoutEvent(Math.Clamp(ratio, MinShownRatio, 1));
        References.washedPart.AnchorMax = References.washedPart.AnchorMax with { X = Math.Clamp(ratio, 0, 1) };
        if (isReached && TutorialHint.Complete(eTutorialStep.PowerWashing_Garage_4))
            TutorialHint.ShowOn(eTutorialStep.PowerWashing_Garage_5, References.rectTransformTutorialTapExit);
    }
}
