namespace Streethaul.Sim.Samples;

public enum KeyEventType
{
    /// <summary>Only in the frame in which the key is pressed.</summary>
    Down = 0,
    Up = 1,

    /// <summary>In every frame while the key is held.</summary>
    Pressing = 2,
}

public interface IKeyListener
{
    void Raise(Key key);
}

/// <summary>The listeners for one kind of key event.</summary>
public abstract class KeyContainerBase
{
    /// <summary>The keys that have listeners, in the order in which they were added.</summary>
    public List<Key> Keys { get; } = [];
    public Dictionary<Key, List<IKeyListener>> KeyListeners { get; } = [];

    public abstract bool Fire(Key key);

    /// <summary>A listener that is added twice is called twice.</summary>
    public void AddListener(IKeyListener listener, Key key)
    {
        if (!Keys.Contains(key))
            Keys.Add(key);
        if (!KeyListeners.TryGetValue(key, out var listeners))
            KeyListeners[key] = listeners = [];
        listeners.Add(listener);
    }

    public void RemoveListener(IKeyListener listener, Key key)
    {
        var listeners = KeyListeners[key];
        listeners.Remove(listener);
        if (listeners.Count == 0)
            Keys.Remove(key);
    }

    internal void RaiseAll()
    {
        for (var i = 0; i < Keys.Count; i++)
        {
            var key = Keys[i];
            if (!Fire(key))
                continue;
            foreach (var listener in KeyListeners[key])
                listener.Raise(key);
        }
    }
}

public sealed class KeyContainerDown : KeyContainerBase
{
    public override bool Fire(Key key) => InputExtension.GetKeyDown(key);
}

public sealed class KeyContainerUp : KeyContainerBase
{
    public override bool Fire(Key key) => InputExtension.GetKeyUp(key);
}

public sealed class KeyContainerPressing : KeyContainerBase
{
    public override bool Fire(Key key) => InputExtension.GetKey(key);
}
