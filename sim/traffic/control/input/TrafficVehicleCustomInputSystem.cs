using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>Turns the wheel of cars that a physics model drives.</summary>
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
        cars.RunParallel(
            new CustomInputJob(Entities.Singleton<TrafficSettingsConfigBlobReference>().Reference, World.Time.DeltaTime));

    readonly struct CustomInputJob(TrafficSettingsConfigBlob settings, float frameTime) : IChunkJob
    {
        /// <summary>A hull is steered by where it looked a frame ago, and keeps the wheel like that for another one.</summary>
        const float FramesToReact = 1.5f;

        public void Execute(Chunk chunk)
        {
            var inputs = chunk.Write<VehicleInputReader>();
            var speeds = chunk.Read<SpeedComponent>();
            var steering = chunk.Read<CustomSteeringData>();
            var movements = chunk.Read<TrafficMovementComponent>();
            var hulls = chunk.Read<SceneAdapterComponent>();
            foreach (int i in chunk)
            {
                float angle = settings.UseSteeringDamping ? movements[i].SteeringAngle : movements[i].DesiredSteeringAngle;
                if (!hulls.IsEmpty && movements[i].CurrentMovementDirection > 0)
                    angle = WithoutTurnUnderWay(angle, hulls[i].TurnRate, steering[i].MaxSteeringAngle);
                float power = settings.LimitSteeringPower ? settings.SteeringPowerCurve.Evaluate(speeds[i].Value) : 1;
                inputs[i].SteeringInput = angle / steering[i].MaxSteeringAngle * power;
            }
        }

        /// <summary>Where pictures come slowly, cars would swing from side to side of their lanes without it.</summary>
        float WithoutTurnUnderWay(float angle, float turnRate, float most) =>
            Math.Clamp(angle - turnRate * frameTime * FramesToReact, -most, most);
    }
}
