namespace Streethaul.Driving;

/// <summary>Shows or hides an object when the key H is pressed.</summary>
public sealed class ToggleSceneObjectEnable : SceneComponent
{
    public SceneObject? _go;
    public bool _enabled = true;

    protected override void TurnedOn() => Host.Input.Happened += OnInput;
    protected override void TurnedOff() => Host.Input.Happened -= OnInput;

    void OnInput(InputEvent e)
    {
        if (e is not { Kind: InputKind.KeyDown, Code: (int)Key.H })
            return;
        _enabled = !_enabled;
        _go?.SetActive(_enabled);
    }
}
