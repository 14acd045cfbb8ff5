/*
 * Reads the settings of the city and creates just the systems whose features are switched on,
 * passing each the effects or the camera it needs. Construct has to run before Initialize, because
 * the settings fields have no usable value until then. The blocks in Initialize are independent of
 * one another, so a feature can be missing without affecting the next. CreateHitReactions adds a
 * further check of the traffic's cars and finishes later, through an awaiter.
 */
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Traffic;
using EntityType = Streethaul.Sim.Traffic.EntityType;

namespace Streethaul.Sim.Samples;

/// <summary>
/// Creates the systems that a city needs for an armed player: explosions, damage to cars and street furniture, and the shaking camera.
/// </summary>
public sealed class CommonEntitySystemsInitializer : InitializerBase
{
    TrafficSettings trafficSettings = null!;
    TrafficCarPoolGlobal trafficPoolGlobal = null!;
    GeneralSettingData generalSettingData = null!;
    PedestrianSpawnerConfigHolder pedestrianSpawnerConfigHolder = null!;
    /// <summary>
    /// May be null, in which case no system for shaking the camera is created.
    /// </summary>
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
        // Several systems below keep working with this factory, so it must exist before Initialize
        // runs.
        var effects = VFXFactory.Instance!;
        if (cameraController is not null && settings.HealthSystemSupport)
            World.CreateAndAddSystemManaged<CameraShakeEventSystem>().Initialize(cameraController);
        if (settings.KelvoSimulation && settings.HealthSystemSupport)
        {
            World.CreateAndAddSystemManaged<CarVfxExplodeSystem>().Initialize(effects);
            World.CreateAndAddSystemManaged<WreckLookSystem>();
        }
        if (settings.KelvoSimulation && settings.BulletSupport && settings.CarVisualDamageSystemSupport)
            World.CreateAndAddSystemManaged<BulletHitReactionSystem>().Initialize(effects);
        if (settings.KelvoSimulation)
            CreateHitReactions();
        if (settings.PropsDamageSystemSupport)
        {
            World.CreateAndAddSystemManaged<HydrantPropDamageSystem>().Initialize(effects);
            World.CreateAndAddSystemManaged<HydrantPropResetSystem>();
        }
        // Unlike the blocks above, this one doesn't ask for KelvoSimulation.
        if (settings.HasTraffic && settings.HealthSystemSupport)
        {
            World.CreateAndAddSystemUnmanaged<TrafficExplodedInputSystem>();
            World.CreateAndAddSystemManaged<TrafficPoolSystem>();
        }
    }

    /// <summary>Creates the systems that make cars wobble when they are hit. They only work with cars that are entities.</summary>
    void CreateHitReactions()
    {
        var type = trafficSettings.EntityType;
        // Without pool data for this type of car, none of the systems below is created, whatever
        // the damage settings say.
        if (trafficPoolGlobal.GetPoolData(type) is null)
        {
            Log.Info($"TrafficInitializer. PoolData {type} is null");
            return;
        }
        if (!generalSettingData.CarVisualDamageSystemSupport || type == EntityType.HybridEntityScenePhysics)
            return;
        World.CreateAndAddSystemManaged<CarAnimateHitReactionSystem>();
        World.CreateAndAddSystemUnmanaged<CarHitReactionIndexCleanerSystem>();
        World.CreateAndAddSystemManaged<CarHitInitSystem>();
        var provider = World.CreateAndAddSystemManaged<CarHitReactProviderSystem>();
        var templates = provider.GetTemplateQuery();
        // The provider can't be initialized right here, because its templates may not be loaded
        // yet. The awaiter gets the check and the call instead, and the check looks at the query
        // anew each time it is run.
        new SystemInitAwaiter(this, () => templates.IsEmpty, provider.Initialize).StartInit();
    }
}
