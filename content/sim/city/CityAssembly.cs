using Streethaul.Sim;
using Streethaul.Sim.Culling;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Content;

/// <summary>The steps by which every simulated city is put together: those of drives, towns and samples.</summary>
static class CityAssembly
{
    public static TrafficSettings AddTraffic(SceneObject authored, CitySettingsInitializerBase settings, CityReach reach)
    {
        authored.Add<CullConfigAuthoring>(c => c.cullConfig = new CullConfig
        { ignoreY = true, visibleDistance = reach.Visible, maxDistance = reach.Farthest, threshold = 45 });
        return authored.Add<TrafficSettings>(t =>
        {
            t.citySettingsInitializer = settings;
            t.trafficCarSpawnerConfig = TrafficValues.Spawner(reach);
            t.trafficCarSettingsConfig = TrafficValues.Cars;
        });
    }

    public static TrafficCarPoolGlobal AddCars(
        SceneObject authored,
        TrafficSettings traffic,
        VehicleDataCollection collection,
        TrafficCarPoolPreset preset)
    {
        var models = authored.Add<VehicleDataHolder>(m => m.SetConfig(collection));
        var cars = authored.Add<TrafficEntityPoolBakerRef>(p =>
        {
            p.vehicleDataHolder = models;
            p.SetPreset(preset, preset.TrafficEntityType);
        });
        return authored.Add<TrafficCarPoolGlobal>(p =>
        {
            p.trafficSettings = traffic;
            p.vehicleDataHolder = models;
            p.trafficEntityPoolBakerRef = cars;
            p.hullsByWeight = 1.5f;
        });
    }

    public static void Bake(params ReadOnlySpan<SceneObject> authored)
    {
        using var baking = new SceneBaking(WorldAssemblies.Of(authored[0].Scene.Host).All);
        foreach (var part in authored)
            baking.Bake(part);
        var baked = baking.Finish();
        if (!baked.Singleton<GeneralCoreSettingsDataReference>().Config.KelvoSimulation)
            LeaveDrawingToScene(baked);
        CityPeople.CullNodesLikePeople(baked);
        OwnCullDistances.AddTo(baked);
        SectionedScene.Load(DefaultWorldHolder.Of(authored[0].Scene.Host).Entities, baked);
    }

    /// <summary>
    /// Stops entities from drawing what the scene draws anyway, such as light posts: at night their light would be twice as bright. Houses
    /// and furniture that were divided into chunks stay, because the scene hides those.
    /// </summary>
    static void LeaveDrawingToScene(EntityManager baked)
    {
        var roads = baked.HasSingleton<RoadSceneData>() ? baked.Singleton<RoadSceneData>().Hash128 : default;
        foreach (var shown in baked.Query().Present<MeshInstance>().ToArray())
            if (!baked.TryRead(shown, out SceneSection section) || section.Scene == roads)
                baked.Remove<MeshInstance>(shown);
    }

    public static T AddStart<T>(CityServices services, CitySettingsInitializerBase settings, TrafficSettings traffic,
        TrafficCarPoolGlobal hulls, Action<T>? setUp = null) where T : SimulationBootstrap, new()
    {
        services.Lights.citySettingsInitializer = settings;
        var start = services.Object.Scene.Create("City start");
        var trafficInitializer = start.Add<TrafficInitializer>();

        // Where the traffic isn't made of scene objects, this manager would switch itself off, and the cars that players drive would stand
        // still.
        if (traffic.EntityType.IsScene())
            start.Add<ArcadeVehicleManager>(m => m.trafficSettings = traffic);
        var core = start.Add<CityCoreInstaller>(c =>
        {
            c.entityWorldService = services.Worlds;
            c.citySettingsInitializer = settings;
            c.coreSimulationInitializer = start.Add<CoreSimulationSystemsInitializer>();
        });
        var shared = start.Add<CitySimulationInstaller>(i =>
        {
            i.citySimulationInitializer = start.Add<CitySimulationInitializer>();
            i.citySettingsSimulationInitializer = settings;
        });
        var installer = start.Add<TrafficSimulationInstaller>(i =>
        {
            i.coreInstaller = core;
            i.trafficSettings = traffic;
            i.trafficCarPoolGlobal = hulls;
            i.trafficInitializer = trafficInitializer;
        });
        start.Add<ManualSceneContext>(c => c.Installers.AddRange([core, shared, installer]));
        // Other parts of the scene, such as its roads, have settings of their own beside those of the traffic.
        var baked = start.Scene.Roots.SelectMany(static o => o.GetInChildren<RuntimeConfigAwaiter>(includeInactive: true)).ToArray();
        core.coreSimulationInitializer.roadStreamingConfig = baked.OfType<RoadStreamingConfigAuthoring>().FirstOrDefault();
        var configs = start.Add<RuntimeConfigManager>(m => m.RuntimeConfigUpdaters.AddRange(baked));
        return start.Add<T>(b =>
        {
            setUp?.Invoke(b);
            b.autoBootstrap = true;
            b.networkStatusProvider = core.networkStatusProvider;
            b.Initializers.AddRange(
                [settings, core.coreSimulationInitializer, shared.citySimulationInitializer, trafficInitializer, configs]);
        });
    }
}
