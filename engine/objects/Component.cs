namespace Streethaul.Engine;

/// <summary>Data on a scene object. Without callbacks it costs nothing per frame.</summary>
public abstract class Component : EngineObject
{
    protected Component() => List();

    public SceneObject Object { get; internal set; } = null!;
    public Transform Transform => Object.Transform;
    public Host Host => Object.Scene.Host;

    public T? Get<T>() where T : class => Object.Get<T>();

    /// <summary>Takes effect at the end of the frame.</summary>
    public void Destroy() => Host.DestroyAtFrameEnd(this);

    public virtual void DestroyNow()
    {
        if (IsDestroyed)
            return;
        Detached();
        Object.Forget(this);
        MarkDestroyed();
    }

    /// <summary>Called when the component joins its object, so that a renderer or collider can list itself with its world.</summary>
    protected internal virtual void Attached() { }

    /// <summary>Called when the component leaves its object for good.</summary>
    protected internal virtual void Detached() { }

    /// <summary>Called when the object above becomes active or inactive, also for components without other callbacks.</summary>
    protected internal virtual void ActivityChanged(bool active) { }

    /// <summary>Called when the object moved to another layer.</summary>
    protected internal virtual void LayerChanged() { }
}
