using Streethaul.Sim;
using Streethaul.Sim.CrowdAnim;
using Streethaul.Sim.Culling;
using Streethaul.Sim.Npc;
using Streethaul.Sim.Pedestrians;

namespace Streethaul.Content;

/// <summary>Adds the pedestrians of a city.</summary>
static class CityPeople
{
    /// <summary>Adds the settings that are baked.</summary>
    public static PedestrianSpawnerConfigHolder Author(
        SceneObject authored,
        CitySettingsInitializerBase features,
        CityReach reach,
        PedestrianSettingsConfig? settings = null)
    {
        settings ??= PeopleValues.People;
        var host = authored.Scene.Host;
        var templates = new PedestrianTemplateEntityData
        {
            pedestrianEntityTemplateData =
                new() { [nameof(EntityType.NoPhysics)] = new() { List = [Person(reach, CityReach.Of(host))] } }
        };
        var people = authored.Add<PedestrianSpawnerConfigHolder>(h =>
        {
            h.pedestrianSettingsConfig = settings;
            h.pedestrianSpawnerConfig = PeopleValues.Spawner(GraphicsSettings.Of(host).Quality, reach);
            h.pedestrianTemplateEntityData = templates;
        });
        authored.Add<PedestrianEntityTemplateAuthoring>(t =>
        {
            t.pedestrianSettingsConfig = settings;
            t.citySettingsInitializerBase = features;
            t.pedestrianTemplateEntityData = templates;
        });
        AddConfigs(authored, people, features);
        AddAnimations(authored, people);
        return people;
    }

    /// <summary>Adds the systems that spawn pedestrians when the city starts.</summary>
    /// <param name="numberFor">Returns the number of pedestrians at the start for a number of pedestrian nodes.</param>
    public static void AddTo(SceneObject start, PedestrianSpawnerConfigHolder people, Func<int, int> numberFor)
    {
        var installer = start.Get<TrafficSimulationInstaller>()!;
        installer.pedestrianSpawnerConfigHolder = people;
        installer.pedestrianCrowdSkinFactory = people.Object.Get<PedestrianCrowdSkinFactory>();
        installer.pedestrianSettingsConfigAuthoring = people.Object.Get<PedestrianSettingsConfigAuthoring>();
        installer.pedestrianGlobalInitializer = start.Add<PedestrianGlobalInitializer>();
        AddObjects(start, installer, people.pedestrianSettingsConfig!);
        installer.pedestrianRagdollFactory = start.Add<PedestrianRagdollFactory>();
        installer.pedestrianRagdollSpawner = start.Add<PedestrianRagdollSpawner>(s => s.syncAnimation = true);
        start.Get<CityBootstrapBase>()!.Initializers.Add(installer.pedestrianGlobalInitializer);
        var world = DefaultWorldHolder.Of(start.Scene.Host);
        var visible = CityReach.Of(start.Scene.Host).Visible;
        world.Entities.Add(world.Entities.Create(), new CrowdViewDistance(visible * PeopleValues.ShareOfSight));
        var spawner = world.GetOrCreate<PedestrianEntitySpawnerSystem>();
        spawner.OnInitialized += () =>
        {
            // Later, pedestrians spawn only where the player doesn't see it, so the streets have to be full from the start.
            spawner.Spawn(isInitialSpawn: true, numberFor(spawner.NodeCount) - spawner.PedestrianCount);
            if (people.pedestrianSpawnerConfig!.maxPedestrianPerNode == 0)
                KeepStreetsFull(spawner, people);
        };
    }

    /// <summary>
    /// Gives a town's pedestrian nodes the same distances as people, so that a node counts as visible only where people are drawn. New
    /// people appear at nodes that aren't visible. So even in a small town the player doesn't see them appear.
    /// </summary>
    public static void CullNodesLikePeople(EntityManager baked)
    {
        var people = baked.Query().Present<PedestrianMovementSettings, CullSharedConfig>().WithTemplates().ToArray();
        if (people.Length == 0)
            return;
        var distances = baked.Read<CullSharedConfig>(people[0]);
        foreach (var node in baked.Query().Present<NodeSettingsComponent, CullStateComponent>().ToArray())
            baked.Add(node, distances);
    }

