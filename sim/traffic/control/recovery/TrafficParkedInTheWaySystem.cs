using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// Makes parked cars drive away that block others. Such a car has been pushed out of its
/// parking place into the street, and would stay there.
/// </summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
public sealed class TrafficParkedInTheWaySystem : BeginSimulationSystemBase
{
    readonly ObstructingCars obstructing = new();
    IntervalTimer checks = new(seconds: 0.5);
    Query drivers = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        RunsOnlyWith(drivers = Entities.Query().All<TrafficTag, HasDriverTag, TrafficObstacleComponent>());
    }

    protected override void OnUpdate()
    {
        double now = World.Time.ElapsedTime;
        if (!checks.IsDue(now))
            return;
        FindObstructingCars();
        foreach (Entity car in obstructing.FindOverdue(now))
            Leave(car);
    }

    void FindObstructingCars()
    {
        foreach (Chunk chunk in drivers)
        {
            var obstacles = chunk.Read<TrafficObstacleComponent>();
            var casts = chunk.Read<TrafficRaycastObstacleComponent>();
            foreach (int i in chunk)
            {
                Entity ahead = obstacles[i].HasObstacle ? obstacles[i].ObstacleEntity
                    : !casts.IsEmpty && casts[i].HasObstacle ? casts[i].ObstacleEntity
                    : Entity.Null;
                if (ahead != Entity.Null && IsParked(ahead))
                    obstructing.Add(ahead);
            }
        }
    }

    bool IsParked(Entity car) =>
        Entities.TryRead(car, out TrafficStateComponent state)
        && state.HasIdleState(TrafficIdleState.Parking)
        && !Entities.IsEnabled<HasDriverTag>(car);

    void Leave(Entity car)
    {
        obstructing.Forget(car);
        TrafficNodeCapacityUtils.DriveAway(Entities, GetCommandBuffer(), car);
    }
}
