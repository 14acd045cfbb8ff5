using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>Sets a car's speed limit from the lane's limit, what is ahead, the car's top speed and the driver's temperament.</summary>
[CreatedOnRequest]
[RunsIn<EarlyJobGroup>]
public sealed class TrafficSpeedLimitSystem : EntitySystem
{
    Query cars = null!;

    protected override void OnCreate()
    {
        cars = Entities.Query()
            .All<TrafficTag, SpeedComponent, TrafficApproachDataComponent>()
            .All<TrafficMovementComponent, TrafficSettingsComponent>()
            .None<TrailerEntityTag>();
        RunsOnlyWith(cars);
        RunsOnlyWith<TrafficCommonSettingsConfigBlobReference>();
    }

    protected override void OnUpdate() =>
        cars.RunParallel(new SpeedLimitJob(Entities.Singleton<TrafficCommonSettingsConfigBlobReference>().Reference.DefaultLaneSpeed));

    readonly struct SpeedLimitJob(float defaultLaneSpeed) : IChunkJob
    {
        public void Execute(Chunk chunk)
        {
            var speeds = chunk.Write<SpeedComponent>();
            var approaches = chunk.Read<TrafficApproachDataComponent>();
            var movements = chunk.Read<TrafficMovementComponent>();
            var settings = chunk.Read<TrafficSettingsComponent>();
            var drivers = chunk.Read<TrafficBehaviorComponent>();
            foreach (var i in chunk)
            {
                // What is ahead doesn't limit a car that stands or reverses.
                var approachSpeed = movements[i].CurrentMovementDirection >= 1 ? approaches[i].ApproachSpeed : -1;
                var speeding = drivers.IsEmpty ? 1 : drivers[i].SpeedingRate;
                speeds[i].CurrentLimit = float.MinNumber(Limit(ref speeds[i].LaneLimit, approachSpeed, speeding), settings[i].MaxSpeed);
            }
        }

        float Limit(ref float laneLimit, float approachSpeed, float speeding)
        {
            if (laneLimit == 0)
                laneLimit = Math.Max(defaultLaneSpeed, 0);
            var limit = laneLimit > 0 ? laneLimit : Math.Max(defaultLaneSpeed, 0);
            return approachSpeed != -1 && limit > approachSpeed ? approachSpeed : limit * speeding;
        }
    }
}
