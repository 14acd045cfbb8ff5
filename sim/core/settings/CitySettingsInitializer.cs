namespace Streethaul.Sim;

/// <summary>Holds the settings record of its scene, and applies it when the city starts.</summary>
public abstract class CitySettingsInitializerBase : InitializerBase
{
    public bool KelvoSimulation => GetSettings<GeneralSettingDataCore>() is { KelvoSimulation: true };

    /// <summary>Null if the scene's record is of another type.</summary>
    public abstract TSettings? GetSettings<TSettings>() where TSettings : GeneralSettingDataCore;
}

public abstract class CitySettingsInitializerBase<T> : CitySettingsInitializerBase where T : GeneralSettingDataCore, new()
{
    public T Settings { get; set; } = new();

    public override TSettings? GetSettings<TSettings>() where TSettings : class => Settings as TSettings;
}

/// <summary>For scenes without traffic and people.</summary>
public sealed class CitySettingsCoreInitializer : CitySettingsInitializerBase<GeneralSettingDataCore>
{
    public override void Initialize() => InitializeStatic(Settings);

    public static void InitializeStatic(GeneralSettingDataCore settings) =>
        SwitchPhysics(settings.SimulationType, settings.KelvoSimulation);

    /// <summary>Whether entities have bodies of their own. The solver runs on for all others.</summary>
    public static void SwitchPhysics(PhysicsSimulationType simulationType, bool kelvoSimulation) =>
        DefaultWorldUtils.SwitchActiveManagedSystem<PhysicsSystemGroup>(kelvoSimulation && simulationType != PhysicsSimulationType.None);
}
