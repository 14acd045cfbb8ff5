/*
 * Starts a series of differently configured cities and collects which on-request systems none of
 * them creates. For each number, AddConfigs fills the world with config entities, Start builds and
 * initializes the scene, and the systems then found in the world are struck off the list. What is
 * left must equal the list of systems known to be made on demand. The number of the city picks the
 * variants through divisions and remainders, so a few cities cover many combinations.
 */
using System.Reflection;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.CrowdAnim;
using Streethaul.Sim.Culling;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Npc;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Sound;
using Streethaul.Sim.Traffic;
using Xunit;
using CarType = Streethaul.Sim.Traffic.EntityType;
using PersonType = Streethaul.Sim.Pedestrians.EntityType;

namespace Streethaul.Tests.Sim;

/// <summary>Finds systems that no city ever creates.</summary>
public class SystemsOfCitiesTest
{
    /// <summary>
    /// Twelve is six times two: n % 6 and n / 6 then pair each of six obstacle avoidance values
    /// with both navigation values 0 and 1. The other remainders used here, up to 5, are covered as
    /// well.
    /// </summary>
    const int Cities = 12;

    /// <summary>Systems that services or steps of the start-up create, for scenes that use them.</summary>
    static readonly string[] madeOnDemand =
    [
        "AreaTriggerPlaybackSystem", "AreaTriggerSystem", "CustomAreaTriggerCreatorSystem", "HybridEntityAdapterSyncSystem",
        "HydrantPropDamageSystem", "HydrantPropResetSystem", "PathHashMapSystem", "PedestrianCustomPathEventInvokerSystem",
        "PedestrianCustomPathEventSystem", "PedestrianCustomPathStructuralSystem", "PedestrianEntityRuntimeConversionSystem",
        "PedestrianPathfindingAchieveSystem", "PedestrianPathfindingSystem", "PedestrianSpawnQueueSystem", "PoolCustomHybridEntitySystem",
        "SequenceNextNodeSystem", "SequenceNodeReachProccesingSystem", "SequenceReachDestinationSystem", "ServerRagdollSystem",
        "TrafficCustomPathEventInvokerSystem", "TrafficCustomPathEventSystem", "TrafficCustomPathStructuralSystem",
        "TrafficEntityRuntimeConversionSystem", "TrafficNodeInitializer",
        "TrafficPathfindingAchieveSystem", "TrafficPathfindingSystem", "TrafficRoadStreamingSystem", "TrafficRoadUnloadSystem",
        "TrafficSpawnerCallbackSystem", "TriggerImpactSystem", "TriggerNodeSystem",
    ];

    /// <summary>
    /// Find is generic and the system types are known only at run time, so it is closed over each
    /// type by reflection. Lookup by name requires that the method has no overloads.
    /// </summary>
    static readonly MethodInfo find = typeof(EntityWorld).GetMethod(nameof(EntityWorld.Find))!;

    [Fact]
    public void Every_system_is_created_for_some_city()
    {
        // Candidates are concrete systems that carry the on-request attribute, directly or by
        // inheritance. Baking systems are left out. It has to be a list, as entries are removed
        // from it city by city.
        var missing = typeof(InitializerBase).Assembly.GetTypes().Where(static type =>
            !type.IsAbstract && type.IsSubclassOf(typeof(EntitySystem))
            && !type.IsSubclassOf(typeof(BakingSystem)) && type.IsDefined(typeof(CreatedOnRequestAttribute), inherit: true)).ToList();
        for (var n = 0; n < Cities; n++)
        {
            // A new host for each city, disposed at the end of the round. The default world is
            // fetched again in each round for the same reason.
            using var host = new Host();
            // The configs must be there before Load, because the initializers run inside its
            // callback.
            AddConfigs(DefaultWorldUtils.EntityManager, n);
            host.Load("City", scene => Start(scene.Create("city"), n));
            var world = DefaultWorldUtils.DefaultWorld;
            world.GetOrCreate<CullInitializerSystem>().Launch();
            // Find gives null for a system that the world does not have. One city that creates a
            // system is enough to strike it off.
            missing.RemoveAll(type => find.MakeGenericMethod(type).Invoke(world, null) is not null);
        }
        // Fails in both directions: for a system that no city creates and that is not listed, and
        // for a listed one that a city does create. The names are sorted ordinally, so the list
        // must be kept in that order. Joined text makes the difference easy to read.
        Assert.Equal(
            string.Join('\n', madeOnDemand),
            string.Join('\n', missing.Select(static type => type.Name).Order(StringComparer.Ordinal)));
    }

