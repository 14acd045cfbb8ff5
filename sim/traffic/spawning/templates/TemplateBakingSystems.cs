/*
 * Completes car templates during baking, in two systems that run one after the other. The first
 * reads the scene's configs once for each update, then adds the matching components directly
 * through the entity manager. The second hands the templates to TrafficEntityBakingUtils, which
 * converts them to their entity type. Each system finds its templates by a tag of its own, and
 * TrafficCarEntityAuthoring puts both tags on.
 */
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>Adds to car templates the components that depend on the scene's configs.</summary>
[RunsIn<BakingSystemGroup>]
public sealed class TrafficCarEntityEditorBakingSystem : BakingSystem
{
    Query templates = null!;

    protected override void OnCreate()
    {
        RunsOnlyWith(templates = Entities.Query().All<TrafficEntityEditorBakingTag>().WithTemplates());
        RunsOnlyWith<TrafficDestinationConfigReference>();
    }

    protected override void OnUpdate()
    {
        // HasSingleton is asked first, so a scene without an ignition config gets no ignition and
        // the config isn't read. Parking support must be on as well.
        var hasIgnition = Entities.HasSingleton<CarIgnitionConfigReference>()
            && Entities.Singleton<CarIgnitionConfigReference>().Config.HasIgnition
            && Entities.Singleton<TrafficGeneralSettingsReference>().Config.ParkingSupport;
        var hasBehavior = Entities.HasSingleton<TrafficBehaviorConfigReference>()
            && Entities.Singleton<TrafficBehaviorConfigReference>().Config.IsEnabled;
        var seeksOtherPaths = Entities.Singleton<TrafficObstacleConfigReference>().Config.SelectOtherPathDuringJam;
        // Only the advanced type needs TrafficObstacleTag. For the simple one, TemplateConversion
        // adds TrafficSceneStuckInfoComponent instead.
        var drivesRound = Entities.Singleton<TrafficCollisionConfigReference>().Config
            is { AvoidStuckedCollision: true, AvoidanceType: AvoidanceType.Advanced };
        var hasTriggers = Entities.HasSingleton<TriggerNodeConfigReference>()
            && Entities.Singleton<TriggerNodeConfigReference>().Config.IsActivated;
        // The array is a snapshot: adding components changes how the templates are stored, which
        // must not happen under a running query.
        foreach (var template in templates.ToArray())
        {
            if (hasTriggers)
                Entities.AddDisabled<TriggerNodeTag>(template);
            if (drivesRound)
                Entities.AddDisabled<TrafficObstacleTag>(template);
            // A trailer gets just the trigger and obstacle tags; what follows is for vehicles that
            // aren't trailers.
            if (Entities.Has<TrailerEntityTag>(template))
                continue;
            if (hasIgnition)
                AddIgnition(template);
            if (hasBehavior)
            {
                Entities.Add<TrafficBehaviorInitTag>(template);
                Entities.Add<TrafficBehaviorComponent>(template);
            }
            if (seeksOtherPaths)
                Entities.Add<TrafficAtLightData>(template);
        }
    }

    void AddIgnition(Entity template)
    {
        Entities.Add<CarIgnitionData>(template);
        Entities.Add<CarIgnitionRequestData>(template);
        Entities.AddDisabled<CarEngineProcessTag>(template);
        Entities.AddDisabled<CarCustomEnginePitchTag>(template);
    }
}

/// <summary>Converts the templates while their scene is baked, unless the settings want that at the start of the game.</summary>
[RunsIn<BakingSystemGroup>]
[RunsAfter<TrafficCarEntityEditorBakingSystem>]
public sealed class TrafficEntityBakingSystem : BakingSystem
{
    Query templates = null!;

    protected override void OnCreate()
    {
        RunsOnlyWith(templates = Entities.Query().All<TrafficEntityBakingTag>().WithTemplates());
        RunsOnlyWith<TrafficGeneralSettingsReference>();
    }

    protected override void OnUpdate()
    {
        // With another EntityBakingType the templates leave this system unconverted.
        if (Entities.Singleton<TrafficGeneralSettingsReference>().Config.EntityBakingType == EntityBakingType.EditorSubscene)
            TrafficEntityBakingUtils.BakeAll(Entities, templates);
    }
}
