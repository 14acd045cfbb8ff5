namespace Streethaul.Driving;

/// <summary>Lets a button or an event load another scene.</summary>
public sealed class LoadSceneByString : SceneComponent
{
    public string sceneName = "";

    public void LoadScene() => Host.StartLoad(sceneName);
}
