using Streethaul.Sim.Culling;
using Streethaul.Sim.Sound;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>Gives parked cars the driver that was requested for them, and makes them drive on.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
public sealed class EnterParkingCarSystem : BeginSimulationSystemBase
{
    Query cars = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        cars = Entities.Query()
            .All<ParkingDriverRequestTag, CarModelComponent, LocalTransform, TrafficStateComponent>()
            .Present<TrafficIdleTag>();
        RunsOnlyWith(cars);
        RunsOnlyWith<CarSharedDataConfigReference>();
    }

    protected override void OnUpdate()
    {
        var models = Entities.Singleton<CarSharedDataConfigReference>().Config;
        var hasIgnition = Entities.TryGetSingleton(out CarIgnitionConfigReference ignition) && ignition.Config.HasIgnition;
        Entities.TryGetSingleton(out SoundEventPlaybackSystem.Singleton sounds);
        foreach (var chunk in cars)
            foreach (var i in chunk)
            {
                var car = chunk.Entities[i];
                var isInView = Entities.Has<InViewOfCameraTag>(car) && Entities.IsEnabled<InViewOfCameraTag>(car);
                InteractCarUtils.EnterCar(
                    GetCommandBuffer(),
                    models,
                    sounds,
                    car,
                    isInView,
                    hasIgnition,
                    chunk.Read<CarModelComponent>()[i].Value,
                    chunk.Read<LocalTransform>()[i].Position);
                chunk.Write<TrafficStateComponent>()[i].RemoveIdleState(Entities, car, TrafficIdleState.Parking);
                GetCommandBuffer().Remove<TrafficNodeLinkedComponent>(car);
                GetCommandBuffer().Remove<ParkingDriverRequestTag>(car);
            }
    }
}
