/*
 * Builds a street grid with pedestrians and no traffic, bakes it into entities and steps it until
 * the simulation has started. A caller first sets the public fields and properties, because Start
 * loads the scene through Author, which reads them. Author creates the player, the roads and the
 * settings, AddPeople and AddAnimations extend the same authored object, and only then is it baked
 * and the start object built. The streets are added later, by a handler that waits for the road
 * manager's initialisation.
 */
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.CrowdAnim;
using Streethaul.Sim.Culling;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Roads.Runtime;
using Streethaul.Sim.Traffic;

namespace Streethaul.Common;

/// <summary>A town of pedestrians without cars: four blocks or more, with pavements and traffic lights.</summary>
sealed class PeopleTown : IDisposable
{
    public const int People = 120;

    /// <summary>
    /// Metres between neighbouring parallel streets.
    /// </summary>
    const int Block = 110;

    /// <summary>
    /// Both cycles last 40 seconds: 15 + 3 + 22 and 20 + 15 + 3 + 2. The first is green until 15
    /// and yellow until 18, the second green from 20 to 35 and yellow until 38. So they are never
    /// green together, and both are red for 2 seconds at each change. A changed duration needs a
    /// matching change in the other cycle.
    /// </summary>
    static readonly SharedLightStateContainer lights = new()
    {
        stateArray =
        [
            new() { States = [new(LightState.Green, 15), new(LightState.Yellow, 3), new(LightState.Red, 22)] },
            new() { States = [new(LightState.Red, 20), new(LightState.Green, 15), new(LightState.Yellow, 3), new(LightState.Red, 2)] },
        ],
    };

    public readonly Host Host = new() { Random = new Random(3), IsRepeatable = true };
    public readonly PedestrianSettingsConfig Settings = new() { pedestrianSkinType = NpcSkinType.NoSkin, talkingPedestrianSpawnChance = 0 };
    /// <summary>
    /// Author sets this and the road manager, so both are null until Start has loaded the scene.
    /// </summary>
    SimulationBootstrap bootstrap = null!;
    RuntimeRoadManagerCustom roads = null!;

    public static EntityManager Entities => DefaultWorldUtils.EntityManager;

    /// <summary>How many blocks lie side by side, to the east and to the north.</summary>
    public (int East, int North) Blocks = (2, 2);

    /// <summary>
    /// Becomes the spawner's minimum number of pedestrians. A change after Start doesn't reach the
    /// spawner's settings.
    /// </summary>
    public int Count = People;

    /// <summary>Metres around the player within which pedestrians are in view.</summary>
    public float VisibleDistance = 160;

    /// <summary>Metres around the player within which pedestrians exist.</summary>
    public float FarthestDistance = 300;

    /// <summary>How many pedestrians can lie on the ground at once.</summary>
    public int Ragdolls = 1;

    /// <summary>Adds further components to the pedestrians' template.</summary>
    public Action<SceneObject> Person = static _ => { };

    /// <summary>Whether pedestrians have bodies in the physics.</summary>
    public bool HasBodies { get; set; }

    /// <summary>Whether characters that are placed by hand can join the pedestrians.</summary>
    public bool HasCustomNpcs { get; set; }

    /// <summary>Whether a pedestrian gets a tag for one frame when he was spawned, and when he has reached a node.</summary>
    public bool HasEvents { get; set; }

    /// <summary>One number for each kind of pedestrian: how frequent it is, relative to the others.</summary>
    public float[] Kinds = [1];

    /// <summary>The town is simulated around this object.</summary>
    public SceneObject Player { get; private set; } = null!;

    /// <summary>
    /// Decides both whether AddAnimations runs before baking and whether AddSkins runs for the
    /// installer. The skin type must therefore be set before Start and stay the same in between.
    /// </summary>
    bool HasSkins => Settings.PedestrianSkinType != NpcSkinType.NoSkin;

    public void Dispose() => Host.Dispose();

    public void Start()
    {
        // Loading runs Author, which creates the road manager. The handler below can thus be
        // attached only after this line, and it must be attached before the host is stepped.
        Host.Load("Town", Author);
        roads.OnInitialized += () =>
            roads.AddSegmentsSync(RawRoadBuild.Run(new RawRoadSettings { ObjectPoolSize = 0, LightStateContainer = lights }, Streets()));
        // Steps until the bootstrap reports full progress, but for no more than 500 frames, which
        // are 10 simulated seconds.
        for (var frame = 0; frame < 500 && bootstrap.Progress < 1; frame++)
            Host.Step(0.02f);
    }

    List<RoadSceneUtils.RawPathData> Streets()
    {
        // Half the town's size in metres, so that the grid is centred on the origin. With 2 by 2
        // blocks both are 110, and the streets lie at -110, 0 and 110.
        float east = Blocks.East * Block / 2f, north = Blocks.North * Block / 2f;
        var streets = new List<RoadSceneUtils.RawPathData>();
        // A row of n blocks needs n + 1 streets, hence the inclusive bounds. The loop runs up to
        // the larger count, and the two conditions stop the shorter direction earlier: with 3
        // blocks east and 2 north, i = 3 adds only the street at x = 165.
        for (var i = 0; i <= Math.Max(Blocks.East, Blocks.North); i++)
        {
            float x = i * Block - east, z = i * Block - north;
            if (i <= Blocks.North)
                streets.Add(new([new(-east, 0, z), new(east, 0, z)]));
            if (i <= Blocks.East)
                streets.Add(new([new(x, 0, -north), new(x, 0, north)]));
        }
        return streets;
    }

