using Streethaul.Sim.Samples;

namespace Streethaul.Content.Samples;

/// <summary>
/// The scenes that the menu offers, and their settings that can be changed there. The host keeps them, so that the scenes can read them.
/// </summary>
sealed class MenuRecords
{
    MenuRecords(Host host)
    {
        var known = SampleScenes.All.Keys.Where(name => name != SampleScenes.Menu).ToHashSet();
        foreach (var name in SampleText.Names.Where(known.Remove).Concat(known))
            Scenes.Add(Describe(host, name));
    }

    public List<LoadSceneDataConfig> Scenes { get; } = [];

    public static MenuRecords Of(Host host) => host.ServiceOrNew(static host => new MenuRecords(host));

    static LoadSceneDataConfig Describe(Host host, string name)
    {
        var scene = new LoadSceneDataConfig { Name = name, SceneName = name };
        if (GameplayRecords.Of(host).Find(name) is not { } record)
            return scene;
        scene.ConfigData["Gameplay"] = new ConfigInjectorData
        {
            ConfigPC = Named(record.Settings, $"{name} gameplay"),
            ConfigMobile = Named(record.SettingsForSticks, $"{name} gameplay with sticks"),
            TargetScript = nameof(CitySettingsInitializer),
        };
        scene.ConfigData["Traffic"] = Named(record.Traffic, $"{name} traffic");
        scene.ConfigData["People"] = Named(record.People, $"{name} people");
        return scene;
    }

    /// <summary>Gives a record its name. Changed settings are saved under it, so a later version must not use another one.</summary>
    static AssetRecord Named(AssetRecord record, string name)
    {
        record.Name = name;
        return record;
    }
}
