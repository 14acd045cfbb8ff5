/*
 * Turns the settings of a gameplay scene into systems in its world and into baked configuration.
 * Initialize runs the two static initializers first, then adds systems for bullets and car damage
 * as the settings allow. It reads Settings when it runs, so InjectConfig has to replace them
 * beforehand to affect those systems. GeneralSettingsBaker bakes the same settings, together with
 * the aiming values derived from them.
 */
using Streethaul.Sim.Npc;
using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Samples;

/// <summary>Contains the settings of a gameplay scene, and creates the systems for bullets and damage that they ask for.</summary>
public sealed class CitySettingsInitializer : CitySettingsInitializerBase<GeneralSettingData>, IConfigInject
{
    public InputSettingsProvider inputSettingsProvider = new();

    public override void Initialize()
    {
        CitySettingsSimulationInitializer.InitializeStatic(this, Settings);
        CitySettingsCoreInitializer.InitializeStatic(Settings);
        if (Settings.BulletSupport)
            CreateBulletSystems();
        if (Settings.HasTraffic && Settings.HealthSystemSupport)
            CreateCarDamageSystems();
    }

    /// <summary>Replaces the settings. An object of another type is rejected with a warning.</summary>
    public void InjectConfig(object config)
    {
        if (config is GeneralSettingData settings)
            Settings = settings;
        else
            Log.Warning($"CitySettingsInitializer. {config.GetType().Name} aren't gameplay settings.");
    }

    void CreateBulletSystems()
    {
        // BulletType yields Raycast only if the scene has no pedestrians. Otherwise it falls back
        // to CalculateCollision, even if rays were chosen.
        if (Settings.BulletType == BulletCollisionType.Raycast)
        {
            World.CreateAndAddSystemUnmanaged<BulletLifeTimeSystem>();
            World.CreateAndAddSystemUnmanaged<BulletRaycastSystem>();
            World.CreateAndAddSystemUnmanaged<BulletMovementSystem>();
            return;
        }
        // HashEnabled is read only after the config was found, so a missing config just leaves
        // this system out.
        if (World.TryToGetConfig(out NpcCommonConfigReference npc, logException: true) && npc.Config.HashEnabled)
            World.CreateAndAddSystemUnmanaged<NpcHashMapSystem>(ignoreDuplicate: true);
        World.CreateAndAddSystemUnmanaged<BulletHashMapSystem>();
        World.CreateAndAddSystemUnmanaged<TrafficBulletCollisionSystem>();
        World.CreateAndAddSystemUnmanaged<NpcBulletCollisionSystem>();
        World.CreateAndAddSystemUnmanaged<BulletMovementSystem>();
        World.CreateAndAddSystemUnmanaged<BulletLifeTimeSystem>();
    }

    void CreateCarDamageSystems()
    {
        World.CreateAndAddSystemManaged<CarHealthSystem>();
        // Car health is handled in either simulation, but the impulse systems are added only with
        // Kelvo.
        if (!Settings.KelvoSimulation)
            return;
        World.CreateAndAddSystemUnmanaged<CarImpulseExplodeSystem>();
        World.CreateAndAddSystemUnmanaged<CarImpulseExplodeNoPhysicsSystem>();
    }
}

sealed class GeneralSettingsBaker : GeneralSettingsBakerBase<CitySettingsInitializer>
{
    protected override void Bake(CitySettingsInitializer authored)
    {
        BakeSettings(authored.Settings);
        // The maximum distance is squared on the way, so 12 metres become 144. Without mobile
        // input, the direction comes from the mouse, whatever shootDirectionSource says.
        var aim = authored.Settings.GetPlayerTargetSettings(authored.inputSettingsProvider.GetInputSettings());
        AddComponent(CreateAdditionalEntity(), PlayerTargetSettingsRuntimeAuthoring.CreateConfigStatic(aim));
    }
}
