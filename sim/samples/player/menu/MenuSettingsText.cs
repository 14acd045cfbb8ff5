using System.Text.Json;
using System.Text.Json.Serialization;

namespace Streethaul.Sim.Samples;

/// <summary>Converts the menu's state to JSON and back. Dictionaries are written as an array of keys and an array of values.</summary>
static class MenuSettingsText
{
    /// <summary>The structure of the JSON text. The text may come from another program, so everything may be missing.</summary>
    sealed record Saved(int SelectedSceneIndex, int SelectedToolbarIndex, SavedParams? Params, string[]? ConfigKeys);

    sealed record SavedParams(
        [property: JsonPropertyName("keys")] string[]? Keys,
        [property: JsonPropertyName("values")] SavedParam[]? Values);

    sealed record SavedParam(string? ConfigName, string? ParamName, string? InitialValue, string? Value);

    public static string Write(PlayerMenuSettings settings) =>
        JsonSerializer.Serialize(new Saved(
            settings.SelectedSceneIndex,
            settings.SelectedToolbarIndex,
            new(
                [.. settings.Params.Keys],
                [.. settings.Params.Values.Select(static p => new SavedParam(p.ConfigName, p.ParamName, p.InitialValue, p.Value))]),
            [.. settings.ConfigKeys]));

    /// <summary>For an invalid text, it logs a warning and returns the settings of a first start.</summary>
    public static PlayerMenuSettings Read(string text)
    {
        try
        {
            return ToSettings(JsonSerializer.Deserialize<Saved>(text) ?? throw new JsonException("The text contains no settings."));
        }
        catch (JsonException e)
        {
            Log.Warning($"The menu's settings can't be read: {e.Message}");
            return new();
        }
    }

    /// <summary>Only the values are read. The keys and the names of the configs are derived from them, so that they always match.</summary>
    static PlayerMenuSettings ToSettings(Saved saved)
    {
        var settings = new PlayerMenuSettings
        {
            SelectedSceneIndex = saved.SelectedSceneIndex,
            SelectedToolbarIndex = saved.SelectedToolbarIndex,
        };
        foreach (var param in saved.Params?.Values ?? [])
            if (param is { ConfigName: { } config, ParamName: { } name, InitialValue: { } initial, Value: { } value })
                settings.SaveData(new() { ConfigName = config, ParamName = name, InitialValue = initial, Value = value });
        return settings;
    }
}
