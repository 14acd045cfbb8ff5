namespace Streethaul.Sim.Traffic;

// Vehicles on rails, and those that are moved exactly onto their place, have movers of their own. Trains always do.

/// <summary>Takes such vehicles away from the usual movers.</summary>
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

/// <summary>Gives them back.</summary>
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
    /// <summary>Switches a tag of all entities of the query. They may leave the query by it.</summary>
    internal static void SetAll<T>(this Query query, bool isOn) where T : struct
    {
        foreach (Chunk chunk in query)
        {
            var tags = chunk.Enabled<T>();
            foreach (int i in chunk)
                tags[i] = isOn;
        }
    }
}
