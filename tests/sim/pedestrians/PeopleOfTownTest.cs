using System.Numerics;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Culling;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Npc;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Roads.Runtime;
using Streethaul.Sim.Traffic;
using Xunit;
using EntityType = Streethaul.Sim.Pedestrians.EntityType;

namespace Streethaul.Tests.Sim;

/// <summary>Four blocks with pavements and traffic lights, and no cars.</summary>
public class PeopleOfTownTest
{
    const int People = 120, Block = 110;

    static readonly SharedLightStateContainer lights = new()
    {
        stateArray =
        [
            new() { States = [new(LightState.Green, 15), new(LightState.Yellow, 3), new(LightState.Red, 22)] },
            new() { States = [new(LightState.Red, 20), new(LightState.Green, 15), new(LightState.Yellow, 3), new(LightState.Red, 2)] },
        ],
    };

    readonly PedestrianSettingsConfig settings = new() { pedestrianSkinType = NpcSkinType.NoSkin, talkingPedestrianSpawnChance = 0 };
    readonly Host host = new() { Random = new Random(3) };
    SimulationBootstrap bootstrap = null!;
    RuntimeRoadManagerCustom roads = null!;

    static EntityManager Entities => DefaultWorldUtils.EntityManager;

    [Fact]
    public void People_fill_the_pavements_and_keep_walking()
    {
        Start();
        var people = Entities.Query().All<PedestrianMovementSettings>();
        Assert.InRange(people.Count, People * 0.9f, People);
        var walked = people.ToArray().ToDictionary(static person => person, static _ => 0f);
        var crossedAt = new List<LightState>();
        for (int second = 1; second <= 300; second++)
        {
            var places = walked.Keys.ToDictionary(static person => person, PlaceOf);
            for (int frame = 0; frame < 50; frame++)
            {
                var waiting = Waiting(people);
                host.Step(0.02f);
                crossedAt.AddRange(waiting.Where(static person => StateOf(person) == ActionState.CrossingTheRoad).Select(LightOf));
            }
            foreach (var (person, place) in places) walked[person] += Vector3.Distance(PlaceOf(person), place);
            if (second % 60 != 0) continue;
            Assert.All(walked.Values, static metres => Assert.InRange(metres, 20, 95));
            foreach (var person in places.Keys) walked[person] = 0;
        }
        Assert.NotEmpty(crossedAt);
        Assert.All(crossedAt, light => Assert.Equal(LightState.Green, light));
        Assert.Equal([], host.LogLines.Errors);
    }

    [Fact]
    public void Groups_stand_and_talk_all_over_the_town_until_they_walk_on()
    {
        settings.talkingPedestrianSpawnChance = 0.3f;
        settings.minMaxTalkTime = new(10, 20);
        Start();
        Entity[] talkers = [.. Entities.Query().All<TalkComponent>().ToArray()];
        Assert.Equal(4, talkers.Select(PlaceOf).GroupBy(static place => (place.X > 0, place.Z > 0)).Count());
        foreach (var talker in talkers)
        {
            var others = talkers.Where(other => other != talker).Select(other => PlaceOf(other) - PlaceOf(talker)).Where(static way => way.Length() < 2).ToArray();
            Assert.InRange(others.Min(static way => way.Length()), 0.3f, 2);
            var forward = Entities.Read<LocalTransform>(talker).Forward;
            Assert.Contains(others, way => Vector3.Dot(Vector3.Normalize(way), forward) > 0.5f);
        }

        var places = talkers.ToDictionary(static talker => talker, PlaceOf);
        for (int frame = 0; frame < 60 * 50; frame++) host.Step(0.02f);
        Assert.All(talkers, talker => Assert.True(Vector3.Distance(PlaceOf(talker), places[talker]) > 2));
        Assert.Equal([], host.LogLines.Errors);
    }

    static List<Entity> Waiting(Query people) =>
        [.. people.ToArray().Where(static person => StateOf(person) == ActionState.WaitForGreenLight)];

    static ActionState StateOf(Entity person) => Entities.Read<StateComponent>(person).ActionState;

    static LightState LightOf(Entity person) => Entities.Read<LightHandlerComponent>(Entities.Read<DestinationComponent>(person).PreviousLightEntity).State;

    static Vector3 PlaceOf(Entity person) => Entities.Read<LocalTransform>(person).Position;

    void Start()
    {
        host.Load("Town", Author);
        roads.OnInitialized += () => roads.AddSegmentsSync(RawRoadBuild.Run(new RawRoadSettings { ObjectPoolSize = 0, LightStateContainer = lights }, Streets()));
        for (int frame = 0; frame < 500 && bootstrap.Progress < 1; frame++) host.Step(0.02f);
    }

