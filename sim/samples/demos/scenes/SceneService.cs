namespace Streethaul.Sim.Samples.Demos;

/// <summary>
/// Loads another scene while a loading screen is shown. The object survives the change of scenes, and destroys itself afterwards, because
/// the new scene has a scene service of its own.
/// </summary>
public class SceneService : SceneComponent, ISceneService
{
    const int LoadingSceneIndex = SceneList.Loading;

    /// <summary>The progress of a load stops at this value until the scene is shown.</summary>
    const float LoadedShare = 0.9f;

    bool isLoading;
    LoadingScreen? loadingScreen;
    SceneLoad? op;

    public event Action OnSceneUnloaded = delegate { };

    public EntityWorldService? EntityWorldService => Streethaul.Sim.EntityWorldService.Instance;

    public void Construct(IEntityWorldService entityWorldService) { }

    protected override void Wake() => Enabled = false;

    public void LoadScene(int sceneId)
    {
        if (SceneList.Of(Host).NameOf(sceneId) is { } name)
            LoadScene(name);
        else
            Log.Error($"Request scene index {sceneId} not found");
    }

    /// <summary>
    /// Refuses unknown scenes before the loading screen appears, because the player couldn't get back from there. While a scene is being
    /// loaded, further requests are ignored.
    /// </summary>
    public void LoadScene(string sceneName)
    {
        if (isLoading)
            return;
        var loading = SceneList.Of(Host).NameOf(LoadingSceneIndex);
        if (loading is null || !Host.KnowsScene(loading) || !Host.KnowsScene(sceneName))
        {
            Log.Error($"Request scene '{sceneName}' not found");
            return;
        }
        isLoading = true;
        Object.Outlast();
        Enabled = true;
        Host.StartLoad(loading, additive: true).Completed += _ => LoadTarget(sceneName);
    }

    void LoadTarget(string sceneName)
    {
        OnSceneUnloaded();
        loadingScreen = LoadingScreen.Instance;
        op = Host.StartLoad(sceneName);
    }

    protected override void EachFrame()
    {
        if (op is null)
            return;
        if (loadingScreen.Exists())
            loadingScreen.UpdateProgress(op.Progress / LoadedShare);
        if (op.IsDone)
            Object.Destroy();
    }
}
