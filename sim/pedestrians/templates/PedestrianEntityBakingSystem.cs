/*
 * Finishes templates after the bakers have run. PedestrianEntityBakingSystem and
 * PedestrianEntityRuntimeConversionSystem both lead to PedestrianEntityBakingUtils.BakeAll, and
 * EntityBakingType decides which of them does the work: EditorSubscene while the scene is baked,
 * Runtime when the city starts. The other two systems run only at baking, whatever that setting
 * is, and add components for events and for crowd avoidance. They find their templates by the
 * marks that the bakers leave.
 */
using Streethaul.Sim.CrowdAnim;
using Streethaul.Sim.Hybrid;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Completes the pedestrian templates when their scene is baked, if the settings ask for that.</summary>
public sealed class PedestrianEntityBakingSystem : BakingSystem
{
    Query templates = null!;

    protected override void OnCreate()
    {
        templates = Entities.Query().Present<BakingTag, CircleColliderComponent>().WithTemplates();
        RunsOnlyWith(templates);
    }

    protected override void OnUpdate()
    {
        if (Entities.Singleton<PedestrianGeneralSettingsReference>().Config.EntityBakingType == EntityBakingType.EditorSubscene)
            PedestrianEntityBakingUtils.BakeAll(Entities, templates);
    }
}

/// <summary>Completes the pedestrian templates when the city starts, if the settings ask for that.</summary>
[CreatedOnRequest]
[RunsIn<InitializationSystemGroup>(OrderFirst = true)]
public sealed class PedestrianEntityRuntimeConversionSystem : SimpleSystemBase
{
    Query templates = null!;

    protected override void OnCreate()
    {
        // BakingTag is marked BakingOnly, so this query goes by StateComponent, which the baker
        // gives to its templates too.
        templates = Entities.Query().Present<StateComponent, CircleColliderComponent>().WithTemplates();
        RunsOnlyWith(templates);
        // Nothing happens until other code enables the system.
        Enabled = false;
    }

    protected override void OnUpdate()
    {
        // Switched off before the setting is checked, so each enabling gives one pass at most. A
        // second BakeAll would, with RuntimeCustomNpc on, instantiate another custom template.
        Enabled = false;
        if (Entities.Singleton<PedestrianGeneralSettingsReference>().Config.EntityBakingType == EntityBakingType.Runtime)
            PedestrianEntityBakingUtils.BakeAll(Entities, templates);
    }
}

/// <summary>Adds the event components that the settings ask for.</summary>
public sealed class PedestrianEntityEditorBakingSystem : BakingSystem
{
    Query templates = null!;

    protected override void OnCreate()
    {
        templates = Entities.Query().Present<PedestrianEntityEditorBakingTag>().WithTemplates();
        RunsOnlyWith(templates);
    }

    protected override void OnUpdate()
    {
        var raisesArrivalEvents = Entities.Singleton<DestinationConfigReference>().Config.InvokePostReachEvent;
        var raisesSpawnEvents = Entities.Singleton<PedestrianGeneralSettingsReference>().Config.InvokeSpawnEvent;
        // These settings are optional, unlike the two read above: without the singleton the
        // feature counts as off.
        var raisesClipEvents = Entities.HasSingleton<GPUAnimationSettingsReference>()
            && Entities.Singleton<GPUAnimationSettingsReference>().Config.AnimationEvents;
        var hasTriggers = Entities.HasSingleton<TriggerNodeConfigReference>()
            && Entities.Singleton<TriggerNodeConfigReference>().Config.IsActivated;
        // The matches are collected first, because adding components changes which chunk a
        // template is in.
        foreach (var template in templates.ToArray())
        {
            if (hasTriggers)
                AddDisabled<TriggerNodeTag>(template);
            if (raisesClipEvents)
                Entities.Add(
                    template,
                    ComponentType.Of<AnimationEventStateComponent>(),
                    ComponentType.Of<DynamicBuffer<AnimationEventBufferElement>>());
            if (raisesArrivalEvents)
                AddDisabled<PostReachEventTag>(template);
            if (raisesSpawnEvents)
                AddDisabled<SpawnEventTag>(template);
        }
    }

    void AddDisabled<T>(Entity template)
    {
        Entities.Add<T>(template);
        Entities.SetEnabled<T>(template, false);
    }
}

/// <summary>Adds the components for crowd avoidance to pedestrians and cars, if the city has it.</summary>
public sealed class CrowdAvoidanceBakingSystem : BakingSystem
{
    Query agents = null!;

    protected override void OnCreate()
    {
        agents = Entities.Query().Present<CrowdAgentBaking>().WithTemplates();
        RunsOnlyWith(agents);
        // OnUpdate reads NpcRadius from this singleton, so the system must not run without it.
        RunsOnlyWith<PedestrianCrowdAvoidanceReference>();
    }

    protected override void OnUpdate()
    {
        var settings = Entities.Singleton<MiscConversionSettingsReference>().Config;
        if (!settings.CrowdAvoidance)
            return;
        var personRadius = Entities.Singleton<PedestrianCrowdAvoidanceReference>().Config.NpcRadius;
        foreach (var agent in agents.ToArray())
        {
            var baked = Entities.Read<CrowdAgentBaking>(agent);
            var isCar = baked.Type == AgentType.Car;
            // A car counts as a circle as wide as its X extent: Extents of (1, 2.5) give a radius
            // of 1.
            Entities.Add(agent, new CrowdAgent { Radius = isCar ? baked.Extents.X : personRadius });
            // Cars get only the CrowdAgent, so the steering components below are for pedestrians.
            if (isCar)
                continue;
            Entities.Add<AvoidanceSteeringData>(agent);
            Entities.Add<CrowdIntent>(agent);
            if (settings.ObstacleAvoidanceType != ObstacleAvoidanceType.CrowdAvoidanceNavMesh)
                continue;
            Entities.Add(agent, new NavQueryIndexComponent { Value = -1 });
            Entities.Add<NavQueryAllocateIndexTag>(agent);
        }
    }
}
