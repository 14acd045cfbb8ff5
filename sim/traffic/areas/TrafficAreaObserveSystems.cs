using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

// PERF: the cars inside an area needn't be counted while none is there and none waits to get in.

/// <summary>Begins to count the cars in an area.</summary>
[RunsIn<TrafficAreaSimulationGroup>]
public sealed class TrafficAreaObserveEnableSystem : EntitySystem
{
    Query areas = null!;

    protected override void OnCreate() => RunsOnlyWith(areas = Entities.Query()
        .All<TrafficAreaComponent>()
        .Off<TrafficAreaCarObserverEnabledTag>()
        .Any<TrafficAreaProcessingEnterQueueTag, TrafficAreaProcessingExitQueueTag>());

    protected override void OnUpdate()
    {
        foreach (var area in areas.ToArray())
            Entities.SetEnabled<TrafficAreaCarObserverEnabledTag>(area, true);
    }
}

/// <summary>Counts the cars in each area that have a driver, and those that are driving.</summary>
[RunsIn<TrafficAreaSimulationGroup>]
public sealed class TrafficAreaObserveSystem : EntitySystem
{
    Query areas = null!;

    protected override void OnCreate() => RunsOnlyWith(areas = Entities.Query()
        .All<TrafficAreaCarObserverEnabledTag, TrafficAreaComponent, DynamicBuffer<TrafficAreaExitCarQueueElement>>());

    protected override void OnUpdate()
    {
        foreach (var chunk in areas)
        {
            var states = chunk.Write<TrafficAreaComponent>();
            foreach (var i in chunk)
                Count(ref states[i], chunk.Read<DynamicBuffer<TrafficAreaExitCarQueueElement>>()[i]);
        }
    }

    void Count(ref TrafficAreaComponent area, DynamicBuffer<TrafficAreaExitCarQueueElement> inside)
    {
        area.ExitCarCount = 0;
        area.ActiveCurrentCarCount = 0;
        foreach (ref var element in inside)
        {
            var car = element.TrafficEntity;
            if (!Entities.IsEnabled<HasDriverTag>(car))
                continue;
            area.ExitCarCount++;
            // A car that has hit something counts as active, because it still blocks the others.
            if (!Entities.Read<TrafficStateComponent>(car).HasIdleState(~TrafficIdleState.Collided))
                area.ActiveCurrentCarCount++;
        }
    }
}

/// <summary>Stops counting the cars in an area.</summary>
[RunsIn<TrafficAreaSimulationGroup>]
public sealed class TrafficAreaObserveDisableSystem : EntitySystem
{
    Query areas = null!;

    protected override void OnCreate() => RunsOnlyWith(areas = Entities.Query()
        .All<TrafficAreaCarObserverEnabledTag, TrafficAreaComponent>()
        .Off<TrafficAreaProcessingEnterQueueTag, TrafficAreaProcessingExitQueueTag>());

    protected override void OnUpdate()
    {
        foreach (var chunk in areas)
        {
            var states = chunk.Write<TrafficAreaComponent>();
            var observed = chunk.Enabled<TrafficAreaCarObserverEnabledTag>();
            foreach (var i in chunk)
            {
                states[i].ActiveCurrentCarCount = 0;
                states[i].ExitCarCount = 0;
                observed[i] = false;
            }
        }
    }
}
