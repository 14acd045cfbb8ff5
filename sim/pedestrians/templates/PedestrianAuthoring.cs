/*
 * Bakes an authored object into a pedestrian template. The baker adds the fixed components, many
 * with default values, and leaves choices that hang on the settings to later steps. Those steps
 * find the template by marks such as BakingTag, PedestrianEntityEditorBakingTag and
 * CrowdAgentBaking. They also set, switch or remove components added here, so dropping one can
 * break the baking as well as the systems that read it in the running city.
 */
using Streethaul.Sim.CrowdAnim;
using Streethaul.Sim.Culling;
using Streethaul.Sim.Npc;
using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Turns its object into a template from which pedestrians are spawned.</summary>
public sealed class PedestrianAuthoring : SceneComponent
{
    /// <summary>Weight of this template when one is chosen at random.</summary>
    public float spawnWeight = 1;
    public PedestrianGroupType groupType = PedestrianGroupType.Default;
}

/// <summary>
/// Adds the components that don't depend on the settings. <see cref="PedestrianEntityBakingUtils"/> adds most of the others.
/// </summary>
sealed class PedestrianAuthoringBaker : Baker<PedestrianAuthoring>
{
    protected override void Bake(PedestrianAuthoring authored)
    {
        var entity = GetEntity();
        AddStates(entity);
        AddSwitches(entity);
        Entities.Add(entity, CullComponentsExtension.GetComponentSet());
        AddComponent(entity, new NpcTypeComponent { Type = NpcType.Pedestrian });
        // Extents stays zero, because CrowdAvoidanceBakingSystem reads it only for cars and takes
        // a pedestrian's radius from its settings.
        AddComponent(entity, new CrowdAgentBaking { Type = AgentType.Pedestrian });
        AddComponent(entity, new PedestrianGroupComponent { Value = authored.groupType });
        PoolEntityUtils.AddPoolComponents(Entities, entity, EntityWorldType.PureEntity);
    }

    void AddStates(Entity entity)
    {
        AddComponent<PedestrianMovementSettings>(entity);
        AddComponent<PedestrianCommonSettings>(entity);
        AddComponent<CollisionComponent>(entity);
        AddComponent<StateComponent>(entity);
        AddComponent<AnimationStateComponent>(entity);
        AddComponent<NextStateComponent>(entity);
        AddComponent<KerbCautionComponent>(entity);
        AddComponent<HealthComponent>(entity);
        AddComponent<AliveTag>(entity);
        // Bake overwrites the default radius. The queries that feed BakeAll also look for this
        // component, so a template without it is never completed.
        AddComponent<CircleColliderComponent>(entity);
        AddComponent<DestinationComponent>(entity);
        AddComponent<DestinationDistanceComponent>(entity);
        AddComponent<NavAgentComponent>(entity);
        AddComponent<NavAgentSteeringComponent>(entity);
        AddComponent<WalkProgress>(entity);
        AddComponent<ActualMovement>(entity);
        AddComponent<BakingTag>(entity);
        AddComponent<CustomBakingTag>(entity);
        AddComponent<PedestrianEntityEditorBakingTag>(entity);
    }

    void AddSwitches(Entity entity)
    {
        AddComponent<HasTargetTag>(entity);
        // Starts enabled. Bake switches it off for LocalAvoidance, and for SimpleNavMesh unless
        // navigation is persistent.
        AddComponent<UpdateNavTargetTag>(entity);
        AddSwitchedOff<ReachTargetTag>(entity);
        AddSwitchedOff<ProcessEnterDefaultNodeTag>(entity);
        AddSwitchedOff<MovementStateChangedEventTag>(entity);
        AddSwitchedOff<AchievedNavTargetTag>(entity);
        AddSwitchedOff<IdleTag>(entity);
        AddSwitchedOff<CrosswalkIdleTag>(entity);
        AddSwitchedOff<HasCollisionTag>(entity);
        AddSwitchedOff<HasSkinTag>(entity);
        AddSwitchedOff<CustomMovementTag>(entity);
        AddSwitchedOff<MovesOtherwiseTag>(entity);
    }

    /// <summary>
    /// A component is enabled when added, so the second call is needed to start it off. Systems can
    /// then flip the tag without adding a component.
    /// </summary>
    void AddSwitchedOff<T>(Entity entity)
    {
        AddComponent<T>(entity);
        SetComponentEnabled<T>(entity, false);
    }
}
