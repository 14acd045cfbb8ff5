using System.Text.Json;

namespace Streethaul.Engine;

/// <summary>
/// The player's choices on this machine, saved in one file. Each is a short text with a name. Without a player's folder they are forgotten
/// when the game ends.
/// </summary>
public sealed class Preferences
{
    /// <summary>A removed text is null here, because the file keeps all texts that this record doesn't name.</summary>
    readonly Dictionary<string, string?> texts;
    readonly PlayerFile file;

    Preferences(Host host)
    {
        file = new PlayerFile(host, "choices.json", "Your choices", () => JsonSerializer.Serialize(texts)) { IsRecord = true };
        var stored = file.Read(static text => JsonSerializer.Deserialize<Dictionary<string, JsonElement>>(text)) ?? [];
        texts = stored.ToDictionary(static choice => choice.Key, static choice => TextOf(choice.Value));
        if (stored.Values.All(static value => value.ValueKind is JsonValueKind.String or JsonValueKind.Null))
            return;
        file.Reject("not every choice is a text");
        file.Change();
    }

    /// <summary>Returns null for a value that isn't a text. So it is removed from the file, and stays only in the copy.</summary>
    static string? TextOf(JsonElement value) => value.ValueKind == JsonValueKind.String ? value.GetString() : null;

    public static Preferences Of(Host host) => host.ServiceOrNew(static host => new Preferences(host));

    /// <summary>The text of this name, or null. Setting null removes it.</summary>
    public string? this[string key]
    {
        get => texts.GetValueOrDefault(key);
        set
        {
            if (this[key] == value)
                return;
            texts[key] = value;
            file.Change();
        }
    }

    /// <summary>The names of all texts that begin like this.</summary>
    public string[] NamesFrom(string beginning) => texts
        .Where(text => text.Value is not null && text.Key.StartsWith(beginning, StringComparison.Ordinal))
        .Select(static text => text.Key)
        .ToArray();
}
