namespace Streethaul.Shell;

/// <summary>Loads a scene, for example when a button is pressed.</summary>
public sealed class TruckSceneLoad : SceneComponent
{
    public string sceneName = "";

    public void LoadScene() => TruckSceneManager.Instance.FadeAndLoadScene(sceneName, showLoadingHint: false);
}
