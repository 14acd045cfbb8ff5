using System.Collections;
using Streethaul.Sim.Samples.Demos;

namespace Streethaul.Sim.Samples;

/// <summary>
/// Starts the scene that was chosen in the menu, with the settings that were changed there. The first half of the progress bar shows the
/// loading of the scene, the second half the start of its city.
/// </summary>
public sealed class GameBootstrapper : SceneComponent
{
    const int MenuScene = SceneList.Menu, LoadingScene = SceneList.Loading;

    /// <summary>The progress of a load stops at this value until the scene may be shown.</summary>
    const float LoadedShare = 0.9f;

    const float ShareOfLoading = 0.5f;

    readonly List<ConfigInjectorData> injectors = [];
    LoadSceneDataConfig loadSceneDataConfig = null!;
    bool isMobile, gameSceneLoaded, injected;
    LoadingScreen? loadingScreen;
    ISceneBootstrap? sceneBootstrap;

    public MainMenuSceneSelectionController selectionController = null!;

    /// <summary>Contains all buttons of the menu. They are disabled while a scene is loaded.</summary>
    public CanvasGroup? eventSystem;

    /// <summary>Whether the log tells which settings were passed to the scene.</summary>
    public bool reportResult;

    protected override void Wake() => selectionController.OnSceneLoad += SelectionController_OnSceneLoad;

    protected override void Removed() => SceneBootstrapBase.OnInitStarted -= SceneBootstrapBase_OnInitStarted;

    /// <summary>Handles one request only. Later ones are ignored, because the loading screen covers the menu by then.</summary>
    void SelectionController_OnSceneLoad(LoadSceneDataConfig loadSceneDataConfig)
    {
        if (!Host.KnowsScene(loadSceneDataConfig.SceneName))
        {
            Log.Error($"GameBootstrapper. There is no scene '{loadSceneDataConfig.SceneName}'.");
            return;
        }
        this.loadSceneDataConfig = loadSceneDataConfig;
        Object.Outlast();
        selectionController.OnSceneLoad -= SelectionController_OnSceneLoad;
        isMobile = selectionController.IsMobile;
        InputPlatform.Of(Host).UsesSticks = isMobile;
        if (eventSystem is not null)
            eventSystem.Interactable = false;
        injectors.AddRange(loadSceneDataConfig.ConfigData.Values.OfType<ConfigInjectorData>());
        Host.StartLoad(SceneHelper.NameFromIndex(LoadingScene), additive: true).Completed += _ => StartRoutine(LoadGameScene());
    }

    IEnumerator LoadGameScene()
    {
        while (loadingScreen is null)
        {
            loadingScreen = LoadingScreen.Instance;
            yield return null;
        }
        SceneBootstrapBase.OnInitStarted += SceneBootstrapBase_OnInitStarted;
        var loading = Host.StartLoad(loadSceneDataConfig.SceneName, additive: true);
        loading.AllowActivation = false;
        loading.Completed += GameScene_Completed;
        while (!loading.IsDone)
        {
            loadingScreen.UpdateProgress(loading.Progress / LoadedShare * ShareOfLoading);
            if (loading.Progress >= LoadedShare)
            {
                loading.AllowActivation = true;
                break;
            }
            yield return null;
        }
        while (!gameSceneLoaded)
            yield return null;
        while (sceneBootstrap is { Progress: < 1 } starting)
        {
            loadingScreen.UpdateProgress(ShareOfLoading + starting.Progress * (1 - ShareOfLoading));
            yield return null;
        }
        Complete();
    }

    void GameScene_Completed(SceneLoad loading)
    {
        var scene = loading.Scene!;
        Host.SetActiveScene(scene);
        var bootstrap = Find<SceneBootstrapBase>(scene);
        if (Find<RuntimeConfigManager>(scene) is { } configs)
            configs.RecreateOnStart = true;
        if (bootstrap is CityBootstrapBase city)
            city.autoBootstrap = false;
        if (!injected)
            Inject();
        StartRoutine(Begin(bootstrap));
    }

    /// <summary>
    /// Starts the city after the scene's first frame. The pools are filled in that frame, and the city takes the player's car from them.
    /// </summary>
    IEnumerator Begin(SceneBootstrapBase? bootstrap)
    {
        yield return null;
        sceneBootstrap = bootstrap;
        bootstrap?.StartInitilization();
        gameSceneLoaded = true;
    }

    static T? Find<T>(Scene scene) where T : class => scene.Roots.SelectMany(static root => root.GetInChildren<T>()).FirstOrDefault();

    /// <summary>The settings are passed on before the scene's services wake, so that all of them use the new values.</summary>
    void SceneBootstrapBase_OnInitStarted()
    {
        injected = true;
        Inject();
    }

    void Inject() => new ConfigInjection(injectors, isMobile, reportResult).Run();

    void Complete()
    {
        SceneBootstrapBase.OnInitStarted -= SceneBootstrapBase_OnInitStarted;
        loadingScreen = null;
        Unload(MenuScene);
        Unload(LoadingScene);
        Object.Destroy();
    }

    void Unload(int index)
    {
        if (Host.Scenes.Find(scene => scene.Name == SceneHelper.NameFromIndex(index)) is { } scene)
            Host.Unload(scene);
    }
}
