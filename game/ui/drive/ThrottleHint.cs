namespace Streethaul.Ui;

/// <summary>
/// Shows why the truck doesn't drive while the throttle is pressed, for example because the engine is off. The hint stays until that is
/// changed.
/// </summary>
sealed class ThrottleHint(SceneObject tag, Predicate<PalloweCarController> cantDrive)
{
    /// <summary>A player who shifts through neutral with the throttle pressed needs no hint.</summary>
    const float SecondsUntilHint = 0.3f;

    float secondsPressed;

    public bool IsShown => tag.IsActive;

    public void Update(PalloweCarController? truck, float seconds)
    {
        if (truck is null || !cantDrive(truck))
            secondsPressed = 0;
        else if (truck.currentAccelerationValue > 0)
            secondsPressed += seconds;
        tag.SetActive(secondsPressed > SecondsUntilHint);
    }
}
