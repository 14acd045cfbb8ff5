namespace Streethaul.Driving;

/// <summary>Lets a scene react to the truck's speed, which is reported after every three seconds of driving.</summary>
public class TruckSpeedChangedPeriodical : SceneComponent
{
    /// <summary>
    /// If true, <see cref="onTruckSpeedChanged"/> is raised at each report of a speed above or below <see cref="speedValue"/>, as <see
    /// cref="greaterThan"/> says. If false, <see cref="onTruckSpeedChangedValuePeriod"/> is raised at every report, with the speed and the
    /// seconds between two reports.
    /// </summary>
    public bool binaryResponse = true;
    public bool greaterThan;

    /// <summary>Km/h.</summary>
    public float speedValue;
    public Action? onTruckSpeedChanged;
    public Action<float, float>? onTruckSpeedChangedValuePeriod;

    protected override void TurnedOn() => PalloweCarController.periodicalTruckSpeedEvent += Handler;
    protected override void TurnedOff() => PalloweCarController.periodicalTruckSpeedEvent -= Handler;

    protected void Handler(float speed, float period)
    {
        if (!binaryResponse)
            onTruckSpeedChangedValuePeriod?.Invoke(speed, period);
        else if (greaterThan ? speed > speedValue : speed < speedValue)
            onTruckSpeedChanged?.Invoke();
    }
}

/// <summary>Lets a scene react to the truck's speed more quickly: after every half second of driving.</summary>
public sealed class TruckSpeedChangedFast : TruckSpeedChangedPeriodical
{
    protected override void TurnedOn() => PalloweCarController.fastTruckSpeedEvent += Handler;
    protected override void TurnedOff() => PalloweCarController.fastTruckSpeedEvent -= Handler;
}