    /// <summary>Switches all features on. Settings that exclude each other alternate with the number of the city.</summary>
    static void Start(SceneObject o, int n)
    {
        // Even numbers get the first world type, odd ones the second. Static physics culling is on
        // for 0, 4 and 8, hence only together with the first type.
        var settings = new GeneralSettingDataSimulation
        {
            WorldSimulationType = n % 2 == 0 ? WorldSimulationType.Kelvo : WorldSimulationType.HybridScene,
            CullStaticPhysics = n % 4 == 0,
            TrailerSupport = true,
            InvokeSpawnEvent = true,
            RuntimeCustomNpc = true,
        };
        var features = o.Add<CitySettingsSimulationInitializer>(s => s.Settings = settings);
        var binding = o.Add<EntityBindingConfigAuthoring>(c => c.Config = new() { IsAvailable = true });
        // The parts are wired by hand here, through fields and Construct, and this has to be
        // finished before Initialize is called further down.
        var core = o.Add<CoreSimulationSystemsInitializer>(c =>
        {
            c.entityBindingConfigAuthoring = binding;
            c.roadStreamingConfig = o.Add<RoadStreamingConfigAuthoring>(r => r.streamingIsEnabled = true);
            c.Construct(o.Add<EntityBindingService>(b => b.bindingConfig = binding));
        });
        var shared = o.Add<CitySimulationInitializer>(c => c.Construct(settings));
        // Dummies stand in for the sound service and player, so no real sound output is needed.
        var sounds = o.Add<SoundLevelInitializer>(s =>
            s.Construct(new DummySoundService(), new DummySoundPlayer(), new SoundLevelConfig(), builtInSoundService: null));
        var traffic = o.Add<TrafficSettings>(t =>
        {
            t.citySettingsInitializer = features;
            t.trafficCarSpawnerConfig = new();
            // Two neighbouring numbers share a car type: 0 and 1 give 0, 2 and 3 give 1, up to 8
            // and 9 with 4; then it starts over. As neighbours differ in parity, each type meets
            // both world types.
            t.trafficCarSettingsConfig = new() { EntityType = (CarType)(n / 2 % 5), HasNavObstacle = true };
        });
        var cars = o.Add<TrafficInitializer>(t =>
            t.Construct(settings, traffic, o.Add<TrafficCarPoolGlobal>(), o.Add<NavMeshObstacleFactory>(f => f.autoPopulate = false)));
        var people = o.Add<PedestrianGlobalInitializer>(p => p.Construct(
            settings,
            o.Add<PedestrianSpawnerConfigHolder>(h => h.pedestrianSettingsConfig = People(n)),
            o.Add<PedestrianSkinFactory>(),
            o.Add<PedestrianCrowdSkinFactory>(f => f.characterAnimationContainer = new()),
            o.Add<PedestrianRagdollSpawner>(),
            o.Add<HybridShapeFactory>(f => f.template = new Template("shape", static _ => { })),
            traffic));
        var status = new SceneNetworkStatus();
        // The settings come first and the sounds last. Each part receives the shared network
        // status before its own Initialize.
        foreach (var part in (ReadOnlySpan<InitializerBase>)[features, core, shared, people, cars, sounds])
        {
            part.NetworkStatus = status;
            part.Initialize();
        }
        // Only city 0 goes on as a network client, so that systems of the client start-up are
        // created once as well.
        if (n > 0)
            return;
        // Changes the status object that the parts already hold, so it must precede the InitClient
        // calls.
        status.SetState(isServer: false, isClient: true, singleplayer: false);
        foreach (var part in (ReadOnlySpan<InitializerBase>)[shared, people, cars])
            part.InitClient();
    }

