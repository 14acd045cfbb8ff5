using Streethaul.Sim;
using Streethaul.Sim.Culling;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using EntityType = Streethaul.Sim.Traffic.EntityType;

namespace Streethaul.Content;

/// <summary>
/// Cars and people for a town that has been finished, as lively as
/// <see cref="DriveCity"/>. A scene with a player of its own derives from it.
/// </summary>
class TownCity
{
    /// <summary>
    /// Up to 15 % of its top speed, a car without wheels turns the more slowly, the
    /// slower it drives. Else it would turn on the spot when it starts.
    /// </summary>
    static readonly Engine.Curve turningBySpeed = Engine.Curve.Line(0, 0, 0.15f, 1);

    /// <summary>The whole of a small town lives at once, and all of it is drawn.</summary>
    static readonly DriveReach everywhere = new(Visible: 350, Most: 500, Cars: 30, CarsAtOnce: 4);

    const int LeastPeople = 120;

    /// <summary>More than twice the usual, since more than half of the draws fall on doors and benches, where no group may stand.</summary>
    const float ChanceOfTalkers = 0.09f;

    /// <summary>
    /// Metres per second squared. Trams come to a red light at walking pace, and with less they would roll over the line.
    /// </summary>
    const float TramBrakes = 20;

    public DriveReach Reach { get; init; } = everywhere;

    /// <summary>What the people are and how they get round cars; null for those of the drive.</summary>
    public PedestrianSettingsConfig? People { get; init; }

    /// <summary>How many people there are at first, for each of their nodes.</summary>
    public float PeopleForEachNode { get; init; } = 0.4f;

    /// <summary>With any but the drive's own, entities do it all, and light posts can be knocked over.</summary>
    public EntityType Type { get; init; } = EntityType.HybridEntityScenePhysics;

    /// <summary>What decides who lives and who is drawn.</summary>
    public CullMethod Culling { get; init; }

    /// <param name="centre">What goes round in the town: the eye, or a player.</param>
    public static SimulationBootstrap Add(
        Town town,
        SceneObject centre,
        DriveReach? reach = null,
        PedestrianSettingsConfig? settings = null,
        float forEachNode = 0.4f,
        EntityType type = EntityType.HybridEntityScenePhysics)
    {
        var city = new TownCity
        {
            Reach = reach ?? everywhere,
            People = settings,
            PeopleForEachNode = forEachNode,
            Type = type,
        };
        return city.Start(town, centre);
    }

    public SimulationBootstrap Start(Town town, SceneObject centre)
    {
        var scene = town.Root.Scene;
        var roads = town.ComeToLife();
        WarnIfFar(roads, centre.Transform.Position);
        var services = CityServices.Add(scene, centre, out var worlds, Culling);
        var lights = services.Add<TrafficLightHybridService>(l =>
        {
            l.isActive = true;
            l.registerLightStates = true;
        });

        var parts = AuthorCity(town, services);
        lights.citySettingsInitializer = parts.Settings;
        Author(parts);
        TownBarriers.Author(parts.Authored);
        if (Type.IsScene())
            DriveCity.Bake(parts.Authored, roads.Object);
        else
        {
            var loose = LooseProps.TakeFrom(town);
            DriveCity.Bake(parts.Authored, roads.Object, loose);
            loose.DestroyNow();
        }

        var start = AddStart(parts, worlds);
        TownNavigation.AddTo(start.Object);
        PeopleOfDrive.AddTo(start.Object, parts.People, PeopleForEachNode);
        SoundOfDrive.AddTo(start.Object, parts.Sounds);
        town.Barriers.Connect(services, parts.Authored, start.Object);
        if (!Type.IsScene())
            AddLooseProps(start, services);
        Finish(parts, start);
        return start;
    }

    /// <summary>A town that nobody is near stays empty.</summary>
    void WarnIfFar(RoadParent roads, Vector3 centre)
    {
        var distance = roads.Object.GetInChildren<TrafficNode>().Min(node => Vector3.Distance(node.Transform.Position, centre));
        if (distance > Reach.Most)
            Log.Warning($"The town is {distance:0} m away from the eye or player, and cars and people live only within {Reach.Most:0} m");
    }

