namespace Streethaul.Shell;

/// <summary>Changes between the game's scenes behind a fade and the loading screen.</summary>
public sealed class TruckSceneManager : Singleton<TruckSceneManager>
{
    public void FadeAndLoadScene(string sceneName, bool showLoadingHint) => Host.StartLoad(sceneName);
}