    /// <summary>Adds factories for people who have scene objects, besides being drawn as a crowd.</summary>
    static void AddObjects(SceneObject start, TrafficSimulationInstaller installer, PedestrianSettingsConfig settings)
    {
        if (settings.HybridSkin)
            installer.pedestrianSkinFactory = start.Add<PedestrianSkinFactory>(f => f.pedestrianSkinFactoryData = PersonObjects.Skins);
        if (settings.pedestrianRigType == NpcRigType.HybridShapeGPU)
            installer.hybridShapeFactory = start.Add<HybridShapeFactory>(f => f.template = body);
    }

    /// <summary>
    /// Rays hit a pedestrian at this shape. Without a <see cref="Body"/>, it would stay where he appeared, and buses would push against it.
    /// </summary>
    static readonly Template body = new("Body", static o =>
    {
        o.Layer = Layers.Crowd;
        o.Add<CapsuleCollider>(static c => c.Center = Vector3.UnitY);
        o.Add<Body>(static b => b.IsKinematic = true);
    });

    /// <summary>Replaces everybody who leaves, so that the town never has fewer people than at its start.</summary>
    static void KeepStreetsFull(PedestrianEntitySpawnerSystem spawner, PedestrianSpawnerConfigHolder people)
    {
        var least = people.pedestrianSpawnerConfig!.minPedestrianCount;
        if (spawner.PedestrianCount > least)
            people.Object.Get<PedestrianSpawnerConfigAuthoring>()!.ChangeDensity(spawner.PedestrianCount, destroyOnReduce: false);
    }

    /// <summary>
    /// Returns the template of a pedestrian. Pedestrians exist as far away as cars. In a place whose roads are loaded only near the player,
    /// they would have nowhere to go farther away. On slow machines they are drawn only up to a shorter distance.
    /// </summary>
    static Template Person(CityReach reach, CityReach ofMachine) => new("Person", o =>
    {
        o.Add<PedestrianAuthoring>();
        o.Add<CullStateEntityAuthoring>(c =>
        {
            c.addCullComponents = false;
            c.overrideCullConfig = true;
            c.ignoreY = true;
            c.maxDistance = reach.Farthest;
            c.visibleDistance = MathF.Min(reach.Visible, ofMachine.Visible * PeopleValues.ShareOfSight);
        });
    });

    static void AddConfigs(SceneObject authored, PedestrianSpawnerConfigHolder people, CitySettingsInitializerBase features)
    {
        authored.Add<PedestrianCrowdSkinFactory>(f =>
        {
            f.animationCollectionContainer = PeopleAnimations.Clips;
            f.characterAnimationContainer = PeopleAnimations.Skins;
        });
        authored.Add<PedestrianSettingsConfigAuthoring>(c =>
        {
            c.pedestrianSpawnerConfigHolder = people;
            c.citySettingsInitializer = features;
        });
        authored.Add<PedestrianSpawnerConfigAuthoring>(c => c.Construct(people));
        authored.Add<PedestrianTalkSpawnerConfigAuthoring>(c =>
        {
            c.Construct(people);
            c.Config = new() { OnlyOnWalkways = true };
        });
        authored.Add<PedestrianDestinationConfigAuthoring>(c => c.pedestrianSpawnerConfigHolder = people);
        authored.Add<PedestrianRagdollConfigAuthoring>(c =>
        {
            c.pedestrianSpawnerConfig = people;
            c.Config = PeopleValues.Falls;
        });
        authored.Add<PedestrianStateAuthoring>();
        authored.Add<PedestrianCrowdAvoidanceAuthoring>(c => c.Config = CrowdValues.Avoidance);
        authored.Add<PedestrianAntistuckConfigAuthoring>();
        authored.Add<PedestrianTriggerConfigAuthoring>(c => c.Config = PeopleValues.Triggers);
        authored.Add<PedestrianScaryTriggerConfigAuthoring>(c => c.Config = PeopleValues.Fear);
        authored.Add<NpcCommonConfigAuthoring>(c => c.npcCommonSettingsConfig = new NpcCommonSettingsConfig());
    }

    static void AddAnimations(SceneObject authored, PedestrianSpawnerConfigHolder people)
    {
        authored.Add<GPUAnimationSettingsAuthoring>();
        authored.Add<PedestrianAnimationStateAuthoring>(a =>
        {
            a.pedestrianSpawnerConfigHolder = people;
            a.animationCollectionContainer = PeopleAnimations.Clips;
            a.pedestrianAnimatorDataPreset = PeopleAnimations.Preset();
        });
        authored.Add<CrowdGPUAnimatorAuthoring>(a => a.animatorContainer = PeopleAnimations.Sequences());
    }
}
