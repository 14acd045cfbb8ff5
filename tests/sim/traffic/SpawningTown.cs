using System.Numerics;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Culling;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Tests.Sim;

/// <summary>
/// A ring of eight junctions with shortcuts across it. The player stands in its middle, and the two kinds of cars don't move.
/// </summary>
sealed class SpawningTown : IDisposable
{
    const int Junctions = 8;
    const float Radius = 120;

    /// <summary>Metres from the player within which the town is simulated.</summary>
    public const float Farthest = 200;

    /// <summary>Metres from the player within which cars are visible.</summary>
    public const float Visible = 30;
    public const float BusHeight = 0.4f; // metres above the road

    readonly Host host = new() { Random = new Random(7), IsRepeatable = true };
    readonly EntityWorld world = DefaultWorldHolder.Create();
    readonly Query cars, vehicles;
    TrafficSpawnerSettingsAuthoring density = null!;

    public SpawningTown(int wantedCars)
    {
        host.EntityWorld = world;
        foreach (var driving in (SystemGroup[])
            [
                world.GetOrCreate<EarlyJobGroup>(),
                world.GetOrCreate<FixedStepGroup>(),
                world.GetOrCreate<SimulationGroup>(),
                world.GetOrCreate<LateSimulationGroup>()
            ])
            driving.Enabled = false;
        world.CreateAndAddSystemUnmanaged<PoolClientEntitySystem>(); // this world has no culling
        cars = Entities.Query().All<TrafficTag>().Off<PooledEventTag>();
        vehicles = Entities.Query().All<CarTag>();
        AddConfigs(wantedCars);
        AddRoads();
        AddTemplates(wantedCars);
        ParkTruck();
        var player = Entities.Create(ComponentType.Of<CullPointTag>());
        Entities.Add(player, LocalTransform.At(Vector3.Zero, Quaternion.Identity));
        Spawner.Initialize(
            new GeneralSettingDataSimulation { SimulationType = Streethaul.Sim.PhysicsSimulationType.None },
            new TrafficSettings
            {
                trafficCarSettingsConfig = new TrafficCarSettingsConfig { EntityType = EntityType.PureEntityNoPhysics },
            });
        world.GetOrCreate<InitializationSystemGroup>().Add(world.GetOrCreate<TrafficEntityRuntimeConversionSystem>());
        world.Find<TrafficEntityRuntimeConversionSystem>()!.Enabled = true;
        Step(0.1f);
        Spawner.Initialize();
    }

    public EntityManager Entities => world.Entities;
    public TrafficSpawnerSystem Spawner => world.Find<TrafficSpawnerSystem>()!;
    public Entity[] Cars => cars.ToArray();

    /// <summary>Sets the number of cars. If there are more, they are removed at once.</summary>
    /// <param name="mostForEachNode">The most cars for each free node; 0 for no limit.</param>
    public void ChangeDensity(int count, float mostForEachNode = 0)
    {
        density.TrafficSpawnerConfig.maxCarsPerNode = mostForEachNode;
        density.ChangeDensity(count, destroyOnReduce: true);
    }

    /// <summary>
    /// Puts all streets in view. Two nodes stay out of view: the end of a siding, where no car may spawn, and the beginning of a lane that
    /// leads into view.
    /// </summary>
    public void ShowWhole()
    {
        ShowNodes(static _ => true);
        AddNode(0);
        Entities.Buffer<PathConnectionElement>(AddNode(0)).Add(Entities.Buffer<PathConnectionElement>(NodeAt(0))[0]);
        Cull(new() { VisibleDistanceSQ = 190 * 190, MaxDistanceSQ = 200 * 200 });
    }

    /// <summary>Lets a camera in the middle of the town see everything in the north of it, and nothing behind itself.</summary>
    public void ShowNorth()
    {
        ShowNodes(static place => IsNorth(place));
        var world = Matrix4x4.CreateLookAtLeftHanded(Vector3.Zero, Vector3.UnitZ, Vector3.UnitY);
        var north = world * Matrix4x4.CreatePerspectiveFieldOfViewLeftHanded(3.1f, 1, 0.1f, 1000);
        Add(new CameraData { ViewProjectionMatrix = north });
        var culling = this.world.GetOrCreate<CalcCameraCullingSystem>();
        culling.Enabled = false;
        Entities.Write<CullSystemSingleton>(Entities.Query().All<CullSystemSingleton>().Single()).CullSystemHandle = culling;
        Cull(new() { VisibleDistanceSQ = 190 * 190, MaxDistanceSQ = 200 * 200, BehindMaxDistanceSQ = 200 * 200 });
    }

