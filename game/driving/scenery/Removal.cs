/*
 * Holds small, independent components that each act on one trigger: waking, a call to their public
 * method from outside, or a key going down.
 */
namespace Streethaul.Driving;

// What scenes use to leave things out, or to go on to another scene.

public sealed class DestroyASceneObject : SceneComponent
{
    public SceneObject? sceneObjectToDestroy;

    public void DestroyIt()
    {
        sceneObjectToDestroy?.Destroy();
        Destroy();
    }
}

public sealed class DestroySceneObjectOnBuild : SceneComponent
{
    protected override void Wake() => Object.Destroy();
}

public sealed class DestroyThisSceneObject : SceneComponent
{
    public void DestroyThis() => Object.Destroy();
}

public sealed class DisableOnAwake : SceneComponent
{
    protected override void Wake() => Object.SetActive(false);
}

/// <summary>Shows and hides an object with the key H.</summary>
public sealed class ToggleSceneObjectEnable : SceneComponent
{
    public SceneObject? _go;
    /// <summary>
    /// Flipped at each press without asking the object, so it must match the object's state at the
    /// start: if it is true while _go is hidden, the first H sets it to false and _go stays hidden,
    /// and only the second shows it.
    /// </summary>
    public bool _enabled = true;

    protected override void TurnedOn() => Host.Input.Happened += Hear;
    protected override void TurnedOff() => Host.Input.Happened -= Hear;

    void Hear(InputEvent e)
    {
        if (e is not { Kind: InputKind.KeyDown, Code: (int)Key.H }) return;
        _enabled = !_enabled;
        _go?.SetActive(_enabled);
    }
}

public sealed class LoadSceneByString : SceneComponent
{
    public string sceneName = "";

    public void LoadScene() => Host.StartLoad(sceneName);
}
