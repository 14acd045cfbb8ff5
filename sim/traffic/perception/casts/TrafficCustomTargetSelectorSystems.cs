using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>A car that reverses does what nobody behind it can foresee.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
public sealed class TrafficRaycastEnableCustomTargetSelectorSystem() : TrafficCustomTargetSelectorSystem(isTarget: true)
{
    protected override Query Choose(Query cars) =>
        cars.All<TrafficTag, HasDriverTag, TrafficBackwardMovementTag>().Off<TrafficCustomRaycastTargetTag>();
}

/// <summary>A car without driver goes nowhere.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
public sealed class TrafficRaycastDisableCustomTargetSelectorSystem1() : TrafficCustomTargetSelectorSystem(isTarget: false)
{
    protected override Query Choose(Query cars) =>
        cars.All<TrafficTag, TrafficBackwardMovementTag, TrafficCustomRaycastTargetTag>().None<HasDriverTag>();
}

/// <summary>A car that gets round an obstacle stays a target until it is back on its way.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
public sealed class TrafficRaycastDisableCustomTargetSelectorSystem2() : TrafficCustomTargetSelectorSystem(isTarget: false)
{
    protected override Query Choose(Query cars) =>
        cars.All<TrafficTag, TrafficCustomRaycastTargetTag>().Off<TrafficBackwardMovementTag>().None<TrafficAvoidanceTag>();
}

public abstract class TrafficCustomTargetSelectorSystem(bool isTarget) : EntitySystem
{
    Query cars = null!;

    protected abstract Query Choose(Query cars);

    protected override void OnCreate()
    {
        cars = Choose(Entities.Query());
        RunsOnlyWith(cars);
    }

    protected override void OnUpdate()
    {
        foreach (Chunk chunk in cars)
        {
            var targets = chunk.Enabled<TrafficCustomRaycastTargetTag>();
            foreach (int i in chunk)
                targets[i] = isTarget;
        }
    }
}
