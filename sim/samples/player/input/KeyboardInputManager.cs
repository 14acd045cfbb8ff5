namespace Streethaul.Sim.Samples;

public interface IKeyboardInputManager
{
    void AddListener(IKeyListener listener, Key key, KeyEventType keyEventType);
    void RemoveListener(IKeyListener listener, Key key, KeyEventType keyEventType);
}

/// <summary>Used for players without a keyboard.</summary>
public sealed class EmptyInputManager : IKeyboardInputManager
{
    public void AddListener(IKeyListener listener, Key key, KeyEventType keyEventType) { }
    public void RemoveListener(IKeyListener listener, Key key, KeyEventType keyEventType) { }
}

/// <summary>In each frame, calls the listeners of the keys that were pressed, are held or were released.</summary>
public sealed class KeyboardInputManager : SceneComponent, IKeyboardInputManager
{
    readonly Dictionary<KeyEventType, KeyContainerBase> containers = [];

    /// <summary>The same containers, in the order in which they call their listeners.</summary>
    KeyContainerBase[] containersList = [];

    public void Construct(IInputSettings inputSettings)
    {
        if (inputSettings.CurrentMobilePlatform)
            Enabled = false;
        Initialize();
    }

    public void AddListener(IKeyListener listener, Key key, KeyEventType keyEventType) =>
        containers[keyEventType].AddListener(listener, key);

    public void RemoveListener(IKeyListener listener, Key key, KeyEventType keyEventType) =>
        containers[keyEventType].RemoveListener(listener, key);

    protected override void EachFrame()
    {
        foreach (var container in containersList)
            container.RaiseAll();
    }

    void Initialize()
    {
        containers.Add(KeyEventType.Down, new KeyContainerDown());
        containers.Add(KeyEventType.Up, new KeyContainerUp());
        containers.Add(KeyEventType.Pressing, new KeyContainerPressing());
        containersList = [.. containers.Values];
    }
}
