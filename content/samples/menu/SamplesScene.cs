using Streethaul.Sim.Samples;

namespace Streethaul.Content.Samples;

/// <summary>The menu that starts all samples. Their list is on the left, and the selected one with its settings on the right.</summary>
static class SamplesScene
{
    const float ListWidth = 420;

    public static void Fill(Scene scene)
    {
        // A session outlasts the change to another scene, so that the player keeps the squad when walking through a door. A game that is
        // started from the menu has to begin without it.
        foreach (var session in scene.Host.FindAll<PlayerSession>().ToArray())
            session.Object.Destroy();
        var root = scene.Create("Menu");
        root.Add<RectTransform>().Fill();
        LoadingCoverTemplate.AddPicture(root);
        var widgets = root.Add<CanvasGroup>();
        var samples = MenuRecords.Of(scene.Host).Scenes;
        var list = SampleList.Add(root, ListWidth, samples);
        var page = SamplePage.Add(root, ListWidth);
        list.Page = page;
        var controller = root.Add<MainMenuSceneSelectionController>(c =>
        {
            c.firstScene = LastSample.Of(scene.Host).Name;
            c.forceMobileConfigs = scene.Host.Input.IsOnSticks;
            c.loadSceneDataConfigs.AddRange(samples);
            c.loadSceneDataConfigsMobile.AddRange(samples);
            c.mainMenuSceneSelectionView = list.Get<MainMenuSceneSelectionView>()!;
            c.mainMenuConfigView = page.Get<MainMenuConfigView>()!;
            c.mainMenuToolbarView = page.Get<MainMenuToolbarView>()!;
            c.mainMenuBottomView = page.Get<MainMenuBottomView>()!;
        });
        page.Controller = controller;
        scene.Create("Start").Add<GameBootstrapper>(b =>
        {
            b.selectionController = controller;
            b.eventSystem = widgets;
        });
    }
}
