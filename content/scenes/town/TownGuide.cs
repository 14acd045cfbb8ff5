namespace Streethaul.Content;

/// <summary>A panel that tells what can be seen in a town and how to fly, and a button that leads back to the title.</summary>
static class TownGuide
{
    /// <param name="keys">Further keys of this scene, such as "Click  a car".</param>
    /// <param name="buttons">Further gamepad buttons of this scene.</param>
    /// <param name="sights">Places that can't be seen from the start.</param>
    public static SceneObject Add(
        Scene scene,
        string title,
        string about,
        string keys = "",
        string buttons = "",
        IReadOnlyList<Viewpoint>? sights = null)
    {
        var root = scene.Create("Guide");
        root.Add<RectTransform>(r => r.RootLayer = 5).Fill();
        var (tourKeys, tourButtons) = sights is null ? ("", "") : (SightseeingTour.Keys, SightseeingTour.Buttons);
        var allKeys = JoinHints(keys, tourKeys, CameraFlight.Keys, "Esc  leave");
        var allButtons = JoinHints(buttons, tourButtons, CameraFlight.Buttons, "Menu  leave");
        var panel = HintPanel.Add(root, title, about, allKeys, allButtons);
        if (sights is not null)
            SightseeingTour.Add(panel, title, about, sights);
        var leave = HintPanel.AddLeaveButton(root);
        leave.ShortcutKey = Key.Escape;
        leave.ShortcutButton = GamepadButton.Menu;
        leave.Clicked += () => WayBack.LeaveForTitle(scene.Host, scene.Name, "Back to the town");
        return panel;
    }

    static string JoinHints(params string[] hints) => string.Join("     ", hints.Where(static hint => hint != ""));
}
