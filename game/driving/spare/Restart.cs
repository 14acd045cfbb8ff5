namespace Streethaul.Driving;

/// <summary>Loads the running scene again.</summary>
public sealed class Restart : SceneComponent
{
    public void OnRestart()
    {
        if (Host.ActiveScene is { } scene)
            Host.StartLoad(scene.Name);
    }
}
