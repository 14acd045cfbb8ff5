namespace Streethaul.Driving;

/// <summary>Lets a scene react to the truck's speed every three seconds of driving.</summary>
public class TruckSpeedChangedPeriodical : SceneComponent
{
    /// <summary>Only says that the speed lies beyond <see cref="speedValue"/>; otherwise hands on speed and period.</summary>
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

/// <summary>The same every half second.</summary>
public sealed class TruckSpeedChangedFast : TruckSpeedChangedPeriodical
{
    protected override void TurnedOn() => PalloweCarController.fastTruckSpeedEvent += Handler;
    protected override void TurnedOff() => PalloweCarController.fastTruckSpeedEvent -= Handler;
}
