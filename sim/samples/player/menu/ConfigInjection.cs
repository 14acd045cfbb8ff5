using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim.Samples;

/// <summary>Passes the settings that were chosen in the menu to the components of the scene that is started.</summary>
sealed class ConfigInjection(IReadOnlyList<ConfigInjectorData> injectors, bool isMobile, bool reportResult)
{
    /// <summary>
    /// All components that accept settings, by the names of their types. Names from saved data are only looked up here, and never used to
    /// find a type.
    /// </summary>
    static readonly Dictionary<string, Func<Host, SceneComponent?>> targets = new()
    {
        [nameof(CitySettingsInitializer)] = FirstActive<CitySettingsInitializer>,
        [nameof(PedestrianSpawnerConfigHolder)] = FirstActive<PedestrianSpawnerConfigHolder>,
    };

    public void Run()
    {
        foreach (var injector in injectors)
            if (injector.TargetScript != "")
                Inject(injector);
    }

    void Inject(ConfigInjectorData injector)
    {
        var target = injector.TargetScript;
        if (!targets.TryGetValue(target, out var find))
            Report($"Config type not found. Target: {target}");
        else if (find(Host.Current!) is not { } found)
            Report($"Config not found. Target: {target}");
        else if (found.Get<IConfigInject>() is not { } receiver)
            Report($"IConfigInject not found. Make sure, that target implements 'IConfigInject' interface. Target: {target}");
        else if (injector.GetConfig(isMobile) is { } config)
            Inject(receiver, config, found.Object.Name);
    }

    void Inject(IConfigInject receiver, AssetRecord config, string targetName)
    {
        try
        {
            receiver.InjectConfig(config);
            Report($"Target '{targetName}'. Config '{config.Name}' is injected");
        }
        catch (Exception e)
        {
            Log.Error(e.Message);
        }
    }

    void Report(string message)
    {
        if (reportResult)
            Log.Info($"GameBootstrapper. {message}");
    }

    static T? FirstActive<T>(Host host) where T : SceneComponent => host.FindAll<T>().FirstOrDefault();
}