    /// <summary>
    /// City 7, for example, gets rig type 2, skins shown only in view (7 / 5 is 1), calculated
    /// collisions, avoidance 1 and navigation 1. Cities 0 to 4 and 5 to 9 run through the same five
    /// rig types, once with each skin type.
    /// </summary>
    static PedestrianSettingsConfig People(int n) => new()
    {
        pedestrianRigType = (NpcRigType)(n % 5),
        pedestrianSkinType = n / 5 % 2 == 0 ? NpcSkinType.RigShowAlways : NpcSkinType.RigShowOnlyInView,
        pedestrianEntityType = PersonType.Physics,
        pedestrianCollisionType = n % 4 == 0 ? CollisionType.Physics : CollisionType.Calculate,
        obstacleAvoidanceType = (ObstacleAvoidanceType)(n % 6),
        pedestrianNavigationType = (NpcNavigationType)(n / 6),
    };

    static void AddConfigs(EntityManager entities, int n)
    {
        // The culling method goes through the values 0 to 4 and repeats from city 5 on.
        Add(new CullSystemConfigReference { Config = new() { CullMethod = (CullMethod)(n % 5) } });
        Add(new AntistuckConfigReference { Config = new() });
        Add(new NpcCommonConfigReference { Config = new() { HashEnabled = true } });
        Add(new DestinationConfigReference { Config = new() { InvokePostReachEvent = true } });
        Add(new GPUAnimationSettingsReference { Config = new() { RuntimeAttachments = true, AnimationEvents = true } });
        Add(new TrafficRoadConfigReference { Config = new() });
        Add(new TrafficParkingConfigReference { Config = new() });
        // Changes every two cities: 0 and 1 give value 0, 2 and 3 give value 1, 4 and 5 give 0
        // again.
        Add(new TrafficCollisionConfigReference { Config = new() { AvoidanceType = (AvoidanceType)(n / 2 % 2) } });
        Add(new TrafficObstacleConfigReference { Config = new() { SelectOtherPathDuringJam = true } });
        // Custom behaviour is on in cities 0, 3, 6 and 9, so it occurs with both world types.
        Add(new TrafficBehaviorConfigReference { Config = new() { CustomBehavior = n % 3 == 0, SumWeight = 1 } });
        Add(new SoundLevelConfigReference { Config = new() { TrafficHasSounds = true, RandomHornsSound = true } });
        Add(new CarSoundCommonConfigReference { Config = new() { SoundCullingType = (SoundCullingType)(n % 2) } });
        entities.Create(ComponentType.Of<SpawnCapacityTag>());
        // The shared culling components appear with and without the camera tag, for the plain and
        // the camera variant, which gives four entities.
        entities.Create(ComponentType.Of<CullSharedConfig>());
        entities.Create(ComponentType.Of<CullSharedConfig>(), ComponentType.Of<PreInitInCameraTag>());
        entities.Create(ComponentType.Of<CullCameraSharedConfig>());
        entities.Create(ComponentType.Of<CullCameraSharedConfig>(), ComponentType.Of<PreInitInCameraTag>());
        // One entity carries all these components at once, with no values set.
        entities.Create(
            ComponentType.Of<EntityTemplate>(),
            ComponentType.Of<TrafficDestinationSharedConfig>(),
            ComponentType.Of<TrafficCustomBehaviorComponent>(),
            ComponentType.Of<TrailerSubEntity>(),
            ComponentType.Of<LongVehicleTag>(),
            ComponentType.Of<TrainParentWagonModelData>());

        // Puts each config on an entity of its own.
        void Add<T>(T config) => entities.Add(entities.Create(), config);
    }
}
