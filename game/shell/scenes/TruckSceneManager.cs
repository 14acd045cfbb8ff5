using System.Collections;

namespace Streethaul.Shell;

/// <summary>
/// Changes between the garage and the drive, with a fade and the loading screen. The shell's scene, which contains the hub, always stays
/// loaded. While no other scene is loaded, an empty scene is the active one.
/// </summary>
public sealed class TruckSceneManager : Singleton<TruckSceneManager>
{
    const float LoadedProgress = 0.8999f;

    /// <summary>
    /// Whether the next scene is loaded while the current one fades out. Otherwise it is loaded once the current one is removed.
    /// </summary>
    public bool PreloadScenes = true;

    /// <summary>In seconds.</summary>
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

    /// <summary>Loads a scene and removes the current one. Ignored while another scene is being loaded.</summary>
    /// <param name="whenCovered">Called when the screen is black, just before the current scene is removed.</param>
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
        // After the drive's scene is loaded, the cover stays until the city is complete.
        if (load.SceneName == GameScene.Garage.ToString() && UILoadingScreen.Instance is { } cover)
            cover.StartRoutine(cover.HideLoading());
        StartRoutine(FadeIn());
    }

    IEnumerator FadeIn()
    {
        yield return Fade(0);
        SetBlocking(false);
    }

    /// <summary>Fades the screen. From the start of the fade-out to the end of the fade-in, the player can't press anything.</summary>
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
