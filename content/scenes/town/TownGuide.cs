namespace Streethaul.Content;

/// <summary>Tells whoever visits a town what there is to see and how he flies, and leads him back to the title.</summary>
static class TownGuide
{
    /// <param name="keys">What else the keyboard and the mouse do here, like "Click  a car".</param>
    /// <param name="buttons">The same for a gamepad.</param>
    /// <param name="sights">What lies elsewhere.</param>
    public static SceneObject Add(
        Scene scene,
        string title,
        string about,
        string keys = "",
        string buttons = "",
        IReadOnlyList<Sight>? sights = null)
    {
        var root = scene.Create("Guide");
        root.Add<RectTransform>(r => r.RootLayer = 5).Fill();
        var (tourKeys, tourButtons) = sights is null ? ("", "") : (SightseeingTour.Keys, SightseeingTour.Buttons);
        string[] desk = [keys, tourKeys, EyeFlight.Keys, "Esc  leave"], pad = [buttons, tourButtons, EyeFlight.Buttons, "Menu  leave"];
        var panel = HintPanel.Add(root, title, about, Line(desk), Line(pad));
        if (sights is not null)
            SightseeingTour.Add(panel, title, about, sights);
        var leave = HintPanel.AddLeave(root);
        leave.ShortcutKey = Key.Escape;
        leave.ShortcutButton = GamepadButton.Menu;
        leave.Clicked += () => scene.Host.StartLoad(Scenes.Title);
        return panel;
    }

    static string Line(string[] entries) => string.Join("     ", entries.Where(static entry => entry != ""));
}