    CityParts AuthorCity(Town town, SceneObject services)
    {
        var authored = town.Root.Scene.Create("EntitySubScene");
        var settings = AddSettings(authored);
        var traffic = DriveCity.AddTraffic(authored, settings, Reach);
        traffic.trafficCarSettingsConfig!.EntityType = Type;
        traffic.trafficCarSettingsConfig.RotationSpeedCurve = turningBySpeed;
        authored.Get<CullConfigAuthoring>()!.cullConfig!.cullMethod = Culling;
        var models = CarModels();
        var cars = Cars(settings.GetSettings<GeneralSettingDataSimulation>()!.TrailerSupport);
        LineVehicles.AddTo(models, cars);
        foreach (var (vehicle, line) in town.Transit.Lines)
            line.vehicleModel = models.GetCarModelIndexByID(vehicle);
        var hulls = DriveCity.AddCars(authored, traffic, models, cars);
        TrafficConfigs.Add(authored, settings, traffic);
        if (Type.IsCustomPhysics())
            WheeledNavigation.Add(authored, services);
        if (!Type.IsScene())
            authored.Get<TrafficRailConfigAuthoring>()!.Config = new() { BrakePower = TramBrakes };
        town.TrafficRules?.Invoke(authored);
        authored.Get<TrafficParkingConfigAuthoring>()!.Config =
            new() { ParkingIdleType = ParkingIdleType.TempIdleAndStart, IdleDuration = new(15, 60) };
        TrafficConfigs.AddEngines(authored);
        authored.Add<PedestrianBenchConfigAuthoring>(c => c.Config = PeopleValues.Benches);
        authored.Add<PedestrianCrosswalkConfigAuthoring>(c => c.Config = PeopleValues.Crossings);
        authored.Add<TrafficPublicSpawnerSettingsAuthoring>();
        var people = PeopleOfDrive.Author(authored, settings, People);
        authored.Get<PedestrianTalkSpawnerConfigAuthoring>()!.Config = new() { OnlyOnWalkways = true };
        people.pedestrianSettingsConfig!.talkingPedestrianSpawnChance = ChanceOfTalkers;
        TownNavigation.Author(authored, people, traffic);
        people.pedestrianSpawnerConfig!.minPedestrianCount = LeastPeople;
        return new CityParts(
            town,
            authored,
            services,
            settings,
            traffic,
            authored.Get<VehicleDataHolder>()!,
            hulls,
            people,
            SoundOfDrive.Author(authored));
    }

    protected virtual VehicleDataCollection CarModels() => Type.IsScene() ? CityCars.Models() : EntityCars.Models();

    protected virtual TrafficCarPoolPreset Cars(bool hasTrailers) =>
        Type.IsScene() ? CityCars.Preset() : EntityCars.Preset(Type, hasTrailers);

    /// <summary>Which features the city has.</summary>
    protected virtual CitySettingsInitializerBase AddSettings(SceneObject authored) =>
        authored.Add<CitySettingsSimulationInitializer>(s => SetFeatures(s.Settings));

    /// <summary>All that a town has.</summary>
    protected void SetFeatures(GeneralSettingDataSimulation features)
    {
        features.TrainSupport = true;
        features.TrailerSupport = !Type.IsScene(); // without it, the pieces of long buses would block the first lane of the town for ever
        features.WorldSimulationType = Type.IsScene() ? WorldSimulationType.HybridScene : WorldSimulationType.Kelvo;
    }

    /// <summary>The last chance to add something that is baked.</summary>
    protected virtual void Author(CityParts parts) { }

    protected virtual SimulationBootstrap AddStart(CityParts parts, EntityWorldService worlds) =>
        DriveCity.AddStart<SimulationBootstrap>(parts.Town.Root.Scene, worlds, parts.Settings, parts.Traffic, parts.Hulls);

    protected virtual void AddLooseProps(SimulationBootstrap start, SceneObject services) => LooseProps.AddTo(start.Object, services);

    /// <summary>Everything is there, and nothing has woken.</summary>
    protected virtual void Finish(CityParts parts, SimulationBootstrap start) { }
}
