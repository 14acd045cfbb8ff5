using Streethaul.Sim.Npc;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim;

/// <summary>Gives the city the traffic that its settings ask for. Each topic has a class of its own beside this one.</summary>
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

    /// <summary>A client shows the traffic of its server: it turns wheels and plays engines, and decides nothing.</summary>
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

    /// <summary>Also for cars that follow a way which somebody has chosen. A second call adds nothing.</summary>
    public static void RegisterFixedRouteSystems() => TransitSystems.RegisterFixedRouteSystems(DefaultWorldUtils.DefaultWorld);

    public static void InitCustomVehicleSystems() => InitCustomVehicleSystems(DefaultWorldUtils.DefaultWorld);

    /// <summary>What cars on wheels of their own need, also those that aren't traffic.</summary>
    public static void InitCustomVehicleSystems(EntityWorld world) => EntityCarSystems.CreateWheelPhysics(world);

    /// <summary>Whether cars cast rays to see what is ahead.</summary>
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

    /// <summary>Scene objects don't travel over the network. The start goes on all the same.</summary>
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
