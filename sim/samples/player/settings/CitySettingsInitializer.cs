using Streethaul.Sim.Npc;
using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Samples;

/// <summary>Holds a gameplay scene's settings, and makes the systems of bullets and damage that they ask for.</summary>
public sealed class CitySettingsInitializer : CitySettingsInitializerBase<GeneralSettingData>, IConfigInject
{
    public InputSettingsProvider inputSettingsProvider = new();

    public override void Initialize()
    {
        CitySettingsSimulationInitializer.InitializeStatic(Settings);
        CitySettingsCoreInitializer.InitializeStatic(Settings);
        if (Settings.BulletSupport) CreateBulletSystems();
        if (Settings.HasTraffic && Settings.HealthSystemSupport) CreateCarDamageSystems();
    }

    /// <summary>A record of another type is refused.</summary>
    public void InjectConfig(object config)
    {
        if (config is GeneralSettingData settings) Settings = settings;
        else Log.Warning($"CitySettingsInitializer. {config.GetType().Name} are no gameplay settings.");
    }

    void CreateBulletSystems()
    {
        if (Settings.bulletCollisionType == BulletCollisionType.Raycast)
        {
            DefaultWorldUtils.CreateAndAddSystemUnmanaged<BulletLifeTimeSystem, SimulationGroup>();
            DefaultWorldUtils.CreateAndAddSystemUnmanaged<BulletRaycastSystem, RaycastGroup>();
            DefaultWorldUtils.CreateAndAddSystemUnmanaged<BulletMovementSystem, FixedStepGroup>();
            return;
        }
        if (DefaultWorldUtils.TryToGetConfig<NpcCommonConfigReference>(out var npc, logException: true) && npc.Config.HashEnabled)
            DefaultWorldUtils.CreateAndAddSystemUnmanaged<NpcHashMapSystem, HashMapGroup>(ignoreDuplicate: true);
        DefaultWorldUtils.CreateAndAddSystemUnmanaged<BulletHashMapSystem, HashMapGroup>();
        DefaultWorldUtils.CreateAndAddSystemUnmanaged<TrafficBulletCollisionSystem, LateSimulationGroup>();
        DefaultWorldUtils.CreateAndAddSystemUnmanaged<NpcBulletCollisionSystem, LateSimulationGroup>();
        DefaultWorldUtils.CreateAndAddSystemUnmanaged<BulletMovementSystem, FixedStepGroup>();
        DefaultWorldUtils.CreateAndAddSystemUnmanaged<BulletLifeTimeSystem, SimulationGroup>();
    }

    void CreateCarDamageSystems()
    {
        DefaultWorldUtils.CreateAndAddSystemManaged<CarHealthSystem, StructuralSystemGroup>();
        if (!Settings.KelvoSimulation) return;
        DefaultWorldUtils.CreateAndAddSystemUnmanaged<CarImpulseExplodeSystem, PhysicsSimGroup>();
        DefaultWorldUtils.CreateAndAddSystemUnmanaged<CarImpulseExplodeNoPhysicsSystem, PhysicsSimGroup>();
    }
}

sealed class GeneralSettingsBaker : GeneralSettingsBakerBase<CitySettingsInitializer>
{
    protected override void Bake(CitySettingsInitializer authored)
    {
        BakeSettings(authored.Settings);
        var aim = authored.Settings.GetPlayerTargetSettings(authored.inputSettingsProvider.GetInputSettings());
        AddComponent(CreateAdditionalEntity(), PlayerTargetSettingsRuntimeAuthoring.CreateConfigStatic(aim));
    }
}
