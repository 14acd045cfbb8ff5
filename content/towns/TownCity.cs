using Streethaul.Sim;
using Streethaul.Sim.Culling;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using EntityType = Streethaul.Sim.Traffic.EntityType;

namespace Streethaul.Content;

/// <summary>
/// Adds traffic and pedestrians to a finished town, with the settings of a drive where it has no others. Some scenes derive
/// from it, for example to add a player of their own.
/// </summary>
class TownCity
{
    /// <summary>
    /// How fast a car without wheel physics turns, by its speed as a share of its top speed. Below 15 % it turns more slowly. Otherwise it
    /// would turn on the spot when it starts.
    /// </summary>
    static readonly Engine.Curve turningBySpeed = Engine.Curve.Line(0, 0, 0.15f, 1);

    static readonly CityReach everywhere = CityReach.WholeTown(cars: 30);

    /// <summary>Largest number of people if only the surroundings of the player are simulated. A whole town has no such limit.</summary>
    const int MostPeopleNear = 120;

    /// <summary>
    /// Chance that a spawned pedestrian is part of a talking group. It is more than twice the usual one, because more than half of the
    /// attempts pick doors and benches, where no group may stand.
    /// </summary>
    const float ChanceOfTalkers = 0.09f;

    /// <summary>
    /// Braking in m/s². With less, trams would roll over the stop line at a red light, because they approach it at walking pace.
    /// </summary>
    const float TramBrakes = 20;

    public CityReach Reach { get; init; } = everywhere;

    /// <summary>Settings of the pedestrians, such as their kind and how they avoid cars. If null, those of a drive are used.</summary>
    public PedestrianSettingsConfig? People { get; init; }

    /// <summary>Number of pedestrians at the start for each pedestrian node.</summary>
    public float PeopleForEachNode { get; init; } = 0.35f;

    /// <summary>
    /// How cars are simulated. The default is the type that a drive uses: scene objects move the cars. With the other types,
    /// entities move them, and light posts can be knocked over.
    /// </summary>
    public EntityType Type { get; init; } = EntityType.HybridEntityScenePhysics;

    /// <summary>How the city decides which cars and pedestrians exist and which are drawn.</summary>
    public CullMethod Culling { get; init; }

    /// <param name="centre">The camera or the player. Cars and pedestrians exist only near it.</param>
    public static SimulationBootstrap Add(
        Town town,
        SceneObject centre,
        CityReach? reach = null,
        PedestrianSettingsConfig? settings = null,
        float forEachNode = 0.35f,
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
        var roads = town.HandOverRoads();
        WarnIfFar(roads, centre.Transform.Position);
        CityServices.AddCentre(centre, Culling);
        var services = CityServices.Add(scene);
        var parts = AuthorCity(town, services.Object);
        Author(parts);
        TownBarriers.Author(parts.Authored);
        if (Type.IsScene())
            CityAssembly.Bake(parts.Authored, roads.Object);
        else
        {
            var loose = LooseProps.TakeFrom(town);
            CityAssembly.Bake(parts.Authored, roads.Object, loose);
            loose.DestroyNow();
        }

        var start = AddStart(parts, services);
        TownNavigation.AddTo(start.Object);
        CityPeople.AddTo(start.Object, parts.People, NumberOfPeopleFor);
        CitySoundServices.AddTo(start.Object, parts.Sounds);
        town.Barriers.Connect(services.Object, parts.Authored, start.Object);
        if (!Type.IsScene())
            AddLooseProps(start, services.Object);
        Finish(parts, start);
        StartCover.Add(scene, start);
        return start;
    }

    protected virtual int NumberOfPeopleFor(int nodes) => (int)(PeopleForEachNode * nodes);

    /// <summary>Warns if the town is so far from the camera or player that it stays empty. Nothing else would tell why.</summary>
    void WarnIfFar(RoadParent roads, Vector3 centre)
    {
        var distance = roads.Object.GetInChildren<TrafficNode>().Min(node => Vector3.Distance(node.Transform.Position, centre));
        if (distance > Reach.Farthest)
            Log.Warning($"The town stays empty: it is {distance:0} m away, and cars and people exist only within {Reach.Farthest:0} m");
    }