    static List<RoadSceneUtils.RawPathData> Streets()
    {
        var streets = new List<RoadSceneUtils.RawPathData>();
        for (int at = -Block; at <= Block; at += Block)
        {
            streets.Add(new([new(-Block, 0, at), new(Block, 0, at)]));
            streets.Add(new([new(at, 0, -Block), new(at, 0, Block)]));
        }
        return streets;
    }

    void Author(Scene scene)
    {
        scene.Create("player").Add<CopyTransformFromSceneObjectAuthoring>().Object.Add<CullPointRuntimeAuthoring>().Object.Add<RuntimeEntityAuthoring>();
        roads = scene.Create("roads").Add<RuntimeRoadManagerCustom>();
        var authored = scene.Create("EntitySubScene");
        var features = authored.Add<CitySettingsSimulationInitializer>(s => s.Settings = new GeneralSettingDataSimulation
        { WorldSimulationType = WorldSimulationType.HybridScene, HasTraffic = false, BenchSystemSupport = false });
        var traffic = authored.Add<TrafficSettings>(t =>
        {
            t.citySettingsInitializer = features;
            t.trafficCarSpawnerConfig = new TrafficCarSpawnerConfig();
            t.trafficCarSettingsConfig = new TrafficCarSettingsConfig();
        });
        authored.Add<CullConfigAuthoring>(c => c.cullConfig = new CullConfig { visibleDistance = 160, maxDistance = 300, ignoreY = true });
        authored.Add<CitySpawnConfigAuthoring>();
        authored.Add<RoadStatConfigAuthoring>();
        authored.Add<TrafficRoadConfigAuthoring>();
        authored.Add<PathGraphEntityAuthoring>();
        authored.Add<TrafficNpcObstacleConfigAuthoring>();
        var holder = AddPeople(authored, features);
        using (var baking = new SceneBaking(typeof(InitializerBase).Assembly))
        {
            baking.Bake(authored);
            Entities.CopyFrom(baking.Finish());
        }

        var start = scene.Create("start");
        var trafficInitializer = start.Add<TrafficInitializer>();
        var people = start.Add<PedestrianGlobalInitializer>();
        start.Add<ManualSceneContext>(context => context.Installers.Add(start.Add<TrafficSimulationInstaller>(installer =>
        {
            installer.coreInstaller = start.Add<CityCoreInstaller>(core => core.citySettingsInitializer = features);
            installer.trafficSettings = traffic;
            installer.trafficInitializer = trafficInitializer;
            installer.pedestrianGlobalInitializer = people;
            installer.pedestrianSpawnerConfigHolder = holder;
        })));
        bootstrap = start.Add<SimulationBootstrap>(b => b.autoBootstrap = true);
        bootstrap.Initializers.AddRange(
            [features, start.Add<CoreSimulationSystemsInitializer>(), start.Add<CitySimulationInitializer>(), people, trafficInitializer]);
    }

    PedestrianSpawnerConfigHolder AddPeople(SceneObject authored, CitySettingsInitializerBase features)
    {
        var person = new Template("person", static o => o.Add<PedestrianAuthoring>());
        var holder = authored.Add<PedestrianSpawnerConfigHolder>(h =>
        {
            h.pedestrianSettingsConfig = settings;
            h.pedestrianSpawnerConfig = new PedestrianSpawnerConfig { minPedestrianCount = People };
            h.pedestrianTemplateEntityData = new PedestrianTemplateEntityData
            { pedestrianEntityTemplateData = new() { [nameof(EntityType.NoPhysics)] = new() { List = [person] } } };
        });
        authored.Add<PedestrianEntityTemplateAuthoring>(t =>
        {
            t.pedestrianSettingsConfig = settings;
            t.citySettingsInitializerBase = features;
            t.pedestrianTemplateEntityData = holder.pedestrianTemplateEntityData;
        });
        authored.Add<PedestrianSettingsConfigAuthoring>(c =>
        {
            c.pedestrianSpawnerConfigHolder = holder;
            c.citySettingsInitializer = features;
        });
        authored.Add<PedestrianSpawnerConfigAuthoring>(c => c.Construct(holder));
        authored.Add<PedestrianTalkSpawnerConfigAuthoring>(c => c.Construct(holder));
        authored.Add<PedestrianDestinationConfigAuthoring>(c => c.pedestrianSpawnerConfigHolder = holder);
        authored.Add<PedestrianRagdollConfigAuthoring>(c => c.pedestrianSpawnerConfig = holder);
        authored.Add<PedestrianStateAuthoring>();
        authored.Add<PedestrianCrowdAvoidanceAuthoring>();
        authored.Add<PedestrianAntistuckConfigAuthoring>();
        authored.Add<PedestrianTriggerConfigAuthoring>();
        authored.Add<PedestrianScaryTriggerConfigAuthoring>();
        authored.Add<NpcCommonConfigAuthoring>(c => c.npcCommonSettingsConfig = new NpcCommonSettingsConfig());
        return holder;
    }
}
