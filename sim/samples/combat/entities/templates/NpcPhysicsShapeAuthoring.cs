/*
 * Bakes the body of an armed character in two stages. The baker adds the components and starting
 * values to the body's entity, and leaves the ground layers there in GroundCasterBakingData.
 * NpcBakingSystem then finds the bodies by NpcBakingTag, passes the layers on to the caster
 * entities and switches the falling state off.
 */
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Npc;
using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim.Samples;

/// <summary>Marks the body of an armed character. Its entity gets the components with which it walks, fights and can be hurt.</summary>
public sealed class NpcPhysicsShapeAuthoring : SceneComponent
{
    public float circleColliderRadius = 0.5f; // metres

    /// <summary>The layers on which the character can stand, as a mask.</summary>
    public int groundCastLayer = 1 << Layers.Default;

    /// <summary>A point just above the soles. Without it the character never falls.</summary>
    public GroundCasterAuthoring? groundCasterPoint;
}

/// <summary>Keeps the ground layers until the caster is baked, which happens later.</summary>
[BakingOnly]
struct GroundCasterBakingData
{
    /// <summary>
    /// The authored mask as uint. NpcBakingSystem copies it to the caster's GroundCasterComponent,
    /// and NpcRaycastGroundSystem casts it back to int for the ray.
    /// </summary>
    public uint CastingLayer;
}

[BakingOnly]
struct NpcBakingTag;

sealed class NpcPhysicsShapeAuthoringBaker : Baker<NpcPhysicsShapeAuthoring>
{
    const int Health = 4;

    /// <summary>
    /// These components are added in one call and get no values here. Those that need a starting
    /// value or have to start disabled are handled in Bake or NpcBakingSystem.
    /// </summary>
    static readonly ComponentType[] plain =
    [
        ComponentType.Of<NpcTag>(),
        ComponentType.Of<CollisionComponent>(),
        ComponentType.Of<InputComponent>(),
        ComponentType.Of<NpcCombatStateComponent>(),
        ComponentType.Of<AnimatorMovementComponent>(),
        ComponentType.Of<RagdollComponent>(),
        ComponentType.Of<VelocityComponent>(),
        ComponentType.Of<AliveTag>(),
        ComponentType.Of<NpcTargetComponent>(),
        ComponentType.Of<NpcNavAgentComponent>(),
        ComponentType.Of<NavAgentComponent>(),
        ComponentType.Of<NavAgentSteeringComponent>(),
        ComponentType.Of<AchievedNavTargetTag>(),
        ComponentType.Of<UpdateNavTargetTag>(),
        ComponentType.Of<PersistNavigationTag>(),
        ComponentType.Of<PersistNavigationComponent>(),
        ComponentType.Of<EnabledNavigationTag>(),
        ComponentType.Of<NavAgentTag>(),
        ComponentType.Of<AnimatorRef>(),
        ComponentType.Of<AnimatorStateComponent>(),
        ComponentType.Of<AnimatorFallingState>(),
        ComponentType.Of<NpcBakingTag>(),
        // The scene object follows the entity, and is drawn between the poses of two fixed steps.
        ComponentType.Of<CopyTransformToSceneObject>(),
        ComponentType.Of<PoseBefore>(),
    ];

    protected override void Bake(NpcPhysicsShapeAuthoring authored)
    {
        var entity = GetEntity();
        Entities.Add(entity, plain);
        // NpcControllerSystem lets only grounded characters walk. One without a caster isn't
        // matched by NpcGroundStateSystem, so that system never changes this value.
        AddComponent(entity, new NpcStateComponent { IsGrounded = true });
        AddOff<ProcessHitReactionTag>(entity);
        AddOff<RagdollActivateEventTag>(entity);
        // Both components are added together or not at all. NpcBakingSystem relies on this when it
        // finds the data and reads the reference without a check.
        if (authored.groundCasterPoint is { } caster)
        {
            AddComponent(entity, new GroundCasterBakingData { CastingLayer = (uint)authored.groundCastLayer });
            AddComponent(entity, new GroundCasterRef { CasterEntity = GetEntity(caster) });
        }
        // Type and faction are the same for every body baked here. PoliceEntityNpcAuthoring makes
        // an enemy by adding tags, not by changing these.
        AddComponent(entity, new NpcTypeComponent { Type = NpcType.Player });
        AddComponent(entity, new HealthComponent(Health));
        AddComponent(entity, new CircleColliderComponent { Radius = authored.circleColliderRadius });
        AddComponent(entity, new FactionTypeComponent { Value = FactionType.All });
        HybridEntityUtils.AddAuthoringComponents(Entities, entity);
        PoolEntityUtils.AddPoolComponents(Entities, entity, EntityWorldType.HybridEntity);
    }

    /// <summary>
    /// Adds a component in the disabled state. It has to be added first, since only a component
    /// that is present can be switched off.
    /// </summary>
    void AddOff<T>(Entity entity)
    {
        AddComponent<T>(entity);
        SetComponentEnabled<T>(entity, false);
    }
}

sealed class NpcBakingSystem : BakingSystem
{
    Query characters = null!;

    protected override void OnCreate()
    {
        // WithTemplates is needed because these bodies are baked as templates, through
        // NpcEntityTemplateBaker.
        characters = Entities.Query().Present<NpcBakingTag>().WithTemplates();
        RunsOnlyWith(characters);
    }

    protected override void OnUpdate()
    {
        // Changes are only recorded in the loop and take effect at Playback, which therefore has
        // to come last.
        var commands = new EntityCommandBuffer(Entities);
        foreach (var entity in characters.ToArray())
        {
            // Characters start on their feet, so the state that came with the plain list is turned
            // off until NpcGroundStateSystem reports a fall.
            commands.SetEnabled<AnimatorFallingState>(entity, false);
            // Bodies without a caster have no such data and are skipped. For the others the whole
            // caster component is replaced, so hit and distance start at their defaults until the
            // first raycast.
            if (Entities.TryRead(entity, out GroundCasterBakingData data))
                commands.Set(
                    Entities.Read<GroundCasterRef>(entity).CasterEntity,
                    new GroundCasterComponent { CastingLayer = data.CastingLayer });
        }
        commands.Playback();
    }
}
