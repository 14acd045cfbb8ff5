namespace Streethaul.Sim.Samples.Demos;

/// <summary>Leads from one scene to another.</summary>
public interface ISceneService
{
    /// <summary>The scenes that are shown now are about to go.</summary>
    event Action OnSceneUnloaded;

    /// <param name="sceneId">A place in the <see cref="SceneList"/>.</param>
    void LoadScene(int sceneId);
    void LoadScene(string sceneName);
}
