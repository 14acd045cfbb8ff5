/*
 * Completes pedestrian templates according to the settings. BakeAll reads the settings once, lets
 * Bake record the changes of each template in one command buffer, and plays them back at the end.
 * Checks made through the EntityManager therefore see a template as it was authored, not the
 * changes already recorded. The order of recording matters: components must be added before they
 * are switched, and the custom NPC copy is taken before the rig is added.
 */
using Streethaul.Sim.CrowdAnim;
using Streethaul.Sim.Culling;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Npc;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Adds the components that depend on the settings to pedestrian templates.</summary>
public static class PedestrianEntityBakingUtils
{
    /// <summary>
    /// Expects the settings singletons to exist. Playback waits until the loop is over, so no
    /// template changes while others are still being examined.
    /// </summary>
    public static void BakeAll(EntityManager entities, Query templates)
    {
        var commands = new EntityCommandBuffer(entities);
        var settings = entities.Singleton<MiscConversionSettingsReference>().Config;
        var core = entities.Singleton<GeneralCoreSettingsDataReference>().Config;
        var common = entities.Singleton<CommonGeneralSettingsReference>().Config;
        var features = entities.Singleton<PedestrianGeneralSettingsReference>().Config;
        foreach (var template in templates.ToArray())
            Bake(commands, entities, template, settings, core, common, features);
        commands.Playback();
    }

    /// <summary>Records all changes of one template.</summary>
    public static void Bake(
        EntityCommandBuffer commands,
        EntityManager entities,
        Entity template,
        MiscConversionSettings settings,
        GeneralCoreSettingsData core,
        CommonGeneralSettingsData common,
        PedestrianGeneralSettingsData features)
    {
        commands.Set(template, new CircleColliderComponent { Radius = settings.PedestrianColliderRadius });
        // Only templates with an authored collider are touched; the settings never give a body to
        // one that lacks it.
        if (entities.Has<PhysicsCollider>(template))
            SetUpPhysics(commands, entities, template, settings, core);
        if (features.TriggerSupport)
            commands.Add<TriggerConsumerTag>(template);
        if (features.NavigationSupport && settings.ObstacleAvoidanceType != ObstacleAvoidanceType.Disabled)
            AddNavigationComponents(commands, template, settings);
        commands.Set(template, new NavAgentComponent());
        // True only if KelvoSimulation is on and its type is None. With KelvoSimulation off it is
        // false, so a ragdoll remains possible although SetUpPhysics removes the pedestrian's own
        // body.
        var isWithoutPhysics = core.KelvoSimulation && core.SimulationType == PhysicsSimulationType.None;
        if (common.HealthSupport && settings.HasRagdoll && !isWithoutPhysics)
            AddRagdollComponents(commands, template, settings);
        // The baker gives HealthComponent to each template, so lack of support means taking it
        // away.
        if (!common.HealthSupport)
            commands.Remove<HealthComponent>(template);
        if (common.BulletSupport)
            commands.Add(template, new FactionTypeComponent { Value = FactionType.City });
        // HybridAndGPU is left out here because AddRigComponents gives it the tag whatever the
        // skin type.
        if (settings.PedestrianRigType != NpcRigType.HybridAndGPU && settings.PedestrianSkinType == NpcSkinType.RigShowAlways)
            commands.Add<DisableUnloadSkinTag>(template);
        // Must come before AddRigComponents. The copy is made from the template as it stands at
        // this point of the playback, so it inherits the physics, navigation and ragdoll choices
        // but not the rig. Moved down, it would also carry the components of the configured rig,
        // such as the GPU skin, beside its own hybrid skin.
        if (features.RuntimeCustomNpc)
            AddCustomNpcTemplate(commands, template, settings);
        if (settings.HasRig)
            AddRigComponents(commands, template, settings);
        // Done even without a rig. The copy made above doesn't inherit these tags, which is why
        // AddCustomNpcTemplate adds them itself.
        AddAnimatorCustomStateComponents(commands, template);
    }

    /// <summary>Prepares the authored physics body, or removes it if the settings don't ask for one.</summary>
    static void SetUpPhysics(
        EntityCommandBuffer commands,
        EntityManager entities,
        Entity template,
        MiscConversionSettings settings,
        GeneralCoreSettingsData core)
    {
        // Either setting is enough to ask for a body, but it is kept only if a simulation runs as
        // well. CollisionType.Physics with a simulation type of None still loses its collider,
        // velocity and mass.
        var wantsBody = settings.EntityType == EntityType.Physics || settings.CollisionType == CollisionType.Physics;
        // Zero inverse inertia about X and Z lets no torque turn the body about these axes, while
        // Y keeps its value, so it can still turn about the vertical.
        if (wantsBody && core.KelvoSimulation && core.SimulationType != PhysicsSimulationType.None)
        {
            // Pedestrians mustn't tip over when others bump into them, because those who stand don't right themselves.
            if (entities.TryRead(template, out PhysicsMass mass))
                commands.Set(template, mass with { InverseInertia = mass.InverseInertia with { X = 0, Z = 0 } });
            if (!core.CullPhysics)
                return;
            commands.Add<CullPhysicsTag>(template);
            // With culling the body starts under the Parked index. Without culling the method has
            // returned above, and the authored index stays.
            commands.Set(template, PhysicsWorldIndex.Parked);
            return;
        }
        commands.Remove<PhysicsCollider>(template);
        commands.Remove<PhysicsVelocity>(template);
        commands.Remove<PhysicsMass>(template);
    }

