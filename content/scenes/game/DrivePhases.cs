namespace Streethaul.Content;

/// <summary>
/// Leads the drive through the phases of a delivery. The phases at the pickup point and at the delivery point are requested when the truck
/// arrives there. Every other phase is requested when the one before it ends, because requests made during a change are dropped.
/// </summary>
static class DrivePhases
{
    /// <summary>Seconds in which the truck stops and gets its trailer.</summary>
    const float LoadingTime = 2;

    public static void Add(SceneObject o)
    {
        o.Add<TruckStateManager>(s =>
        {
            s.startingState = TruckState.Entry;
            s.transitions.blends.Add(new(TruckState.Any, TruckState.CargoLoading, fromDelay: 0, toDelay: LoadingTime));
        });
        StartAfter(o, TruckState.Pickup, TruckState.CargoLoading);
        StartAfter(o, TruckState.CargoLoading, TruckState.PickupToDestination);
        StartAfter(o, TruckState.CargoDropoff, TruckState.Exit);
    }

    static void StartAfter(SceneObject o, TruckState ended, TruckState next)
    {
        var request = o.Add<TruckStateSwitch>(s => s.state = next);
        o.Add<OnTruckStateChanged>(relay =>
        {
            relay.toState = ended;
            relay.onGarageStateTransitionEnd += request.SetGarageState;
        });
    }

    public static void StartAt(MissionPointTrigger point, TruckState phase) =>
        point.onReached += point.Object.Add<TruckStateSwitch>(s => s.state = phase).SetGarageState;
}
