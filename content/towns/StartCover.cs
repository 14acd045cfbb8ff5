using Streethaul.Sim;

namespace Streethaul.Content;

/// <summary>
/// Covers a town until its player, cars and people are there. The loading screen does this too, but it isn't shown when a town is started
/// by its name, or entered through a door of another sample.
/// </summary>
sealed class StartCover : SceneComponent
{
    SceneBootstrapBase start = null!;

    public static void Add(Scene scene, SceneBootstrapBase start)
    {
        var cover = scene.Create("Cover");
        cover.Add<RectTransform>(static r => r.RootLayer = 49).Fill(); // below the loading screen, which shows the progress
        LoadingCoverTemplate.AddPicture(cover);
        cover.Add<CanvasGroup>(static g => g.BlocksPointer = false);
        cover.Add<StartCover>(c => c.start = start);
    }

    protected override void EachFrame()
    {
        if (start.Progress >= 1)
            Object.Destroy();
    }
}
