namespace Streethaul.Sim.Traffic;

// Vehicles on rails, and vehicles that are being aligned with their parking place or stop, have movement systems of their own.

/// <summary>Excludes vehicles that have their own movement systems from the usual ones.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
public sealed class TrafficEnableCustomMovementStateSystem : EntitySystem
{
    Query vehicles = null!;

    protected override void OnCreate()
    {
        vehicles = Entities.Query().Off<TrafficCustomMovementTag>().Any<TrafficRailMovementTag, TrafficAccurateAligmentCustomMovementTag>();
        RunsOnlyWith(vehicles);
    }

    protected override void OnUpdate() => vehicles.SetEnabled<TrafficCustomMovementTag>(true);
}

/// <summary>Returns vehicles to the usual movement systems, except for trains.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
[RunsAfter<TrafficEnableCustomMovementStateSystem>]
public sealed class TrafficDisableCustomMovementStateSystem : EntitySystem
{
    Query vehicles = null!;

    protected override void OnCreate()
    {
        vehicles = Entities.Query()
            .All<TrafficCustomMovementTag>()
            .None<TrafficRailMovementTag, TrafficAccurateAligmentCustomMovementTag, TrainTag>();
        RunsOnlyWith(vehicles);
    }

    protected override void OnUpdate() => vehicles.SetEnabled<TrafficCustomMovementTag>(false);
}
