using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Traffic;
using EntityType = Streethaul.Sim.Traffic.EntityType;

namespace Streethaul.Sim.Samples;

/// <summary>
/// Makes the systems of the whole city that a player with a gun needs: shaking, explosions, damage to cars and props. Scene objects and entities share one
/// solver, so it goes on whatever the settings say.
/// </summary>
public sealed class CommonEntitySystemsInitializer : InitializerBase
{
    TrafficSettings trafficSettings = null!;
    TrafficCarPoolGlobal trafficPoolGlobal = null!;
    GeneralSettingData generalSettingData = null!;
    PedestrianSpawnerConfigHolder pedestrianSpawnerConfigHolder = null!;
    CameraController? cameraController;

    public void Construct(TrafficSettings trafficSettings, TrafficCarPoolGlobal trafficPoolGlobal, GeneralSettingData generalSettingData,
        PedestrianSpawnerConfigHolder pedestrianSpawnerConfigHolder, CameraController? cameraController)
    {
        this.trafficSettings = trafficSettings;
        this.trafficPoolGlobal = trafficPoolGlobal;
        this.generalSettingData = generalSettingData;
        this.pedestrianSpawnerConfigHolder = pedestrianSpawnerConfigHolder;
        this.cameraController = cameraController;
    }

    public override void Initialize()
    {
        var settings = generalSettingData;
        var effects = VFXFactory.Instance!;
        if (cameraController is not null && settings.HealthSystemSupport)
            DefaultWorldUtils.CreateAndAddSystemManaged<CameraShakeEventSystem, StructuralSystemGroup>().Initialize(cameraController);
        if (settings.KelvoSimulation && settings.HealthSystemSupport)
            DefaultWorldUtils.CreateAndAddSystemManaged<CarVfxExplodeSystem, StructuralSystemGroup>().Initialize(effects);
        if (settings.KelvoSimulation && settings.BulletSupport && settings.CarVisualDamageSystemSupport)
            DefaultWorldUtils.CreateAndAddSystemManaged<BulletHitReactionSystem, StructuralSystemGroup>().Initialize(effects);
        if (settings.KelvoSimulation) CreateHitReactions();
        if (settings.PropsDamageSystemSupport)
        {
            DefaultWorldUtils.CreateAndAddSystemManaged<HydrantPropDamageSystem, StructuralSystemGroup>().Initialize(effects);
            DefaultWorldUtils.CreateAndAddSystemManaged<HydrantPropResetSystem, DestroyGroup>();
        }
        if (settings.HasTraffic && settings.HealthSystemSupport)
        {
            DefaultWorldUtils.CreateAndAddSystemUnmanaged<TrafficExplodedInputSystem, TrafficInputGroup>();
            DefaultWorldUtils.CreateAndAddSystemManaged<TrafficPoolSystem, MainThreadInitGroup>();
        }
    }

    /// <summary>Cars that are entities twitch when they are hit.</summary>
    void CreateHitReactions()
    {
        var type = trafficSettings.EntityType;
        if (trafficPoolGlobal.GetPoolData(type) is null)
        {
            Log.Info($"TrafficInitializer. PoolData {type} is null");
            return;
        }
        if (!generalSettingData.CarVisualDamageSystemSupport || type == EntityType.HybridEntityScenePhysics) return;
        DefaultWorldUtils.CreateAndAddSystemManaged<CarAnimateHitReactionSystem, StructuralSystemGroup>();
        DefaultWorldUtils.CreateAndAddSystemUnmanaged<CarHitReactionIndexCleanerSystem, CleanupGroup>();
        DefaultWorldUtils.CreateAndAddSystemManaged<CarHitInitSystem, StructuralInitGroup>();
        var provider = DefaultWorldUtils.CreateAndAddSystemManaged<CarHitReactProviderSystem, InitializationSystemGroup>();
        var templates = provider.GetTemplateQuery();
        new SystemInitAwaiter(this, () => templates.IsEmpty, provider.Initialize).StartInit();
    }
}
