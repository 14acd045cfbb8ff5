using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>Works out how each driven car moves in this fixed step. The movers after it carry that out.</summary>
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
            new TrafficMovementJob(Entities.Singleton<TrafficCommonSettingsConfigBlobReference>().Reference, World.Time.DeltaTime));
}
