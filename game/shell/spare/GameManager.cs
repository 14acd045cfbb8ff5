using System.Collections;

namespace Streethaul.Shell;

/// <summary>
/// Starts the services on its object and below it in a fixed order, and
/// then loads the main scene. It is only used in scenes without the hub.
/// </summary>
public sealed class GameManager : Singleton<GameManager>, IServiceLocator
{
    /// <summary>Loaded by the transition service, if there is one.</summary>
    public string mainSceneName = "MainScene";
    readonly Dictionary<Type, IService> services = [];

    public GameManager() => dontDestroy = true;

    public void Register<T>(T service) where T : class, IService => services[typeof(T)] = service;
    public T? GetService<T>() where T : class, IService => (T?)services.GetValueOrDefault(typeof(T));

    public IEnumerator RegisterService<T>(T? service) where T : class, IService
    {
        if (service is null)
            yield break;
        Register(service);
        yield return service.Initialize();
    }

    protected override void FirstFrame() => StartRoutine(StartServices());

    IEnumerator StartServices()
    {
        if (Find<IDependenciesFetcher>() is { } fetcher)
            yield return fetcher.Initialize();
        yield return RegisterService(Find<IQualityManager>());
        yield return RegisterService(Find<ISettingsManager>());
        yield return RegisterService(Find<ITransitionManager>());
        yield return RegisterService(Find<ICameraManager>());
        yield return RegisterService(Find<ICacheManager>());
        yield return RegisterService(Find<IAudioManager>());
        if (mainSceneName != "")
            GetService<ITransitionManager>()?.LoadSceneNoVFXTransition(mainSceneName);
    }

    T? Find<T>() where T : class => Object.GetInChildren<T>().FirstOrDefault();
}

public interface ICacheManager : IService;

public interface ICameraManager : IService;

public interface IDependenciesFetcher : IService;

public interface IQualityManager : IService;

public interface IServiceLocator
{
    void Register<T>(T service) where T : class, IService;
    T? GetService<T>() where T : class, IService;
}

public interface ISettingsManager : IService;

public interface ITransitionManager : IService
{
    void LoadSceneNoVFXTransition(string sceneName);
    void LoadScene(string sceneName);
}

/// <summary>The quality service for scenes without the hub. It only stores a frame rate.</summary>
public sealed class QualityManager : SceneComponent, IQualityManager
{
    public int targetFPS = 45;

    public IEnumerator Initialize()
    {
        yield return null;
    }
}