    /// <summary>Lets the player see the ends of the northern streets, but not their middles.</summary>
    public void ShowNorthernEnds() => ShowNodes(IsNorth);

    /// <summary>
    /// Adds a one-way street that leads on into one of the town's lanes, and returns its path. Its last node is occupied. So is the first
    /// one if it lies outside the simulated area, because nobody looks for cars there.
    /// </summary>
    public int AddStreet(Vector3 from, Vector3 to)
    {
        var graph = Entities.Singleton<PathGraphSystem.Singleton>();
        var path = graph.GetEmptyPaths(1)[0];
        var lane = Lane(from, to);
        graph.EnsureCapacity(path + 1);
        graph.AddPath(lane.Path with { PathIndex = path });
        graph.AddRouteNodes(path, lane.RouteNodes);
        var start = AddStreetEnd(from, isFree: from.Length() < Farthest);
        var end = AddStreetEnd(to, isFree: false);
        Entities.Buffer<PathConnectionElement>(start).Add(new PathConnectionElement
        { GlobalPathIndex = path, ConnectedHash = -1, ConnectedSubHash = -1, ConnectedNodeEntity = end });
        var paths = Entities.Singleton<TrafficNodeResolverSystem.RuntimePathDataRef>();
        paths.AddPath(path, start, end);
        const int next = 0;
        graph.AddConnectedPath(path, next);
        graph.AddConnectedByPath(next, path);
        Entities.Buffer<PathConnectionElement>(end).Add(new PathConnectionElement
        { GlobalPathIndex = next, ConnectedHash = -1, ConnectedSubHash = -1, ConnectedNodeEntity = paths.TryToGetConnectedNode(next) });
        return path;
    }

    Entity AddStreetEnd(Vector3 place, bool isFree)
    {
        var node = AddNode(place);
        var isOutside = place.Length() >= Farthest;
        Entities.Add<CulledEventTag>(node);
        Entities.SetEnabled<CulledEventTag>(node, isOutside);
        Entities.SetEnabled<InPermittedRangeTag>(node, !isOutside);
        Entities.Write<TrafficNodeAvailableComponent>(node).IsAvailable = isFree;
        Entities.SetEnabled<TrafficNodeAvailableTag>(node, isFree);
        return node;
    }

    /// <summary>Lets the player look to the north from the middle of the town.</summary>
    public void LookNorth() =>
        host.ActiveScene!.Create("Eye").Add<Camera>(eye => eye.Transform.Position = new(0, 20, 0));

    /// <summary>Whether the car is in the player's picture.</summary>
    public bool IsInPicture(Entity car) =>
        VisibleWorld.Of(host).MainCamera!.Sees(new Bounds(Entities.Read<LocalTransform>(car).Position, new Vector3(2)));

    public static bool IsNorth(Vector3 place) => place.Z > -1;

    void ShowNodes(Func<Vector3, bool> isSeen)
    {
        foreach (var node in Entities.Query().All<InPermittedRangeTag>().ToArray())
            if (isSeen(Entities.Read<LocalTransform>(node).Position))
                Entities.SetEnabled<InPermittedRangeTag>(node, false);
    }

    Entity NodeAt(int junction) => Entities.Query().All<TrafficNodeComponent>().ToArray()
        .First(node => Entities.Read<LocalTransform>(node).Position == Place(junction));

    void Cull(CullSystemConfig config) =>
        Entities.Write<CullSystemConfigReference>(Entities.Query().All<CullSystemConfigReference>().Single()).Config = config;

    public void Clear() => world.Find<TrafficCleanerSystem>()!.Clear();

    public void Step(float seconds)
    {
        for (float t = 0; t < seconds; t += 0.05f)
            world.Update(0.05f);
    }

