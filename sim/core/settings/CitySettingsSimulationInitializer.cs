/*
 * Turns the scene's general settings into running systems and into config components. At start-up,
 * Initialize applies the core settings, then creates the optional traffic and health systems or
 * shuts off the spawner of a feature that the scene lacks. The bakers copy the same settings into
 * components, through the static factories of the runtime authoring classes. Simulation scenes get
 * four configs, core scenes only one.
 */
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Traffic;

namespace Streethaul.Sim;

/// <summary>For scenes with traffic or pedestrians.</summary>
public sealed class CitySettingsSimulationInitializer : CitySettingsInitializerBase<GeneralSettingDataSimulation>
{
    public override void Initialize()
    {
        CitySettingsCoreInitializer.InitializeStatic(Settings);
        InitializeStatic(this, Settings);
    }

    /// <summary>
    /// Leaves out the core step, so a caller that doesn't come through Initialize must run
    /// CitySettingsCoreInitializer.InitializeStatic itself if it needs the physics switch.
    /// </summary>
    public static void InitializeStatic(SceneComponent sender, GeneralSettingDataSimulation settings)
    {
        var world = DefaultWorldHolder.Of(sender.Host);
        if (settings.HasTraffic)
            CreateTrafficSystems(world, settings);
        else
            ForbidTraffic(world);
        if (!settings.HasPedestrian)
            ForbidPedestrians(world);
        else if (settings.HealthSystemSupport)
            CreateHealthSystems(world);
    }

    static void CreateTrafficSystems(EntityWorld world, GeneralSettingDataSimulation settings)
    {
        if (settings.AntiStuckSupport)
            world.CreateAndAddSystemUnmanaged<TrafficCullStuckedSystem>();
        world.CreateAndAddSystemUnmanaged<TrafficRecoverySystem>();
        if (settings.VehicleLightSupport)
            world.CreateAndAddSystemUnmanaged<TrafficLightIndicatorStateSystem>();
    }

    static void CreateHealthSystems(EntityWorld world)
    {
        world.CreateAndAddSystemUnmanaged<HealthWithRagdollSystem>();
        world.CreateAndAddSystemUnmanaged<HealthNoRagdollSystem>();
        world.CreateAndAddSystemManaged<NpcRagdollSystem>();
        world.CreateAndAddSystemManaged<NpcProcessHitReactionSystem>();
    }

    static void ForbidPedestrians(EntityWorld world)
    {
        // GetOrCreate lets the flags be set whether or not the spawner already exists.
        var spawner = world.GetOrCreate<PedestrianEntitySpawnerSystem>();
        spawner.Enabled = false;
        spawner.ForceDisable = true;
    }

    static void ForbidTraffic(EntityWorld world)
    {
        var spawner = world.GetOrCreate<TrafficSpawnerSystem>();
        spawner.Enabled = false;
        spawner.ForceDisable = true;
    }
}

/// <summary>Bakes a scene's general settings into the components that systems read.</summary>
public abstract class GeneralSettingsBakerBase<T> : Baker<T> where T : CitySettingsInitializerBase
{
    /// <summary>
    /// Each config gets an entity of its own. DefaultWorldUtils.TryToGetConfig succeeds only if
    /// exactly one entity has the type, so baking a second set into the same world would make that
    /// lookup return false.
    /// </summary>
    protected void BakeSettings(GeneralSettingDataSimulation settings)
    {
        AddComponent(CreateAdditionalEntity(), GeneralCoreSettingsRuntimeAuthoring.CreateConfigStatic(settings));
        AddComponent(CreateAdditionalEntity(), GeneralSettingsCommonRuntimeAuthoring.CreateConfigStatic(settings));
        AddComponent(CreateAdditionalEntity(),
            new TrafficGeneralSettingsReference { Config = TrafficGeneralSettingsRuntimeAuthoring.CreateBlobConfigStatic(settings) });
        AddComponent(CreateAdditionalEntity(),
            new PedestrianGeneralSettingsReference { Config = PedestrianGeneralSettingsRuntimeAuthoring.CreateBlobStatic(settings) });
    }
}

sealed class GeneralSettingsSimulationBaker : GeneralSettingsBakerBase<CitySettingsSimulationInitializer>
{
    protected override void Bake(CitySettingsSimulationInitializer authored) => BakeSettings(authored.Settings);
}

sealed class GeneralSettingDataCoreBaker : Baker<CitySettingsCoreInitializer>
{
    protected override void Bake(CitySettingsCoreInitializer authored) =>
        AddComponent(CreateAdditionalEntity(), GeneralCoreSettingsRuntimeAuthoring.CreateConfigStatic(authored.Settings));
}
