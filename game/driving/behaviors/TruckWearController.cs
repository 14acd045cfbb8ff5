namespace Streethaul.Driving;

/// <summary>Makes the truck dirtier and more worn the farther and faster it goes.</summary>
public sealed class TruckWearController : PlayerBehavior
{
    // ---- wear per second; a wear of 1 is a fully worn truck ----

    const float AtLowestSpeed = 0.00015625f, AddedByFullSpeed = 0.00067705f;

    public bool initialized;

    /// <summary>Seconds of driving for which the wear was calculated.</summary>
    public float elapsedTime;

    public float minimumSpeed; // km/h; a slower truck wears as if it drove that fast
    public float maximumSpeed = 150; // km/h; a faster one doesn't wear more
    public float currentWear;

    public TruckWearController() => playerBehavior = ePlayerBehaviors.Wear;

    static PlayerTruckOperations Trucks => Game.Instance.Player.Trucks;

    public override void Toggle(bool on)
    {
        isOn = on;
        Enabled = on;
        if (initialized)
            return;
        initialized = true;
        currentWear = Trucks.Truck_GetActiveTruckWear();
    }

    public void CalculateWear(float currentSpeed, float timePeriod)
    {
        if (!isOn)
            return;
        var part = Math.Clamp(Math.Clamp(currentSpeed, minimumSpeed, maximumSpeed) / maximumSpeed, 0, 1);
        // The first delivery makes the truck dirty at once.
        currentWear = Math.Max(currentWear, Trucks.Truck_GetActiveTruckWear());
        currentWear = Math.Clamp(currentWear + (AtLowestSpeed + part * AddedByFullSpeed) * timePeriod, 0, 1);
        elapsedTime += timePeriod;
        Trucks.Truck_SetActiveTruckWear(currentWear);
        if (MissionVisualizationManager.instance is { } job && job.FirstJobDirt > currentWear)
            Trucks.Truck_SetActiveTruckFloatProperty(eTruckMaterialProperty.Wear, job.FirstJobDirt);
    }
}
