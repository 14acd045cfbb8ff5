namespace Streethaul.Engine;

/// <summary>Data on a scene object. A component without callbacks costs no time in a frame.</summary>
public abstract class Component : EngineObject
{
    protected Component() => Register();

    public SceneObject Object { get; internal set; } = null!;
    public Transform Transform => Object.Transform;
    public Host Host => Object.Scene.Host;

    public T? Get<T>() where T : class => Object.Get<T>();

    /// <summary>Destroys the component at the end of the frame.</summary>
    public void Destroy() => Host.DestroyAtFrameEnd(this);

    public virtual void DestroyNow()
    {
        if (IsDestroyed)
            return;
        Detached();
        Object.Forget(this);
        MarkDestroyed();
    }

    /// <summary>Called when the component is added to its object. Renderers and colliders then register themselves.</summary>
    protected internal virtual void Attached() { }

    /// <summary>Called when the component is removed from its object.</summary>
    protected internal virtual void Detached() { }

    /// <summary>Called when the object becomes active or inactive, also because of an object above it.</summary>
    protected internal virtual void ActivityChanged(bool active) { }

    /// <summary>Called when the object has been moved to another layer.</summary>
    protected internal virtual void LayerChanged() { }
}
