using System.Collections;

namespace Streethaul.Shell;

/// <summary>
/// Changes between the garage and the drive behind a fade and the loading screen. The shell's scene, in which the hub lives,
/// always stays. While nothing else is loaded, an empty scene is the active one.
/// </summary>
public sealed class TruckSceneManager : Singleton<TruckSceneManager>
{
    const float LoadedProgress = 0.8999f;

    /// <summary>Loads the next scene while the present one goes; off replaces the present one at once.</summary>
    public bool PreloadScenes = true;

    /// <summary>Seconds.</summary>
    public float fadeTime = 0.6f;
    public CanvasGroup? fadeCanvas;
    public string currentLoadingScene = "", previousLoadedScene = "";
    public bool loading;

    Scene? dummyScene;
    Action? beforeLeaving;

    public TruckSceneManager() => dontDestroy = useSceneLoadEvents = true;

    protected override void FirstFrame() => KeepDummyScene();

    protected override void SceneLoaded(Scene scene)
    {
        if (scene.Name == GameScene.DummyScene.ToString())
            return;
        loading = false;
        KeepDummyScene();
    }

    void KeepDummyScene()
    {
        if (PreloadScenes && dummyScene is not { IsLoaded: true })
            dummyScene = Host.Load(GameScene.DummyScene.ToString(), static _ => { }, additive: true);
    }

    /// <summary>Ignored while another load runs.</summary>
    /// <param name="whenCovered">Called when nothing of the present scene is seen any more, just before it goes.</param>
    public void FadeAndLoadScene(string sceneName, bool showLoadingHint, Action? whenCovered = null)
    {
        if (loading)
            return;
        beforeLeaving = whenCovered;
        loading = true;
        currentLoadingScene = sceneName;
        previousLoadedScene = Host.ActiveScene?.Name ?? "";
        var preloads = PreloadScenes && sceneName != previousLoadedScene;
        StartRoutine(preloads ? Preload(Host.ActiveScene) : Replace(Host.ActiveScene));
        if (UILoadingScreen.Instance is { } cover)
            cover.StartRoutine(cover.ShowLoading(showLoadingHint));
    }

    IEnumerator Preload(Scene? previous)
    {
        var load = Host.StartLoad(currentLoadingScene, additive: true);
        load.AllowActivation = false;
        load.Completed += Enter;
        KeepDummyScene();
        Host.SetActiveScene(dummyScene);
        yield return Fade(1);
        Leave(previous);
        while (load.Progress < LoadedProgress && previous is { IsLoaded: true })
            yield return null;
        yield return null;
        load.AllowActivation = true;
    }

    IEnumerator Replace(Scene? previous)
    {
        yield return Fade(1);
        Leave(previous);
        var load = Host.StartLoad(currentLoadingScene, additive: true);
        load.Completed += Enter;
    }

    void Leave(Scene? scene)
    {
        beforeLeaving?.Invoke();
        beforeLeaving = null;
        if (scene is not null && scene != Game.Instance.Object.Scene)
            Host.Unload(scene);
    }

    void Enter(SceneLoad load)
    {
        Host.SetActiveScene(load.Scene);
        // The drive keeps its cover until the city stands.
        if (load.SceneName == GameScene.Garage.ToString() && UILoadingScreen.Instance is { } cover)
            cover.StartRoutine(cover.HideLoading());
        StartRoutine(FadeIn());
    }

    IEnumerator FadeIn()
    {
        yield return Fade(0);
        SetBlocking(false);
    }

    /// <summary>The player can't press anything from the start of the fade-out until the end of the fade-in.</summary>
    IEnumerator Fade(float alpha)
    {
        if (fadeCanvas is not { } canvas)
            yield break;
        SetBlocking(true);
        var isOver = false;
        Host.Tweens.Value(canvas, canvas.Alpha, alpha, fadeTime, a => canvas.Alpha = a).SetRealTime().OnComplete(() => isOver = true);
        while (!isOver)
            yield return null;
    }

    void SetBlocking(bool blocks)
    {
        if (fadeCanvas is { } canvas)
            canvas.BlocksPointer = canvas.Interactable = blocks;
    }
}

/// <summary>Lets a button load a scene.</summary>
public sealed class TruckSceneLoad : SceneComponent
{
    public string sceneName = "";

    public void LoadScene() => TruckSceneManager.Instance.FadeAndLoadScene(sceneName, showLoadingHint: false);
}
