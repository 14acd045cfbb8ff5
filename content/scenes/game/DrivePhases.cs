namespace Streethaul.Content;

/// <summary>
/// Leads the drive through the phases of a delivery. One is asked for when the truck comes to the pickup point, and one at the
/// delivery point; every other one waits for the end of its predecessor, as requests during a change are dropped.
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
        Follow(o, TruckState.Pickup, TruckState.CargoLoading);
        Follow(o, TruckState.CargoLoading, TruckState.PickupToDestination);
        Follow(o, TruckState.CargoDropoff, TruckState.Exit);
    }

    static void Follow(SceneObject o, TruckState ended, TruckState next)
    {
        var request = o.Add<TruckStateSwitch>(s => s.state = next);
        o.Add<OnTruckStateChanged>(relay =>
        {
            relay.toState = ended;
            relay.onGarageStateTransitionEnd += request.SetGarageState;
        });
    }

    public static void BeginAt(MissionPointTrigger point, TruckState phase) =>
        point.onReached += point.Object.Add<TruckStateSwitch>(s => s.state = phase).SetGarageState;
}