    static void AddRigComponents(EntityCommandBuffer commands, Entity template, MiscConversionSettings settings)
    {
        // Only EntityType counts here. With CollisionType.Physics alone the template can keep its
        // body, yet its scene object isn't set up to drive the entity.
        var hasPhysics = settings.EntityType == EntityType.Physics;
        // A rig type that isn't listed gets no rig components.
        switch (settings.PedestrianRigType)
        {
            case NpcRigType.HybridLegacy:
                AddHybridSkinComponents(commands, template, hasPhysics);
                break;
            case NpcRigType.PureGPU:
                AddGPUSkinComponents(commands, template);
                AddRenderComponents(commands, template);
                break;
            case NpcRigType.HybridAndGPU or NpcRigType.HybridOnRequestAndGPU:
                AddHybridSkinComponents(commands, template, hasPhysics);
                AddGPUSkinComponents(commands, template);
                // Both skin tags were enabled when added. They are switched off so that the
                // template starts with neither skin active, and this must follow the two calls
                // that add them.
                commands.SetEnabled<GPUSkinTag>(template, false);
                commands.SetEnabled<HybridLegacySkinTag>(template, false);
                commands.Add<HybridGPUSkinTag>(template);
                commands.Add<HybridGPUSkinData>(template);
                if (settings.PedestrianRigType == NpcRigType.HybridOnRequestAndGPU)
                    commands.Add<PreventHybridSkinTagTag>(template);
                commands.Add<DisableUnloadSkinTag>(template);
                AddRenderComponents(commands, template);
                break;
            // The GPU skin tag stays enabled here, whereas the shape starts switched off.
            case NpcRigType.HybridShapeGPU:
                AddGPUSkinComponents(commands, template);
                AddHybridShapeComponents(commands, template, hasPhysics);
                AddRenderComponents(commands, template);
                break;
            // No skin components are added for these types. HasSkinTag, which the baker left off,
            // is switched on at once instead of waiting for a skin.
            case NpcRigType.Morvath or NpcRigType.Zelkin:
                commands.SetEnabled<HasSkinTag>(template, true);
                break;
            case NpcRigType.MorvathHybrid or NpcRigType.ZelkinHybrid:
                commands.SetEnabled<HasSkinTag>(template, true);
                AddHybridShapeComponents(commands, template, hasPhysics);
                break;
        }
    }

    /// <summary>Adds a second template for characters that a scene has placed by hand. They are always shown by scene objects.</summary>
    static void AddCustomNpcTemplate(EntityCommandBuffer commands, Entity template, MiscConversionSettings settings)
    {
        // Later commands go to the copy only; the template it came from keeps its own setup.
        var npc = commands.Instantiate(template);
        commands.Add<CustomRuntimeNpcTemplateTag>(npc);
        commands.Add<CustomRuntimeNpcTag>(npc);
        commands.Add<DisableUnloadSkinTag>(npc);
        commands.Add<CopyTransformFromSceneObject>(npc);
        commands.Add<EntityTemplate>(npc);
        commands.SetEnabled<CullStateComponent>(npc, false);
        AddHybridSkinComponents(commands, npc, settings.EntityType == EntityType.Physics);
        AddAnimatorCustomStateComponents(commands, npc);
        // Unlike in AddRagdollComponents, the tag doesn't depend on RagdollType.
        if (settings.HasRagdoll)
            commands.Add<CustomRagdollTag>(npc);
        commands.SetEnabled<HasSkinTag>(npc, true);
        // The baker set up the pool components for PureEntity. This copy is shown by a scene
        // object, so its type has to differ.
        commands.Set(npc, new WorldEntitySharedType(EntityWorldType.HybridEntity));
    }

    /// <summary>
    /// HybridLegacySkinTag starts enabled, so the hybrid skin is the active one unless the caller
    /// switches it off, as the mixed rigs do. AnimatorRef starts disabled.
    /// </summary>
    public static void AddHybridSkinComponents(EntityCommandBuffer commands, Entity template, bool physicsEnabled)
    {
        commands.Add<HybridLegacySkinTag>(template);
        AddSceneObjectComponents(commands, template, physicsEnabled);
        commands.AddDisabled<AnimatorRef>(template);
    }

    public static void AddHybridShapeComponents(EntityCommandBuffer commands, Entity template, bool physicsEnabled)
    {
        commands.AddDisabled<HybridShapeTag>(template);
        AddSceneObjectComponents(commands, template, physicsEnabled);
    }

