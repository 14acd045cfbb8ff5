using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>Lets cars stand at a node for a random time, and then drive on.</summary>
/// <typeparam name="TPause">The component of the cars that pause.</typeparam>
public abstract class NodePauseSystem<TPause> : BeginSimulationSystemBase where TPause : struct, INodePause
{
    Query cars = null!;

    /// <summary>The shortest and the longest pause, in seconds.</summary>
    protected abstract Vector2 IdleTime { get; }

    protected override void OnCreate()
    {
        base.OnCreate();
        cars = Entities.Query().All<TrafficTag, TPause, TrafficStateComponent>().Present<TrafficIdleTag>();
        RunsOnlyWith(cars);
    }

    protected override void OnUpdate()
    {
        var idleTime = IdleTime;
        var now = (float)World.Time.ElapsedTime;
        foreach (var chunk in cars)
        {
            var pauses = chunk.Write<TPause>();
            var states = chunk.Write<TrafficStateComponent>();
            foreach (var i in chunk)
            {
                var car = chunk.Entities[i];
                if (!pauses[i].Activated)
                {
                    pauses[i].Activated = true;
                    pauses[i].DeactivateTimestamp = now + VantrelMathematicsExtension.GetRandomValue(idleTime, now, car.Index);
                    Begin(car, ref states[i]);
                }
                else if (now >= pauses[i].DeactivateTimestamp)
                {
                    End(car);
                    states[i].RemoveIdleState<TPause>(Entities, GetCommandBuffer(), car, TrafficIdleState.IdleNode);
                }
            }
        }
    }

    protected virtual void Begin(Entity car, ref TrafficStateComponent state) { }

    protected virtual void End(Entity car) { }
}

/// <summary>Makes cars pause at an idle node, then drive on.</summary>
[RunsIn<StructuralSystemGroup>]
public sealed class TrafficIdleAtNodeSystem : NodePauseSystem<TrafficIdleNodeProcessComponent>
{
    protected override Vector2 IdleTime => new(5, 10);

    protected override void Begin(Entity car, ref TrafficStateComponent state) =>
        state.AddIdleState(Entities, car, TrafficIdleState.IdleNode);
}

/// <summary>Makes parked cars stand for a while, then requests a driver.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
public sealed class TrafficIdleAtParkingNodeSystem : NodePauseSystem<TrafficIdleParkingNodeProcessComponent>
{
    protected override Vector2 IdleTime => Entities.Singleton<TrafficParkingConfigReference>().Config.IdleDuration;

    protected override void OnCreate()
    {
        base.OnCreate();
        RunsOnlyWith<TrafficParkingConfigReference>();
    }

    protected override void End(Entity car)
    {
        if (Entities.TryRead(car, out TrafficNodeLinkedComponent link) && Entities.Has<TrafficNodeCapacityComponent>(link.LinkedPlace))
            Entities.Write<TrafficNodeCapacityComponent>(link.LinkedPlace).UnlinkNodeAndReqDriver(GetCommandBuffer());
    }
}
