/*
 * Builds its panel anew each time it opens and destroys it on closing, so that the panel's
 * existence is the only record of whether the question is open.
 */
namespace Streethaul.Content.Samples;

/// <summary>Asks the player before his town is lost.</summary>
sealed class TownQuestion(Scene scene, string text, string keeps, string loses, Action lose)
{
    SceneObject? panel;

    public bool IsOpen => panel.Exists();

    /// <summary>Opens the question, or closes it if it is open.</summary>
    public void Switch()
    {
        if (IsOpen)
            Close();
        else
            Open();
    }

    void Close() => panel?.Destroy();

    void Open()
    {
        panel = scene.Create("Lose the town?");
        panel.Add<RectTransform>(static r => r.RootLayer = 30).Fill();
        var box = panel.Panel("Question", Anchor.Middle, 0, 0, 460, 130);
        box.Text(text, 19, Anchor.Top, 0, 20, 440, 30, align: Anchor.Middle);
        AddButton(keeps, -105, isMain: true).Clicked += Close;
        // The panel goes first, since lose may reset the scene or the town.
        AddButton(loses, 105).Clicked += () =>
        {
            Close();
            lose();
        };

        Button AddButton(string name, float x, bool isMain = false)
        {
            var button = box.Button(name, name, 0, Anchor.Bottom, x, 18, 190, 46, isMain: isMain);
            // Keeping the town has the first focus, so a hasty confirmation loses nothing.
            button.HasFirstFocus = isMain;
            return button;
        }
    }
}
