namespace Streethaul.Sim.Samples;

/// <summary>
/// A setting that the player has changed. Its values are stored as texts, which <see cref="MenuField.Read"/> understands.
/// </summary>
public sealed class ParamData
{
    public string ConfigName = "";
    public string ParamName = "";

    /// <summary>The value before the first change.</summary>
    public string InitialValue = "";
    public string Value = "";
}

public sealed class ParamDataDictionary : SerializableObjectDictionary<string, ParamData>;

/// <summary>The player's selections and changes in the menu.</summary>
public sealed class PlayerMenuSettings
{
    public int SelectedSceneIndex;
    public int SelectedToolbarIndex;
    public ParamDataDictionary Params = [];

    /// <summary>The names of the settings records in which a value was changed.</summary>
    public List<string> ConfigKeys = [];

    public static string GetKey(string configName, string paramName) => $"{configName}:{paramName}";
    public static string GetKey(ParamData paramData) => GetKey(paramData.ConfigName, paramData.ParamName);

    public bool HasParam(string key) => Params.ContainsKey(key);
    public bool HasParam(string configName, string paramName) => HasParam(GetKey(configName, paramName));
    public bool HasConfig(string configName) => ConfigKeys.Contains(configName);
    public ParamData? TryToGetParam(string configName, string paramName) => Params.GetValueOrDefault(GetKey(configName, paramName));

    public void SaveData(ParamData paramData)
    {
        ConfigKeys.TryToAdd(paramData.ConfigName);
        Params[GetKey(paramData)] = paramData;
    }

    /// <param name="fullRemove">Whether the record counts as unchanged from now on, even if other changes of it are stored.</param>
    public void RemoveKey(string configName, string paramName, bool fullRemove)
    {
        Params.Remove(GetKey(configName, paramName));
        if (fullRemove || !Params.Keys.Any(key => key.Contains(configName, StringComparison.Ordinal)))
            ConfigKeys.Remove(configName);
    }
}
