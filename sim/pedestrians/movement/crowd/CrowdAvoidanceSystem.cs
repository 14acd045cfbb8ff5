using Streethaul.Sim.Npc;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Computes how cars and other pedestrians nearby deflect each pedestrian who walks. Records contacts with cars.</summary>
[CreatedOnRequest]
[RunsIn<HashMapGroup>]
[RunsAfter<NpcHashMapSystem>]
public sealed class CrowdAvoidanceSystem : CrowdAvoidanceSystemBase;

public abstract class CrowdAvoidanceSystemBase : EntitySystem
{
    private protected Query People { get; private set; } = null!;

    /// <summary>Queries for the walls of a navigation mesh; null without one.</summary>
    private protected virtual NavigationQuery[]? Queries => null;

    protected override void OnCreate()
    {
        People = Entities.Query()
            .All<AvoidanceSteeringData, CollisionComponent, NavAgentSteeringComponent>()
            .All<LocalTransform, CrowdAgent, DestinationComponent, StateComponent>()
            .Present<HasCollisionTag>();
        RunsOnlyWith<PedestrianSettingsReference>();
        RunsOnlyWith<NpcHashMapSystem.Singleton>();
        RunsOnlyWith<CarHashMapSystem.Singleton>();
    }

    protected override void OnUpdate()
    {
        var config = Entities.Singleton<PedestrianCrowdAvoidanceReference>().Config;
        People.RunBesidePhysics(new AvoidanceJob
        {
            Entities = Entities,
            Config = config,
            Cars = new CarAvoidance
            {
                CarMap = Entities.Singleton<CarHashMapSystem.Singleton>().CarHashMap!,
                Config = config,
                CalculateCollision = Entities.Singleton<MiscConversionSettingsReference>().Config.CollisionType == CollisionType.Calculate,
            },
            Walls = new WallAvoidance { Queries = Queries, Config = config },
            NpcMap = Entities.Singleton<NpcHashMapSystem.Singleton>().NpcMultiHashMap,
        });
    }
}
