namespace Streethaul.Sim.Samples;

public enum KeyEventType
{
    /// <summary>In the one frame in which the key goes down.</summary>
    Down = 0,
    Up = 1,

    /// <summary>In every frame in which it is held.</summary>
    Pressing = 2,
}

public interface IKeyListener
{
    void Raise(Key key);
}

/// <summary>Who wants to hear of which key, for one kind of event.</summary>
public abstract class KeyContainerBase
{
    /// <summary>Those with a listener, in the order in which they came.</summary>
    public List<Key> Keys { get; } = [];
    public Dictionary<Key, List<IKeyListener>> KeyListeners { get; } = [];

    public abstract bool Fire(Key key);

    /// <summary>A listener that is added twice is told twice.</summary>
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
        for (int i = 0; i < Keys.Count; i++)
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
