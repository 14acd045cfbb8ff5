namespace Streethaul.Sim.Samples;

/// <summary>By the names of the menu's tabs, in their order.</summary>
public sealed class LoadSceneDataConfigDictionary : SerializableObjectDictionary<string, AssetRecord>;

/// <summary>A scene that the menu offers, with the records that can be changed before it starts.</summary>
public sealed class LoadSceneDataConfig : AssetRecord
{
    public string SceneName { get; set; } = "";
    public LoadSceneDataConfigDictionary ConfigData { get; set; } = [];
}

/// <summary>Two records for the same component, of which the player's device decides.</summary>
public sealed class ConfigInjectorData : AssetRecord
{
    public AssetRecord? ConfigPC { get; set; }
    public AssetRecord? ConfigMobile { get; set; }

    /// <summary>The type of the scene component that gets the chosen one.</summary>
    public string TargetScript { get; set; } = "";

    public AssetRecord? GetConfig(bool isMobile) => isMobile ? ConfigMobile : ConfigPC;
}

public static class LoadSceneDataExtension
{
    /// <summary>A pair of records gives the one for the player's device.</summary>
    public static AssetRecord? GetConfig(this LoadSceneDataConfigDictionary configDataDictionary, string key, bool isMobile) =>
        configDataDictionary[key] is ConfigInjectorData pair ? pair.GetConfig(isMobile) : configDataDictionary[key];

    /// <summary>Both records of a pair.</summary>
    internal static IEnumerable<AssetRecord> AllRecords(this LoadSceneDataConfigDictionary configDataDictionary)
    {
        foreach (var record in configDataDictionary.Values)
        {
            if (record is not ConfigInjectorData pair)
            {
                yield return record;
                continue;
            }
            if (pair.ConfigPC is { } forKeys)
                yield return forKeys;
            if (pair.ConfigMobile is { } forSticks)
                yield return forSticks;
        }
    }
}
