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

    protected override void OnUpdate() => vehicles.SetAll<TrafficCustomMovementTag>(true);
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

    protected override void OnUpdate() => vehicles.SetAll<TrafficCustomMovementTag>(false);
}

static class TagQueries
{
    /// <summary>Enables or disables a tag of all entities of the query, even if the change takes them out of the query.</summary>
    internal static void SetAll<T>(this Query query, bool isOn) where T : struct
    {
        foreach (var chunk in query)
        {
            var tags = chunk.Enabled<T>();
            foreach (var i in chunk)
                tags[i] = isOn;
        }
    }
}
