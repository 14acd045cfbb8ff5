using System.Text.Json;

namespace Streethaul.Engine;

/// <summary>
/// Adds what this game has changed in a record, such as the player's settings, to the file's content. Another running game may have changed
/// the file as well, and a newer version may have written values that this one doesn't know.
/// </summary>
static class MergedRecord
{
    static readonly JsonSerializerOptions indented = new() { WriteIndented = true };

    /// <param name="before">The record as this game has last read or written it.</param>
    /// <param name="now">The record as it is in this game now. Values that it doesn't name stay as they are in the file.</param>
    /// <param name="stored">The record in the file.</param>
    /// <returns>The stored record with the changes of this game.</returns>
    public static byte[] Of(byte[] before, byte[] now, byte[] stored)
    {
        if (TryParse(stored) is not { } result || TryParse(now) is not { } mine)
            return now;
        var old = TryParse(before) ?? [];
        foreach (var (name, value) in mine)
            if (!old.TryGetValue(name, out var earlier) || !JsonElement.DeepEquals(earlier, value))
                result[name] = value;
        return JsonSerializer.SerializeToUtf8Bytes(result, indented);
    }

    /// <summary>Returns null if the text is damaged. If a name occurs twice, its last value counts, as everywhere.</summary>
    static Dictionary<string, JsonElement>? TryParse(byte[] text)
    {
        try
        {
            return JsonSerializer.Deserialize<Dictionary<string, JsonElement>>(PlayerFile.TextOf(text));
        }
        catch (JsonException)
        {
            return null;
        }
    }
}
