using System.Text.Json;
using System.Text.Json.Serialization;

namespace Streethaul.Sim.Samples;

/// <summary>Writes and reads the menu's state. A table is written as an array of keys and one of values.</summary>
static class MenuSettingsText
{
    /// <summary>The text's shape. Anything may be missing in a text from elsewhere.</summary>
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

    /// <summary>A text that isn't right gives the settings of a first start, and a warning.</summary>
    public static PlayerMenuSettings Read(string text)
    {
        try
        {
            return Take(JsonSerializer.Deserialize<Saved>(text) ?? throw new JsonException("There are none."));
        }
        catch (JsonException e)
        {
            Log.Warning($"The menu's settings can't be read: {e.Message}");
            return new();
        }
    }

    /// <summary>Keys and names follow from the values, so that they always agree.</summary>
    static PlayerMenuSettings Take(Saved saved)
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
