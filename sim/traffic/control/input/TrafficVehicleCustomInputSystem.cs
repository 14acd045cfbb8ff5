using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>Steers cars that are driven by a physics model.</summary>
[CreatedOnRequest]
[RunsIn<TrafficInputGroup>]
public sealed class TrafficVehicleCustomInputSystem : EntitySystem
{
    Query cars = null!;

    protected override void OnCreate()
    {
        cars = Entities.Query()
            .All<TrafficTag, HasDriverTag, AliveTag>()
            .All<VehicleInputReader, SpeedComponent, CustomSteeringData, TrafficMovementComponent>()
            .Off<TrafficIdleTag>();
        RunsOnlyWith(cars);
    }

    protected override void OnUpdate() =>
        cars.RunParallel(new CustomInputJob(Entities.Singleton<TrafficSettingsConfigBlobReference>().Reference));

    readonly struct CustomInputJob(TrafficSettingsConfigBlob settings) : IChunkJob
    {
        public void Execute(Chunk chunk)
        {
            var inputs = chunk.Write<VehicleInputReader>();
            var speeds = chunk.Read<SpeedComponent>();
            var steering = chunk.Read<CustomSteeringData>();
            var movements = chunk.Read<TrafficMovementComponent>();
            foreach (var i in chunk)
            {
                var angle = settings.UseSteeringDamping ? movements[i].SteeringAngle : movements[i].DesiredSteeringAngle;
                var power = settings.LimitSteeringPower ? settings.SteeringPowerCurve.Evaluate(speeds[i].Value) : 1;
                inputs[i].SteeringInput = angle / steering[i].MaxSteeringAngle * power;
            }
        }
    }
}
