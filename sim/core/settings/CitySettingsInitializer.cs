namespace Streethaul.Sim;

/// <summary>Holds the scene's general settings, and applies them when the city starts.</summary>
public abstract class CitySettingsInitializerBase : InitializerBase
{
    public bool KelvoSimulation => GetSettings<GeneralSettingDataCore>() is { KelvoSimulation: true };

    /// <summary>Null if the scene's settings are of another type.</summary>
    public abstract TSettings? GetSettings<TSettings>() where TSettings : GeneralSettingDataCore;
}

public abstract class CitySettingsInitializerBase<T> : CitySettingsInitializerBase where T : GeneralSettingDataCore, new()
{
    public T Settings { get; set; } = new();

    public override TSettings? GetSettings<TSettings>() where TSettings : class => Settings as TSettings;
}

/// <summary>For scenes without traffic and pedestrians.</summary>
public sealed class CitySettingsCoreInitializer : CitySettingsInitializerBase<GeneralSettingDataCore>
{
    const float ScreenSleepTimeout = 120; // seconds

    public override void Initialize() => InitializeStatic(Settings);

    public static void InitializeStatic(GeneralSettingDataCore settings)
    {
        if (Host.Current is { } host)
            GraphicsSettings.Of(host).ScreenSleepTimeout = ScreenSleepTimeout;
        SwitchPhysics(settings.SimulationType, settings.KelvoSimulation);
    }

    /// <summary>Turns the physics of entities on or off. The physics of scene objects always runs.</summary>
    public static void SwitchPhysics(PhysicsSimulationType simulationType, bool kelvoSimulation) =>
        DefaultWorldUtils.SwitchActiveManagedSystem<PhysicsSystemGroup>(kelvoSimulation && simulationType != PhysicsSimulationType.None);
}
