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
        texts = file.Read(static text => JsonSerializer.Deserialize<Dictionary<string, string?>>(text)) ?? [];
    }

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
}
