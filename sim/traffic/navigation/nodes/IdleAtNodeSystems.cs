using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>Makes cars pause at an idle node, then drive on.</summary>
[RunsIn<StructuralSystemGroup>]
public sealed class TrafficIdleAtNodeSystem : BeginSimulationSystemBase
{
    static readonly Vector2 idleTime = new(5, 10); // s

    Query cars = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        cars = Entities.Query().All<TrafficTag, TrafficIdleNodeProcessComponent, TrafficStateComponent>().Present<TrafficIdleTag>();
        RunsOnlyWith(cars);
    }

    protected override void OnUpdate()
    {
        float now = (float)World.Time.ElapsedTime;
        foreach (Chunk chunk in cars)
        {
            var pauses = chunk.Write<TrafficIdleNodeProcessComponent>();
            var states = chunk.Write<TrafficStateComponent>();
            foreach (int i in chunk)
            {
                Entity car = chunk.Entities[i];
                if (!pauses[i].Activated)
                {
                    pauses[i].Activated = true;
                    pauses[i].DeactivateTimestamp = now + VantrelMathematicsExtension.GetRandomValue(idleTime, now, car.Index);
                    states[i].AddIdleState(Entities, car, TrafficIdleState.IdleNode);
                }
                else if (now >= pauses[i].DeactivateTimestamp)
                    states[i].RemoveIdleState<TrafficIdleNodeProcessComponent>(
                        Entities,
                        GetCommandBuffer(),
                        car,
                        TrafficIdleState.IdleNode);
            }
        }
    }
}

/// <summary>Makes parked cars stand for a while, then requests a driver.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
public sealed class TrafficIdleAtParkingNodeSystem : BeginSimulationSystemBase
{
    Query cars = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        cars = Entities.Query().All<TrafficTag, TrafficIdleParkingNodeProcessComponent, TrafficStateComponent>().Present<TrafficIdleTag>();
        RunsOnlyWith(cars);
        RunsOnlyWith<TrafficParkingConfigReference>();
    }

    protected override void OnUpdate()
    {
        Vector2 idleTime = Entities.Singleton<TrafficParkingConfigReference>().Config.IdleDuration;
        float now = (float)World.Time.ElapsedTime;
        foreach (Chunk chunk in cars)
        {
            var pauses = chunk.Write<TrafficIdleParkingNodeProcessComponent>();
            var states = chunk.Write<TrafficStateComponent>();
            foreach (int i in chunk)
            {
                Entity car = chunk.Entities[i];
                if (!pauses[i].Activated)
                {
                    pauses[i].Activated = true;
                    pauses[i].DeactivateTimestamp = now + VantrelMathematicsExtension.GetRandomValue(idleTime, now, car.Index);
                }
                else if (now >= pauses[i].DeactivateTimestamp)
                {
                    if (Entities.TryRead(car, out TrafficNodeLinkedComponent link)
                        && Entities.Has<TrafficNodeCapacityComponent>(link.LinkedPlace))
                        Entities.Write<TrafficNodeCapacityComponent>(link.LinkedPlace).UnlinkNodeAndReqDriver(GetCommandBuffer());
                    states[i].RemoveIdleState<TrafficIdleParkingNodeProcessComponent>(
                        Entities,
                        GetCommandBuffer(),
                        car,
                        TrafficIdleState.IdleNode);
                }
            }
        }
    }
}
