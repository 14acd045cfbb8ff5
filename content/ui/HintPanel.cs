using Streethaul.Ui;

namespace Streethaul.Content;

/// <summary>
/// A panel at the lower edge of the window. It tells what the scene shows and what the keys do.
/// </summary>
static class HintPanel
{
    public const float Width = 860, Height = 52, Edge = 14;

    /// <summary>Space between two entries in a line of keys.</summary>
    const string EntrySpace = "     ";

    /// <summary>Space between a key and its meaning.</summary>
    const string KeySpace = "  ";

    /// <param name="keys">The keys for keyboard and mouse, such as "Esc  leave".</param>
    /// <param name="buttons">The buttons of a gamepad.</param>
    public static SceneObject Add(SceneObject root, string title, string about, string keys, string buttons)
    {
        var panel = root.Panel("Panel", Anchor.Bottom, 0, Edge, Width, Height);
        panel.Get<Image>()!.CatchesPointer = false;
        panel.Text(Headline(title, about), 17, Anchor.Top, 0, 5, Width - 30, 22, align: Anchor.Middle);
        var line = panel.Text("", 14, Anchor.Bottom, 0, 6, Width - 30, 18, Look.Quiet, align: Anchor.Middle, name: "Keys");
        line.Object.Add<KeyHint>(h =>
        {
            h.Key = HighlightKeys(keys);
            h.Button = HighlightKeys(buttons);
        });
        return panel;
    }

    public static string Headline(string title, string about) => $"<b>{title}</b>{EntrySpace}{about}";

    /// <summary>Adds a button beside the panel that leaves the scene.</summary>
    public static Button AddLeaveButton(SceneObject root)
    {
        var leave = root.IconButton("Leave", Icons.Leave, Anchor.Bottom, (Width + Height) / 2 + 8, Edge, Height, Height, "Esc", "Menu");
        leave.IsNavigable = false;
        return leave;
    }

    /// <summary>Adds tags that make the keys bold and bright.</summary>
    public static string HighlightKeys(string keys) => string.Join(EntrySpace, keys.Split(EntrySpace).Select(static entry =>
    {
        var parts = entry.Split(KeySpace, 2);
        return parts.Length == 2 ? $"<color=#F0F0EB><b>{parts[0]}</b></color>{KeySpace}{parts[1]}" : entry;
    }));
}
