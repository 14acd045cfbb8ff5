namespace Streethaul.Sim.Samples;

/// <summary>Settings by the names of the menu's tabs, in the order of the tabs.</summary>
public sealed class LoadSceneDataConfigDictionary : SerializableObjectDictionary<string, AssetRecord>;

/// <summary>A scene in the menu, with the settings that can be changed before it starts.</summary>
public sealed class LoadSceneDataConfig : AssetRecord
{
    public string SceneName { get; set; } = "";
    public LoadSceneDataConfigDictionary ConfigData { get; set; } = [];
}

/// <summary>Two sets of settings for the same component: one for keyboard and mouse, the other for sticks.</summary>
public sealed class ConfigInjectorData : AssetRecord
{
    public AssetRecord? ConfigPC { get; set; }
    public AssetRecord? ConfigMobile { get; set; }

    /// <summary>The name of the component type that receives the settings.</summary>
    public string TargetScript { get; set; } = "";

    public AssetRecord? GetConfig(bool isMobile) => isMobile ? ConfigMobile : ConfigPC;
}

public static class LoadSceneDataExtension
{
    /// <summary>Returns the settings for a tab. If there are two sets, it chooses the one for the player's device.</summary>
    public static AssetRecord? GetConfig(this LoadSceneDataConfigDictionary configDataDictionary, string key, bool isMobile) =>
        configDataDictionary[key] is ConfigInjectorData pair ? pair.GetConfig(isMobile) : configDataDictionary[key];

    /// <summary>All settings of the scene, including both sets of each pair.</summary>
    internal static IEnumerable<AssetRecord> AllRecords(this LoadSceneDataConfigDictionary configDataDictionary)
    {
        foreach (var record in configDataDictionary.Values)
        {
            if (record is not ConfigInjectorData pair)
            {
                yield return record;
                continue;
            }
            if (pair.ConfigPC is { } keyboardRecord)
                yield return keyboardRecord;
            if (pair.ConfigMobile is { } stickRecord)
                yield return stickRecord;
        }
    }
}
