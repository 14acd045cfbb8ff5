using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>Marks reversing cars as targets for casts, since the road graph doesn't show that they reverse.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
public sealed class TrafficRaycastEnableCustomTargetSelectorSystem() : TrafficCustomTargetSelectorSystem(isTarget: true)
{
    protected override Query Choose(Query cars) =>
        cars.All<TrafficTag, HasDriverTag, TrafficBackwardMovementTag>().Off<TrafficCustomRaycastTargetTag>();
}

/// <summary>Removes the mark from reversing cars that have lost their driver, since they no longer move.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
public sealed class TrafficRaycastDisableCustomTargetSelectorSystem1() : TrafficCustomTargetSelectorSystem(isTarget: false)
{
    protected override Query Choose(Query cars) =>
        cars.All<TrafficTag, TrafficBackwardMovementTag, TrafficCustomRaycastTargetTag>().None<HasDriverTag>();
}

/// <summary>Removes the mark from cars that no longer reverse, unless they are driving round an obstacle.</summary>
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
        foreach (var chunk in cars)
        {
            var targets = chunk.Enabled<TrafficCustomRaycastTargetTag>();
            foreach (var i in chunk)
                targets[i] = isTarget;
        }
    }
}