    /// <summary>
    /// Decides which side moves the other. Copying to the scene object is present but starts off in
    /// both cases. With physics, copying from the scene object is added too and is on from the
    /// start, so the entity follows the object.
    /// </summary>
    static void AddSceneObjectComponents(EntityCommandBuffer commands, Entity template, bool physicsEnabled)
    {
        commands.AddDisabled<CopyTransformToSceneObject>(template);
        HybridEntityUtils.AddAuthoringComponents(commands, template);
        if (!physicsEnabled)
            return;
        commands.Add<CopyTransformFromSceneObject>(template);
        commands.Add<HybridPhysicsObjectTag>(template);
    }

    /// <summary>
    /// GPUSkinTag starts enabled, while the tags for a skin update, blending and a transition start
    /// off. A caller that wants the skin inactive must switch GPUSkinTag off afterwards.
    /// </summary>
    public static void AddGPUSkinComponents(EntityCommandBuffer commands, Entity template)
    {
        commands.Add<GPUSkinTag>(template);
        commands.Add<SkinUpdateComponent>(template);
        commands.AddDisabled<UpdateSkinTag>(template);
        commands.AddDisabled<BlendAnimatorTag>(template);
        commands.Add<SkinAnimatorData>(template);
        commands.Add<BlendAnimatorData>(template);
        commands.Add<AnimationTransitionData>(template);
        commands.AddDisabled<HasAnimTransitionTag>(template);
        ShaderUtils.AddShaderComponents(commands, template, includeTransition: true);
    }

    /// <summary>The mesh is disabled until a skin is loaded.</summary>
    public static void AddRenderComponents(EntityCommandBuffer commands, Entity template)
    {
        commands.AddDisabled<MeshInstance>(template);
        commands.Add<PoseBefore>(template);
    }

    /// <summary>
    /// The tags are present from the start so that systems can switch them in place.
    /// SwitchTalkingKeySystem, for one, enables UpdateCustomAnimationTag without adding it.
    /// </summary>
    public static void AddAnimatorCustomStateComponents(EntityCommandBuffer commands, Entity template)
    {
        commands.AddDisabled<CustomAnimatorStateTag>(template);
        commands.AddDisabled<HasCustomAnimationTag>(template);
        commands.AddDisabled<UpdateCustomAnimationTag>(template);
        commands.AddDisabled<WaitForCustomAnimationTag>(template);
        commands.AddDisabled<ExitCustomAnimationTag>(template);
    }

    static void AddNavigationComponents(EntityCommandBuffer commands, Entity template, MiscConversionSettings settings)
    {
        // Bake calls this only if avoidance isn't Disabled. CrowdAvoidanceNavMesh matches none of
        // the branches below and gets just this tag here; CrowdAvoidanceBakingSystem adds its
        // query components.
        commands.AddDisabled<EnabledNavigationTag>(template);
        if (settings.ObstacleAvoidanceType == ObstacleAvoidanceType.ExternalAgents)
        {
            commands.Add<CustomLocomotionTag>(template);
            commands.Add<PersistNavigationTag>(template);
            commands.Add<PersistNavigationComponent>(template);
            commands.Add<AgentInitTag>(template);
        }
        else if (settings.ObstacleAvoidanceType == ObstacleAvoidanceType.LocalAvoidance)
        {
            // Undoes the enabled state from the baker, so no path target is marked for update at
            // spawn.
            commands.SetEnabled<UpdateNavTargetTag>(template, false);
            commands.Add<LocalAvoidanceAgentTag>(template);
            commands.Add<DynamicBuffer<PathPointAvoidanceElement>>(template);
            commands.AddDisabled<PathLocalAvoidanceEnabledTag>(template);
        }
        else if (settings.ObstacleAvoidanceType == ObstacleAvoidanceType.SimpleNavMesh)
        {
            commands.Add<NavAgentTag>(template);
            PathAgentAuthoring.AddComponents(commands, template);
            // Persistent agents keep UpdateNavTargetTag enabled as the baker left it; the others
            // start with it off.
            if (settings.PedestrianNavigationType == NpcNavigationType.Persist)
            {
                commands.Add<PersistNavigationTag>(template);
                commands.Add<PersistNavigationComponent>(template);
            }
            else
                commands.SetEnabled<UpdateNavTargetTag>(template, false);
        }
    }

    /// <summary>
    /// Bake calls this only with health support, a ragdoll in the settings and physics not ruled
    /// out. The activation event starts off, so a spawned pedestrian isn't a ragdoll yet.
    /// </summary>
    static void AddRagdollComponents(EntityCommandBuffer commands, Entity template, MiscConversionSettings settings)
    {
        commands.Add<RagdollComponent>(template);
        commands.AddDisabled<RagdollActivateEventTag>(template);
        // The tags for a passing ragdoll exist only with this setting, so code that switches them
        // must allow for templates without them.
        if (settings.AllowTemporalRagdoll)
        {
            commands.AddDisabled<TemporaryRagdollTag>(template);
            commands.AddDisabled<CustomSkinTag>(template);
            commands.AddDisabled<ProcessHitReactionTag>(template);
        }
        if (settings.RagdollType == RagdollType.Custom)
            commands.Add<CustomRagdollTag>(template);
    }
}