    void Author(Scene scene)
    {
        Player = TestCity.AddPlayer(scene);
        roads = scene.Create("roads").Add<RuntimeRoadManagerCustom>();
        var authored = scene.Create("EntitySubScene");
        var features = authored.Add<CitySettingsSimulationInitializer>(s => s.Settings = new GeneralSettingDataSimulation
        {
            WorldSimulationType = HasBodies ? WorldSimulationType.Kelvo : WorldSimulationType.HybridScene,
            HasTraffic = false,
            BenchSystemSupport = false,
            RuntimeCustomNpc = HasCustomNpcs,
            InvokeSpawnEvent = HasEvents
        });
        // The traffic is switched off above, but the start object still takes traffic settings, so
        // they get plain default configs.
        var traffic = authored.Add<TrafficSettings>(t =>
        {
            t.citySettingsInitializer = features;
            t.trafficCarSpawnerConfig = new TrafficCarSpawnerConfig();
            t.trafficCarSettingsConfig = new TrafficCarSettingsConfig();
        });
        authored.Add<CullConfigAuthoring>(c =>
            c.cullConfig = new CullConfig { visibleDistance = VisibleDistance, maxDistance = FarthestDistance, ignoreY = true });
        authored.Add<CitySpawnConfigAuthoring>();
        authored.Add<RoadStatConfigAuthoring>();
        authored.Add<TrafficRoadConfigAuthoring>();
        authored.Add<PathGraphEntityAuthoring>();
        authored.Add<TrafficNpcObstacleConfigAuthoring>();
        // Adds its components to the authored object, so it has to come before the baking.
        var holder = AddPeople(authored, features);
        // The baked entities are copied into the shared entity manager before the baking is
        // disposed at the end of this block.
        using (var baking = new SceneBaking(typeof(InitializerBase).Assembly, typeof(PeopleTown).Assembly))
        {
            baking.Bake(authored);
            Entities.CopyFrom(baking.Finish());
        }

        bootstrap = TestCity.AddStart(scene, features, traffic, holder, installer =>
        {
            if (HasSkins)
                AddSkins(installer, authored);
        });
    }

    PedestrianSpawnerConfigHolder AddPeople(SceneObject authored, CitySettingsInitializerBase features)
    {
        // Makes one template for each weight in Kinds. The index picks a separate bit as the
        // group, so the kinds 0, 1 and 2 get the groups 1, 2 and 4.
        var people = Kinds.Select((weight, kind) => (Template?)new Template("person", o =>
        {
            o.Add<PedestrianAuthoring>(p =>
            {
                p.spawnWeight = weight;
                p.groupType = (PedestrianGroupType)(1 << kind);
            });
            // Runs before the collider and the body are added, and also for people without bodies.
            Person(o);
            if (!HasBodies)
                return;
            // The centre is at half the height, so the capsule stands on the template's origin and
            // reaches from 0 to 1.8 metres.
            o.Add<CapsuleCollider>(c =>
            {
                c.Height = 1.8f;
                c.Center = new(0, 0.9f, 0);
            });
            o.Add<Body>(b => b.Mass = 75);
        }));
        var holder = TestCity.AddPeople(
            authored,
            features,
            Settings,
            new() { minPedestrianCount = Count, poolSize = 4, ragdollPoolSize = Ragdolls },
            [.. people]);
        // TestCity.AddPeople has just added this component. This is the second half of HasEvents:
        // the spawn event is switched on in Author, the event on reaching a node here.
        authored.Get<PedestrianDestinationConfigAuthoring>()!.Config = new() { InvokePostReachEvent = HasEvents };
        if (HasSkins)
            AddAnimations(authored, holder);
        return holder;
    }

    static void AddAnimations(SceneObject authored, PedestrianSpawnerConfigHolder holder)
    {
        // Stays on the authored object, where AddSkins later finds it for the installer. The
        // settings component that receives it next comes from TestCity.AddPeople, so that call
        // must precede this method.
        var skins = authored.Add<PedestrianCrowdSkinFactory>(f => f.characterAnimationContainer = PeopleAnimations.Skins);
        authored.Get<PedestrianSettingsConfigAuthoring>()!.Construct(skins);
        authored.Add<GPUAnimationSettingsAuthoring>();
        authored.Add<PedestrianAnimationStateAuthoring>(a =>
        {
            a.pedestrianSpawnerConfigHolder = holder;
            a.animationCollectionContainer = PeopleAnimations.Clips;
            a.pedestrianAnimatorDataPreset = PeopleAnimations.Preset();
        });
        authored.Add<CrowdGPUAnimatorAuthoring>(a => a.animatorContainer = PeopleAnimations.Sequences());
    }

    static void AddSkins(TrafficSimulationInstaller installer, SceneObject authored)
    {
        // The factories for skins, shapes and ragdolls go on the installer's own object. Only the
        // crowd skin factory is fetched from the authored one, where AddAnimations put it.
        var start = installer.Object;
        installer.pedestrianCrowdSkinFactory = authored.Get<PedestrianCrowdSkinFactory>();
        installer.pedestrianSkinFactory = start.Add<PedestrianSkinFactory>(f => f.pedestrianSkinFactoryData = PersonObjects.Skins);
        installer.hybridShapeFactory =
            start.Add<HybridShapeFactory>(f => f.template = new Template("shape", static o => o.Add<CapsuleCollider>()));
        installer.pedestrianRagdollFactory = start.Add<PedestrianRagdollFactory>();
        installer.pedestrianRagdollSpawner = start.Add<PedestrianRagdollSpawner>(s => s.syncAnimation = true);
    }
}
