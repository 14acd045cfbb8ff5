namespace Streethaul.Sim.Samples;

/// <summary>One value that the player has changed, as texts that its type reads back.</summary>
public sealed class ParamData
{
    public string ConfigName = "";
    public string ParamName = "";

    /// <summary>As it was before the first change.</summary>
    public string InitialValue = "";
    public string Value = "";
}

public sealed class ParamDataDictionary : SerializableObjectDictionary<string, ParamData>;

/// <summary>What the player has chosen and changed in the menu.</summary>
public sealed class PlayerMenuSettings
{
    public int SelectedSceneIndex;
    public int SelectedToolbarIndex;
    public ParamDataDictionary Params = [];

    /// <summary>Names of records with a changed value.</summary>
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

    /// <param name="fullRemove">The record counts as unchanged, whatever else is known of it.</param>
    public void RemoveKey(string configName, string paramName, bool fullRemove)
    {
        Params.Remove(GetKey(configName, paramName));
        if (fullRemove || !Params.Keys.Any(key => key.Contains(configName, StringComparison.Ordinal)))
            ConfigKeys.Remove(configName);
    }
}
