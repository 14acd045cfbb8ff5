namespace Streethaul.Content;

/// <summary>The garage with a developer's buttons beside it. What a button reports is written to the console.</summary>
static class DeveloperPanel
{
    const float Width = 300, RowHeight = 34, Gap = 4;

    public static void Fill(Scene scene)
    {
        ShellScene.Fill(scene, o => o.StopsAt = GameOpening.Stop.Garage);
        var panel = scene.Create("Developer");
        panel.Add<RectTransform>(r => r.RootLayer = 4).Fill();
        var row = 0;
        panel.Add<Game_GameTestUI>(ui => ui.addButton = (text, action) =>
            panel.Button(text, text, 0, Anchor.TopRight, 24, 84 + row++ * (RowHeight + Gap), Width, RowHeight, 15).Clicked += action);
    }
}
