using Streethaul.Sim.Npc;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim;

/// <summary>Creates the traffic systems that the settings ask for. Each group of systems has its own class in this folder.</summary>
public sealed class TrafficInitializer : InitializerBase
{
    GeneralSettingDataSimulation generalSettings = null!;
    TrafficSettings trafficSettings = null!;
    TrafficCarPoolGlobal? trafficPoolGlobal;
    NavMeshObstacleFactory? navMeshObstacleFactory;

    public void Construct(
        GeneralSettingDataSimulation generalSettings,
        TrafficSettings trafficSettings,
        TrafficCarPoolGlobal? trafficPoolGlobal = null,
        NavMeshObstacleFactory? navMeshObstacleFactory = null)
    {
        this.navMeshObstacleFactory = navMeshObstacleFactory;
        this.trafficPoolGlobal = trafficPoolGlobal;
        this.generalSettings = generalSettings;
        this.trafficSettings = trafficSettings;
    }

    public override void Initialize()
    {
        var world = NetworkStatus!.ServerWorld;
        if (!generalSettings.HasTraffic)
        {
            TrafficSwitch.Off(world);
            return;
        }
        world.Find<TrafficSpawnerSystem>()?.Initialize(generalSettings, trafficSettings);
        var plan = new TrafficPlan(world, generalSettings, trafficSettings.TrafficSettingsConfig!);
        CreateNavigationObstacles(plan);
        CheckNetwork(plan.Cars.EntityType);
        DrivingSystems.Create(plan);
        TransitSystems.Create(plan);
        TrainSystems.Create(plan);
        LaneChangeSystems.Create(plan);
        HullSystems.Create(plan, trafficPoolGlobal);
        EntityCarSystems.Create(plan);
        TrailerSystems.Create(plan);
        AvoidanceSystems.Create(plan);
        ParkingSystems.Create(plan);
        PerceptionSystems.Create(plan);
        if (!NetworkStatus.Singleplayer)
            return;
        CarSoundSystems.Create(world);
        EntityCarSystems.CreateSimpleWheels(plan);
    }

    /// <summary>A client only shows the server's traffic, so it creates only the systems for wheels and sounds.</summary>
    public override void InitClient()
    {
        if (!generalSettings.HasTraffic)
            return;
        var plan = new TrafficPlan(NetworkStatus!.ClientWorld, generalSettings, trafficSettings.TrafficSettingsConfig!);
        EntityCarSystems.CreateForClient(plan);
        CarSoundSystems.Create(plan.World);
        if (generalSettings.TrafficParkingSupport)
            plan.Create<ClientCarIgnitionSoundSystem>();
    }

    /// <summary>Creates the systems for cars on a fixed route, if they don't exist yet.</summary>
    public static void RegisterFixedRouteSystems() => TransitSystems.RegisterFixedRouteSystems(DefaultWorldUtils.DefaultWorld);

    public static void InitCustomVehicleSystems() => InitCustomVehicleSystems(DefaultWorldUtils.DefaultWorld);

    /// <summary>Creates the systems for simulated wheels, which vehicles outside traffic need too.</summary>
    public static void InitCustomVehicleSystems(EntityWorld world) => EntityCarSystems.CreateWheelPhysics(world);

    /// <summary>Creates the systems for the sounds of engines.</summary>
    /// <param name="byLayerCalculation">Whether the player hears the cars in view, and not those near him.</param>
    /// <param name="culling">Whether a car is silenced again when it gets out of view.</param>
    public static void InitSound(EntityWorld world, bool byLayerCalculation, bool culling) =>
        CarSoundSystems.Create(world, byLayerCalculation, culling);

    /// <summary>Whether cars detect obstacles by raycasts.</summary>
    public static bool HasRaycast(TrafficCarSettingsConfig currentTrafficSettings) =>
        currentTrafficSettings.DetectObstacleMode is DetectObstacleMode.Hybrid or DetectObstacleMode.RaycastOnly
        || currentTrafficSettings.DetectNpcMode == DetectNpcMode.Raycast;

    void CreateNavigationObstacles(TrafficPlan plan)
    {
        if (!plan.Settings.NavigationSupport || !plan.Cars.HasNavObstacle)
            return;
        plan.World.CreateAndAddSystemManaged<NavMeshObstacleLoader>().Initialize(navMeshObstacleFactory!);
        plan.Create<NavMeshObstacleResetLoadSystem>();
    }

    /// <summary>Logs an error if cars have scene objects, which aren't sent over the network. The start-up continues.</summary>
    void CheckNetwork(EntityType type)
    {
        if (NetworkStatus!.Singleplayer || !NetworkStatus.KelvoNetwork)
            return;
        if (!generalSettings.KelvoSimulation)
            Log.Error("TrafficInitializer. Incompatible simulation type. Set the Kelvo simulation in the general settings.");
        else if (type == EntityType.HybridEntityScenePhysics)
            Log.Error($"TrafficInitializer. Uncompatible '{type}' entity type, set kelvo entity type in the traffic settings");
    }
}
