using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>Keeps the brakes on in cars that have a reason to stand still.</summary>
[RunsIn<MainThreadEventGroup>(OrderLast = true)]
public sealed class TrafficIdleInputSystem : StandingCarSystem
{
    protected override Query Choose(Query cars) => cars.All<TrafficTag, TrafficIdleTag, AliveTag>();
}

/// <summary>Keeps the brakes on in cars that have no driver and whose engine is off.</summary>
[RunsIn<MainThreadEventGroup>(OrderLast = true)]
public sealed class TrafficEmptyInputSystem : StandingCarSystem
{
    protected override Query Choose(Query cars) => cars.All<TrafficTag, AliveTag>().None<HasDriverTag, CarEngineStartedTag>();
}

public abstract class StandingCarSystem : EntitySystem
{
    Query cars = null!;

    protected abstract Query Choose(Query cars);

    protected override void OnCreate()
    {
        cars = Choose(Entities.Query()).All<VehicleInputReader>();
        RunsOnlyWith(cars);
    }

    protected override void OnUpdate()
    {
        foreach (var chunk in cars)
        {
            var inputs = chunk.Write<VehicleInputReader>();
            foreach (var i in chunk)
                inputs[i] = VehicleInputReader.GetBrake();
        }
    }
}
