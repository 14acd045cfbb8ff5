using System.Text.Json;
using System.Text.Json.Nodes;

namespace Streethaul.Engine;

/// <summary>Joins what two running games have changed in the same record, such as the player's settings.</summary>
static class MergedRecord
{
    static readonly JsonSerializerOptions indented = new() { WriteIndented = true };

    /// <param name="before">The record as this game has last read or written it.</param>
    /// <param name="now">The record as it is in this game now.</param>
    /// <param name="stored">The record in the file, which another game may have changed.</param>
    /// <returns>The stored record with the changes of this game.</returns>
    public static string Of(string before, string now, string stored)
    {
        if (stored == before || TryParse(stored) is not { } result || TryParse(now) is not { } mine)
            return now;
        var old = TryParse(before) ?? [];
        foreach (var name in old.Concat(mine).Select(static value => value.Key).Distinct())
            if (!JsonNode.DeepEquals(old[name], mine[name]))
                result[name] = mine[name]?.DeepClone();
        return result.ToJsonString(indented);
    }

    /// <summary>Returns null if the text is damaged.</summary>
    static JsonObject? TryParse(string text)
    {
        try
        {
            return JsonNode.Parse(text) as JsonObject;
        }
        catch (JsonException)
        {
            return null;
        }
    }
}
