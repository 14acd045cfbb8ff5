using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>Moves trams and the like that have no body.</summary>
[CreatedOnRequest]
[RunsIn<TrafficFixedUpdateGroup>]
[RunsAfter<TrafficProcessMovementDataSystem>]
public sealed class RailSimpleMovementSystem : EntitySystem
{
    Query vehicles = null!;

    protected override void OnCreate()
    {
        vehicles = Entities.Query()
            .All<TrafficRailMovementTag, TrafficCustomMovementTag, AliveTag, TrafficPathComponent>()
            .All<TrafficMovementComponent, TrafficSettingsComponent, TrafficObstacleComponent, SpeedComponent>()
            .All<LocalTransform>()
            .None<TrafficAccurateAligmentCustomMovementTag, TrafficIdleTag>();
        RunsOnlyWith(vehicles);
        RunsOnlyWith<TrafficRailConfigReference>();
    }

    protected override void OnUpdate()
    {
        TrafficRailConfig config = Entities.Singleton<TrafficRailConfigReference>().Config;
        float deltaTime = World.Time.DeltaTime;
        foreach (Chunk chunk in vehicles)
        {
            var transforms = chunk.Write<LocalTransform>();
            bool customDestination = chunk.Has<TrafficCustomDestinationComponent>();
            foreach (int i in chunk)
            {
                var (velocity, rotation) = TramRailMovementUtils.CalculateRailMovement(chunk.Read<TrafficPathComponent>()[i], chunk.Read<TrafficMovementComponent>()[i],
                    chunk.Read<TrafficSettingsComponent>()[i], chunk.Read<TrafficObstacleComponent>()[i], chunk.Read<SpeedComponent>()[i], transforms[i],
                    config, deltaTime, customDestination);
                transforms[i].Rotation = rotation;
                transforms[i].Position += velocity * deltaTime;
            }
        }
    }
}
