using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>Moves rail vehicles that have no active physics body.</summary>
[CreatedOnRequest]
[RunsIn<TrafficFixedUpdateGroup>]
[RunsAfter<TrafficProcessMovementDataSystem>]
public sealed class RailSimpleMovementSystem : EntitySystem
{
    Query vehicles = null!;

    protected override void OnCreate()
    {
        vehicles = RailMovement.Vehicles(Entities);
        RunsOnlyWith(vehicles);
        RunsOnlyWith<TrafficRailConfigReference>();
    }

    protected override void OnUpdate()
    {
        var config = Entities.Singleton<TrafficRailConfigReference>().Config;
        var deltaTime = World.Time.DeltaTime;
        var freeStep = new CollisionFreeStep(Entities, deltaTime);
        foreach (var chunk in vehicles)
        {
            var transforms = chunk.Write<LocalTransform>();
            var bodies = chunk.Read<PhysicsWorldIndex>();
            foreach (var i in chunk)
            {
                if (!bodies.IsEmpty && bodies[i] == PhysicsWorldIndex.Simulated)
                    continue;
                var (velocity, rotation) = RailMovement.Step(chunk, i, config, freeStep, deltaTime);
                transforms[i].Rotation = rotation;
                transforms[i].Position += velocity * deltaTime;
            }
        }
    }
}

/// <summary>Used by both systems that move rail vehicles.</summary>
static class RailMovement
{
    internal static Query Vehicles(EntityManager entities) => entities.Query()
        .All<TrafficRailMovementTag, TrafficCustomMovementTag, AliveTag, TrafficPathComponent>()
        .All<TrafficMovementComponent, TrafficSettingsComponent, TrafficObstacleComponent, SpeedComponent>()
        .All<LocalTransform>()
        .None<TrafficAccurateAligmentCustomMovementTag, TrafficIdleTag>();

    internal static (Vector3 Velocity, Quaternion Rotation) Step(
        Chunk chunk,
        int i,
        TrafficRailConfig config,
        CollisionFreeStep freeStep,
        float deltaTime)
    {
        var (velocity, rotation) = TramRailMovementUtils.CalculateRailMovement(
            chunk.Read<TrafficPathComponent>()[i], chunk.Read<TrafficMovementComponent>()[i],
            chunk.Read<TrafficSettingsComponent>()[i], chunk.Read<TrafficObstacleComponent>()[i], chunk.Read<SpeedComponent>()[i],
            chunk.Read<LocalTransform>()[i], config, deltaTime, chunk.Has<TrafficCustomDestinationComponent>());
        // Cars are on rails only where they park.
        if (!chunk.Has<TrainTag>())
            freeStep.Restrict(chunk, i, ref velocity, ref rotation);
        return (velocity, rotation);
    }
}
