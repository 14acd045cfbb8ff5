using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>Calculates how each car with a driver moves in this fixed step. Later systems apply the result.</summary>
[RunsIn<TrafficFixedUpdateGroup>]
public sealed class TrafficProcessMovementDataSystem : EntitySystem
{
    Query cars = null!;

    protected override void OnCreate()
    {
        cars = Entities.Query()
            .All<HasDriverTag, TrafficTag, AliveTag>()
            .Off<TrafficInitTag>()
            .None<TrafficCustomLocomotion>();
        RunsOnlyWith(cars);
    }

    protected override void OnUpdate() =>
        cars.RunParallel(
            new TrafficMovementJob(
                Entities.Singleton<TrafficCommonSettingsConfigBlobReference>().Reference,
                new CollisionFreeStep(Entities, World.Time.DeltaTime),
                World.Time.DeltaTime));
}
