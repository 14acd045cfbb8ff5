using Streethaul.Ui;

namespace Streethaul.Content;

/// <summary>
/// Stands at the lower edge of a scene that one looks at or plays with. It says what the scene is for and what the keys do.
/// </summary>
static class HintPanel
{
    public const float Width = 860, Height = 52, Edge = 14;

    /// <summary>Between two entries in a line of keys, and between a key and what it does.</summary>
    const string Apart = "     ", Within = "  ";

    /// <param name="keys">For keyboard and mouse, like "Esc  leave".</param>
    /// <param name="buttons">The same for a gamepad.</param>
    public static SceneObject Add(SceneObject root, string title, string about, string keys, string buttons)
    {
        var panel = root.Panel("Panel", Anchor.Bottom, 0, Edge, Width, Height);
        panel.Get<Image>()!.CatchesPointer = false;
        panel.Text(Headline(title, about), 17, Anchor.Top, 0, 5, Width - 30, 22, align: Anchor.Middle);
        var line = panel.Text("", 14, Anchor.Bottom, 0, 6, Width - 30, 18, Look.Quiet, align: Anchor.Middle, name: "Keys");
        line.Object.Add<KeyHint>(h =>
        {
            h.Key = Mark(keys);
            h.Button = Mark(buttons);
        });
        return panel;
    }

    public static string Headline(string title, string about) => $"<b>{title}</b>{Apart}{about}";

    /// <summary>Beside the panel.</summary>
    public static Button AddLeave(SceneObject root)
    {
        var leave = root.IconButton("Leave", Icons.Leave, Anchor.Bottom, (Width + Height) / 2 + 8, Edge, Height, Height, "Esc", "Menu");
        leave.IsNavigable = false;
        return leave;
    }

    /// <summary>Makes the keys stand out.</summary>
    public static string Mark(string keys) => string.Join(Apart, keys.Split(Apart).Select(static entry =>
    {
        var parts = entry.Split(Within, 2);
        return parts.Length == 2 ? $"<color=#F0F0EB><b>{parts[0]}</b></color>{Within}{parts[1]}" : entry;
    }));
}
