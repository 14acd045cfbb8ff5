using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Traffic;

namespace Streethaul.Sim;

/// <summary>For scenes with traffic or people.</summary>
public sealed class CitySettingsSimulationInitializer : CitySettingsInitializerBase<GeneralSettingDataSimulation>
{
    public override void Initialize()
    {
        CitySettingsCoreInitializer.InitializeStatic(Settings);
        InitializeStatic(Settings);
    }

    public static void InitializeStatic(GeneralSettingDataSimulation settings)
    {
        if (settings.HasTraffic) CreateTrafficSystems(settings);
        else ForbidTraffic();
        if (!settings.HasPedestrian) ForbidPedestrians();
        else if (settings.HealthSystemSupport) CreateHealthSystems();
    }

    static void CreateTrafficSystems(GeneralSettingDataSimulation settings)
    {
        if (settings.AntiStuckSupport) DefaultWorldUtils.CreateAndAddSystemUnmanaged<TrafficCullStuckedSystem, LateEventGroup>();
        if (settings.VehicleLightSupport) DefaultWorldUtils.CreateAndAddSystemUnmanaged<TrafficLightIndicatorStateSystem, PreEarlyJobGroup>();
    }

    static void CreateHealthSystems()
    {
        DefaultWorldUtils.CreateAndAddSystemUnmanaged<HealthWithRagdollSystem, MainThreadEventGroup>();
        DefaultWorldUtils.CreateAndAddSystemUnmanaged<HealthNoRagdollSystem, MainThreadEventPlaybackGroup>();
        DefaultWorldUtils.CreateAndAddSystemManaged<NpcRagdollSystem, MainThreadInitGroup>();
        DefaultWorldUtils.CreateAndAddSystemManaged<NpcProcessHitReactionSystem, StructuralSystemGroup>();
    }

    static void ForbidPedestrians()
    {
        var spawner = DefaultWorldUtils.DefaultWorld.GetOrCreate<PedestrianEntitySpawnerSystem>();
        spawner.Enabled = false;
        spawner.ForceDisable = true;
    }

    static void ForbidTraffic()
    {
        var spawner = DefaultWorldUtils.DefaultWorld.GetOrCreate<TrafficSpawnerSystem>();
        spawner.Enabled = false;
        spawner.ForceDisable = true;
    }
}

/// <summary>Bakes a scene's settings, as jobs and commands read them.</summary>
public abstract class GeneralSettingsBakerBase<T> : Baker<T> where T : CitySettingsInitializerBase
{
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
