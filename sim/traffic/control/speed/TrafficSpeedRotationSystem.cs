using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>Calculates how fast each car can turn at its present speed.</summary>
[CreatedOnRequest]
[RunsIn<PreEarlyJobGroup>]
public sealed class TrafficSpeedRotationSystem : EntitySystem
{
    Query cars = null!;

    protected override void OnCreate()
    {
        cars = Entities.Query()
            .All<TrafficTag, HasDriverTag, AliveTag>()
            .All<TrafficRotationSpeedComponent, SpeedComponent, TrafficSettingsComponent>()
            .None<TrafficCustomLocomotion>();
        RunsOnlyWith(cars);
    }

    protected override void OnUpdate() => cars.RunParallel(new RotationSpeedJob(Entities.Singleton<RotationCurveReference>().Curve));

    readonly struct RotationSpeedJob(CurveData curve) : IChunkJob
    {
        public void Execute(Chunk chunk)
        {
            var rotationSpeeds = chunk.Write<TrafficRotationSpeedComponent>();
            var speeds = chunk.Read<SpeedComponent>();
            var settings = chunk.Read<TrafficSettingsComponent>();
            foreach (var i in chunk)
                rotationSpeeds[i].Value =
                    curve.RotationSpeed * BlobCurveUtils.Evaluate(curve.Values, Math.Abs(speeds[i].Value / settings[i].MaxSpeed));
        }
    }
}
