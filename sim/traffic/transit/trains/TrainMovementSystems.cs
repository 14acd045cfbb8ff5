using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>Sets the speed of trains as their driver wants it. Wagons take it over.</summary>
[CreatedOnRequest]
[RunsIn<TrafficFixedUpdateGroup>]
[RunsAfter<TrafficProcessMovementDataSystem>]
public sealed class TrainSpeedSystem : EntitySystem
{
    Query trains = null!;

    protected override void OnCreate()
    {
        trains = Entities.Query().All<TrainParentTag, AliveTag, VelocityComponent, SpeedComponent>().All<LocalTransform, VehicleInputReader, TrafficSettingsComponent>();
        RunsOnlyWith(trains);
        RunsOnlyWith<PathGraphSystem.Singleton>();
    }

    protected override void OnUpdate()
    {
        foreach (Chunk chunk in trains)
        {
            var speeds = chunk.Write<SpeedComponent>();
            foreach (int i in chunk)
            {
                float throttle = chunk.Read<VehicleInputReader>()[i].Throttle;
                speeds[i].Value = SpeedAfter(speeds[i], throttle, chunk.Read<TrafficSettingsComponent>()[i], World.Time.DeltaTime);
                chunk.Write<VelocityComponent>()[i].Value = chunk.Read<LocalTransform>()[i].Forward * speeds[i].Value;
            }
        }
    }

    static float SpeedAfter(in SpeedComponent speed, float throttle, in TrafficSettingsComponent settings, float deltaTime)
    {
        float target = speed.CurrentLimit * Math.Abs(throttle);
        float value = speed.Value;
        if (throttle > 0 && value < target) value += settings.Acceleration * deltaTime;
        else if (throttle <= 0 || value > target) value -= (throttle == 0 ? 1 : Math.Abs(throttle)) * settings.BrakePower * deltaTime;
        return Math.Clamp(value, 0, settings.MaxSpeed);
    }
}

/// <summary>Moves the carriages that no body carries.</summary>
[CreatedOnRequest]
[RunsIn<TrafficFixedUpdateGroup>]
[RunsAfter<TrainSpeedSystem>]
public sealed class TrainMovementSystem : EntitySystem
{
    Query carriages = null!;

    protected override void OnCreate()
    {
        RunsOnlyWith<TrafficRuntimeConfig>();
        RunsOnlyWith<PathGraphSystem.Singleton>();
        RunsOnlyWith<TrafficRailConfigReference>();
    }

    protected override void OnStartRunning()
    {
        carriages = TrainQueries.Carriages(Entities);
        EntityType type = Entities.Singleton<TrafficRuntimeConfig>().EntityType;
        if (type.IsScene()) carriages.All<TrafficSceneMovementDisabled>();
        else if (!type.IsNoPhysics()) carriages.Valued(PhysicsWorldIndex.Parked);
    }

    protected override void OnUpdate()
    {
        var graph = Entities.Singleton<PathGraphSystem.Singleton>();
        var config = Entities.Singleton<TrafficRailConfigReference>().Config;
        foreach (Chunk chunk in carriages)
        {
            var transforms = chunk.Write<LocalTransform>();
            foreach (int i in chunk)
            {
                TrainQueries.Step(chunk, i, graph, config, World.Time.DeltaTime, out Vector3 position, out Quaternion rotation);
                transforms[i].Position = position;
                transforms[i].Rotation = rotation;
            }
        }
    }
}

/// <summary>Steers the bodies of carriages along the rails.</summary>
[CreatedOnRequest]
[RunsIn<TrafficFixedUpdateGroup>]
[RunsAfter<TrainSpeedSystem>]
public sealed class TrainPhysicsMovementSystem : EntitySystem
{
    Query carriages = null!;

    protected override void OnCreate()
    {
        carriages = TrainQueries.Carriages(Entities).All<PhysicsVelocity>().Valued(PhysicsWorldIndex.Simulated);
        RunsOnlyWith(carriages);
        RunsOnlyWith<PathGraphSystem.Singleton>();
        RunsOnlyWith<TrafficRailConfigReference>();
    }

    protected override void OnUpdate()
    {
        var graph = Entities.Singleton<PathGraphSystem.Singleton>();
        var config = Entities.Singleton<TrafficRailConfigReference>().Config;
        foreach (Chunk chunk in carriages)
        {
            var transforms = chunk.Write<LocalTransform>();
            var velocities = chunk.Write<PhysicsVelocity>();
            foreach (int i in chunk)
            {
                TrainQueries.Step(chunk, i, graph, config, World.Time.DeltaTime, out Vector3 position, out Quaternion rotation);
                velocities[i].Linear = (position - transforms[i].Position) / World.Time.DeltaTime;
                transforms[i].Rotation = rotation;
            }
        }
    }
}

static class TrainQueries
{
    internal static Query Carriages(EntityManager entities) => entities.Query()
        .All<TrainTag, TrafficCustomMovementTag, AliveTag, LocalTransform>()
        .All<TrafficDestinationComponent, TrafficPathComponent, TrafficSettingsComponent, SpeedComponent>()
        .None<TrafficAccurateAligmentCustomMovementTag>();

    internal static void Step(Chunk chunk, int i, PathGraphSystem.Singleton graph, TrafficRailConfig config, float deltaTime,
        out Vector3 position, out Quaternion rotation) =>
        Step(chunk, i, chunk.Read<LocalTransform>()[i], graph, config, deltaTime, out position, out rotation);

    internal static void Step(Chunk chunk, int i, in LocalTransform transform, PathGraphSystem.Singleton graph, TrafficRailConfig config, float deltaTime,
        out Vector3 position, out Quaternion rotation) =>
        TrainMovementUtils.Calculate(graph, chunk.Read<TrafficPathComponent>()[i], chunk.Read<TrafficDestinationComponent>()[i],
            chunk.Read<TrafficSettingsComponent>()[i], chunk.Read<SpeedComponent>()[i], transform, config, deltaTime, out position, out rotation);
}
