/*
 * Moves the speed of each train's first vehicle towards a target set by throttle and speed limit,
 * one step at a time, and points its velocity along its forward axis; TrafficWagonSyncSystem
 * derives the wagons' speeds from the result.
 */
using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>Sets the speed of trains by the driver's throttle. Wagons copy it.</summary>
[CreatedOnRequest]
[RunsIn<TrafficFixedUpdateGroup>]
[RunsAfter<TrafficProcessMovementDataSystem>]
public sealed class TrainSpeedSystem : EntitySystem
{
    Query trains = null!;

    protected override void OnCreate()
    {
        trains = Entities.Query()
            .All<TrainParentTag, AliveTag, VelocityComponent, SpeedComponent>()
            .All<LocalTransform, VehicleInputReader, TrafficSettingsComponent>();
        RunsOnlyWith(trains);
        RunsOnlyWith<PathGraphSystem.Singleton>();
    }

    protected override void OnUpdate()
    {
        foreach (var chunk in trains)
        {
            var speeds = chunk.Write<SpeedComponent>();
            foreach (var i in chunk)
            {
                var throttle = chunk.Read<VehicleInputReader>()[i].Throttle;
                speeds[i].Value = SpeedAfter(speeds[i], throttle, chunk.Read<TrafficSettingsComponent>()[i], World.Time.DeltaTime);
                chunk.Write<VelocityComponent>()[i].Value = chunk.Read<LocalTransform>()[i].Forward * speeds[i].Value;
            }
        }
    }

    /// <summary>
    /// Brakes at a throttle of zero or less, or above the target, in proportion to the throttle's
    /// amount, except that zero brakes with full power. With a limit of 20 and a throttle of 0.5,
    /// the target is 10: a speed of 12 falls at half of BrakePower, and 8 rises. Only MaxSpeed caps
    /// the result, so a step may pass the target.
    /// </summary>
    static float SpeedAfter(in SpeedComponent speed, float throttle, in TrafficSettingsComponent settings, float deltaTime)
    {
        var target = speed.CurrentLimit * Math.Abs(throttle);
        var value = speed.Value;
        if (throttle > 0 && value < target)
            value += settings.Acceleration * deltaTime;
        else if (throttle <= 0 || value > target)
            value -= (throttle == 0 ? 1 : Math.Abs(throttle)) * settings.BrakePower * deltaTime;
        return Math.Clamp(value, 0, settings.MaxSpeed);
    }
}