    /// <summary>The number of pairs of vehicles that overlap, the player's truck included.</summary>
    public int Overlaps()
    {
        var places = vehicles.ToArray().Select(car => new ObstacleLayout(
            Entities.Read<LocalTransform>(car).Position,
            Entities.Read<LocalTransform>(car).Rotation,
            Entities.Read<BoundsComponent>(car).Extents,
            calcLimits: true)).ToArray();
        return places.Select((a, i) => places.Skip(i + 1).Count(b => ObstacleLayoutHelper.Intersects(a, b, fullCalc: true))).Sum();
    }

    void AddConfigs(int wantedCars)
    {
        Add(new TrafficSpawnerConfigBlobReference
        {
            Reference = new() { PreferableCount = wantedCars, MinSpawnDelay = 0.1f, MaxSpawnDelay = 0.3f }
        });
        Add(new TrafficDestinationConfigReference { Config = new() });
        Add(new TrafficCommonSettingsConfigBlobReference
        {
            Reference = TestTrafficValues.UsualCommon with { EntityType = EntityType.PureEntityNoPhysics, HasRaycast = false }
        });
        Add(new TrafficSettingsConfigBlobReference { Reference = TestTrafficValues.UsualDriving });
        Add(new TrafficGeneralSettingsReference
        {
            Config = TestTrafficValues.UsualGeneral with { EntityBakingType = EntityBakingType.Runtime }
        });
        Add(new TrafficRailConfigReference { Config = new() });
        Add(new TrafficCollisionConfigReference { Config = new() });
        Add(new GeneralCoreSettingsDataReference { Config = new() });
        Add(new CommonGeneralSettingsReference { Config = new() });
        Add(new Streethaul.Sim.Pedestrians.PedestrianGeneralSettingsReference { Config = new() });
        Add(new CitySpawnConfigReference { Config = new() });
        Add(new CullSystemSingleton { CullSystemHandle = world.GetOrCreate<CalcCullingSystem>() });
        Add(new CullSystemConfigReference
        {
            Config = new() { VisibleDistanceSQ = Visible * Visible, MaxDistanceSQ = Farthest * Farthest }
        });
    }

    void AddRoads()
    {
        var lanes = new List<(int From, int To)>();
        for (var i = 0; i < Junctions; i++)
            foreach (var step in (int[])[1, Junctions - 1, 2])
                lanes.Add((i, (i + step) % Junctions));
        var roads = new PathBlobDataGraph { Paths = [.. lanes.Select(lane => Lane(Place(lane.From), Place(lane.To)))] };
        Add(new PathGraphReference { Graph = roads });
        Step(0.1f);
        world.Find<TrafficNodeResolverSystem>()!.Enabled = true;
        Step(0.1f);

        var nodes = Enumerable.Range(0, Junctions).Select(AddNode).ToArray();
        var paths = Entities.Singleton<TrafficNodeResolverSystem.RuntimePathDataRef>();
        for (var path = 0; path < lanes.Count; path++)
        {
            var (from, to) = lanes[path];
            Entities.Buffer<PathConnectionElement>(nodes[from]).Add(new PathConnectionElement
            { GlobalPathIndex = path, ConnectedHash = -1, ConnectedSubHash = -1, ConnectedNodeEntity = nodes[to] });
            paths.AddPath(path, nodes[from], nodes[to]);
        }
    }

    public static Vector3 Place(int junction) => Vector3.Transform(new Vector3(0, 0, Radius), Rotations.Yaw(360f / Junctions * junction));

    static PathBlobData Lane(Vector3 from, Vector3 to)
    {
        var right = Vector3.Cross(Vector3.UnitY, Vector3.Normalize(to - from)) * 1.75f;
        RouteNodeData[] ends =
        [
            new() { Position = from + right, ForwardNodeDirection = true, SpeedLimit = 14, TrafficGroup = TrafficGroupType.Default },
            new() { Position = to + right, ForwardNodeDirection = true, SpeedLimit = 14, TrafficGroup = TrafficGroupType.Default },
        ];
        return new PathBlobData
        {
            RouteNodes = ends,
            PathLength = Vector3.Distance(ends[0].Position, ends[1].Position),
            TrafficGroup = TrafficGroupType.Default
        };
    }

