namespace Streethaul.Content;

/// <summary>Tells whoever visits a town what there is to see and how he flies, and leads him back to the title.</summary>
static class TownGuide
{
    /// <param name="keys">What else the keyboard and the mouse do here, like "Click  a car".</param>
    public static SceneObject Add(Scene scene, string title, string about, string keys = "")
    {
        var root = scene.Create("Guide");
        root.Add<RectTransform>(r => r.RootLayer = 5).Fill();
        string[] desk = [keys, EyeFlight.Keys, "Esc  leave"], pad = [EyeFlight.Buttons, "Menu  leave"];
        var panel = HintPanel.Add(root, title, about, Line(desk), Line(pad));
        var leave = HintPanel.AddLeave(root);
        (leave.ShortcutKey, leave.ShortcutButton) = (Key.Escape, GamepadButton.Menu);
        leave.Clicked += () => scene.Host.StartLoad(Scenes.Title);
        return panel;
    }

    static string Line(string[] entries) => string.Join("     ", entries.Where(static entry => entry != ""));
}