    CityParts AuthorCity(Town town, SceneObject services)
    {
        var authored = town.Root.Scene.Create("EntitySubScene");
        var settings = AddSettings(authored);
        var features = settings.GetSettings<GeneralSettingDataSimulation>()!;
        // Cars with wheel physics steer into parking places by themselves. On rails, they would be pushed there sideways, into their
        // neighbours.
        features.RailMovementSupport &= !Type.IsCustomPhysics() || town.Transit.Lines.Any(line => line.Vehicle != LineVehicles.Bus);
        var traffic = CityAssembly.AddTraffic(authored, settings, Reach);
        traffic.trafficCarSettingsConfig!.EntityType = Type;
        traffic.trafficCarSettingsConfig.RotationSpeedCurve = turningBySpeed;
        authored.Get<CullConfigAuthoring>()!.cullConfig!.cullMethod = Culling;
        var models = CarModels();
        var cars = Cars(features.TrailerSupport);
        LineVehicles.AddTo(models, cars);
        foreach (var (vehicle, line) in town.Transit.Lines)
            line.vehicleModel = models.GetCarModelIndexByID(vehicle);
        var hulls = CityAssembly.AddCars(authored, traffic, models, cars);
        TrafficConfigs.Add(authored, settings, traffic);
        if (Type.IsCustomPhysics())
            WheeledNavigation.Add(authored, services);
        authored.Get<TrafficRailConfigAuthoring>()!.Config = new() { BrakePower = TramBrakes };
        town.TrafficRules?.Invoke(authored);
        authored.Get<TrafficParkingConfigAuthoring>()!.Config =
            TrafficValues.Parking with { ParkingIdleType = ParkingIdleType.TempIdleAndStart, IdleDuration = new(15, 60) };
        TrafficConfigs.AddEngines(authored);
        authored.Add<PedestrianBenchConfigAuthoring>(c => c.Config = PeopleValues.Benches);
        authored.Add<PedestrianCrosswalkConfigAuthoring>(c => c.Config = PeopleValues.Crosswalks);
        // One vehicle spawns in each frame, so that all buses and trains are there before the town is shown.
        authored.Add<TrafficPublicSpawnerSettingsAuthoring>(c => c.Config = new() { SpawnFrequency = 0 });
        var people = CityPeople.Author(authored, settings, Reach, People);
        people.pedestrianSettingsConfig!.talkingPedestrianSpawnChance = ChanceOfTalkers;
        TownNavigation.Author(authored, people, traffic);
        if (Reach.PeopleForEachNode > 0)
            people.pedestrianSpawnerConfig!.minPedestrianCount = MostPeopleNear;
        return new CityParts(
            town,
            authored,
            services,
            settings,
            traffic,
            authored.Get<VehicleDataHolder>()!,
            hulls,
            people,
            CitySoundServices.Author(authored));
    }

    protected virtual VehicleDataCollection CarModels() => Type.IsScene() ? CityCars.Models() : EntityCars.Models();

    protected virtual TrafficCarPoolPreset Cars(bool hasTrailers) =>
        Type.IsScene() ? CityCars.Preset() : EntityCars.Preset(Type, hasTrailers);

    /// <summary>Adds the settings that say which features the city has.</summary>
    protected virtual CitySettingsInitializerBase AddSettings(SceneObject authored) =>
        authored.Add<CitySettingsSimulationInitializer>(s => SetFeatures(s.Settings));

    /// <summary>Switches on all features that a town uses.</summary>
    protected void SetFeatures(GeneralSettingDataSimulation features)
    {
        features.TrainSupport = true;

        // Other drivers see a long bus as several parts, which the systems for trailers put on the bus's lane. Without these systems, the
        // parts would stay on the town's first lane and block it for ever.
        features.TrailerSupport = !Type.IsScene();
        features.WorldSimulationType = Type.IsScene() ? WorldSimulationType.HybridScene : WorldSimulationType.Kelvo;
    }

    /// <summary>Called before the city is baked. A scene adds its own authoring components here.</summary>
    protected virtual void Author(CityParts parts) { }

    protected virtual SimulationBootstrap AddStart(CityParts parts, CityServices services) =>
        CityAssembly.AddStart<SimulationBootstrap>(services, parts.Settings, parts.Traffic, parts.Hulls);

    protected virtual void AddLooseProps(SimulationBootstrap start, SceneObject services) => LooseProps.AddTo(start.Object, services);

    /// <summary>Called when all parts of the city exist, and none has run yet.</summary>
    protected virtual void Finish(CityParts parts, SimulationBootstrap start) { }
}