    Entity AddNode(int junction) => AddNode(Place(junction));

    Entity AddNode(Vector3 place)
    {
        var node = Entities.Create();
        Entities.Add(node, new TrafficNodeComponent { CrossRoadIndex = -1 });
        Entities.Add(
            node,
            new TrafficNodeSettingsComponent
            {
                ChanceToSpawn = 1,
                Weight = 1,
                AllowedRouteRandomizeSpawning = true,
                IsAvailableForSpawn = true,
                IsAvailableForSpawnTarget = true
            });
        Entities.Add(node, new TrafficNodeCapacityComponent { Capacity = -1 });
        Entities.Add(node, new TrafficNodeAvailableComponent { IsAvailable = true });
        Entities.Add<TrafficNodeAvailableTag>(node);
        Entities.Add<InPermittedRangeTag>(node);
        Entities.Add(node, LocalTransform.At(place, Quaternion.Identity));
        Entities.Add(node, new LocalToWorld { Value = Matrix4x4.CreateTranslation(place) });
        Entities.Add<DynamicBuffer<PathConnectionElement>>(node);
        return node;
    }

    /// <summary>Parks the player's truck across the middle of a street.</summary>
    void ParkTruck()
    {
        var truck = Entities.Create();
        Entities.Add<CarTag>(truck);
        Entities.Add(truck, new BoundsComponent { Size = new Vector3(2.5f, 3, 12) });
        Entities.Add(truck, LocalTransform.At((Place(0) + Place(1)) / 2, Rotations.Look(Place(1) - Place(0))));
    }

    /// <summary>Adds templates as content does: authored cars are baked, and converted when the town starts.</summary>
    void AddTemplates(int wantedCars)
    {
        var models = new VehicleDataCollection();
        models.AddData("Bus", "bus");
        models.AddData("Sedan", "sedan");
        var preset = new TrafficCarPoolPreset
        {
            TemplateDatas = [Car("sedan", length: 4.4f, weight: 3), Car("bus", length: 12, weight: 1, MakeDifferent)]
        };
        SceneObject root = null!;
        host.Load("Town", scene =>
        {
            var settings =
                scene.Create("Settings").Add<TrafficSettings>(s => s.trafficCarSpawnerConfig = new() { preferableCount = wantedCars });
            density = settings.Object.Add<TrafficSpawnerSettingsAuthoring>(s => s.trafficSettings = settings);
            root = scene.Create("EntitySubScene");
            var holder = root.Add<VehicleDataHolder>(holder => holder.SetConfig(models));
            root.Add<TrafficEntityPoolBakerRef>(cars =>
            {
                cars.vehicleDataHolder = holder;
                cars.SetPreset(preset, EntityType.PureEntityNoPhysics);
            });
        });
        density.Initialize(recreateOnStart: false);
        using var baking = new SceneBaking(typeof(TrafficSpawnerSystem).Assembly);
        baking.Bake(root);
        Entities.CopyFrom(baking.Finish());
    }

    /// <summary>Makes buses different: they stand higher, and have wheels of their own.</summary>
    static void MakeDifferent(SceneObject bus)
    {
        bus.Add<VehicleBaseOffsetAuthoring>(body => body.BaseOffset = BusHeight);
        bus.Add<VehicleOverrideTypeAuthoring>(kind => kind.EntityType = EntityType.PureEntityCustomPhysics);
    }

    static CarTemplatePair Car(string id, float length, float weight, Action<SceneObject>? more = null) => new()
    {
        Weight = weight,
        EntityTemplate = new Template(id, car =>
        {
            car.Add<TrafficCarEntityAuthoring>(authoring =>
            {
                authoring.customID = true;
                authoring.id = id;
                authoring.SetCustomBounds(new Bounds(new Vector3(0, 0.75f, 0), new Vector3(2, 1.5f, length)), setCustomType: true);
            });
            more?.Invoke(car);
        }),
    };

    void Add<T>(T config) => Entities.Add(Entities.Create(), config);

    public void Dispose()
    {
        world.Dispose();
        host.Dispose();
    }
}
