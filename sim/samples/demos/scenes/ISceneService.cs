namespace Streethaul.Sim.Samples.Demos;

/// <summary>Loads other scenes.</summary>
public interface ISceneService
{
    /// <summary>Raised before the present scenes are unloaded.</summary>
    event Action OnSceneUnloaded;

    /// <param name="sceneId">An index in the <see cref="SceneList"/>.</param>
    void LoadScene(int sceneId);
    void LoadScene(string sceneName);
}
