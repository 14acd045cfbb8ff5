namespace Streethaul.Sim;

/// <summary>What a loader knows of the start-up.</summary>
public interface ISceneBootstrap
{
    /// <summary>0 to 1.</summary>
    float Progress { get; }

    /// <summary>Raised when the city lives, and again when the late initializers are done.</summary>
    event Action? OnComplete;

    void StartInitilization();
}

/// <summary>Starts the simulation of a scene.</summary>
public abstract class SceneBootstrapBase : SceneComponent, ISceneBootstrap
{
    /// <summary>Belongs to the host, so that two of them don't hear each other.</summary>
    sealed class Events
    {
        internal Action? InitStarted, EntityLoaded;
    }

    static Events OfHost => Host.Current!.ServiceOrNew<Events>();

    /// <summary>A bootstrap has woken.</summary>
    public static event Action? OnInitStarted
    {
        add => OfHost.InitStarted += value;
        remove => OfHost.InitStarted -= value;
    }

    /// <summary>All initializers have run.</summary>
    public static event Action? OnEntityLoaded
    {
        add => OfHost.EntityLoaded += value;
        remove => OfHost.EntityLoaded -= value;
    }

    public virtual event Action? OnComplete;

    public override int Order => -10000;

    public abstract float Progress { get; protected set; }

    protected override void Wake() => RaiseInitStarted();

    public abstract void StartInitilization();

    protected static void RaiseInitStarted() => OfHost.InitStarted?.Invoke();
    protected static void RaiseEntityLoaded() => OfHost.EntityLoaded?.Invoke();
    protected void RaiseCompleteBootstrap() => OnComplete?.Invoke();
}
