namespace Streethaul.Sim;

/// <summary>Lets a loader start the city, and shows how far the start-up is.</summary>
public interface ISceneBootstrap
{
    /// <summary>From 0 to 1.</summary>
    float Progress { get; }

    /// <summary>Raised after all commands, and again after the late initializers.</summary>
    event Action? OnComplete;

    void StartInitilization();
}

/// <summary>Starts the simulation of a scene.</summary>
public abstract class SceneBootstrapBase : SceneComponent, ISceneBootstrap
{
    /// <summary>Each host has its own events, so that two hosts in one process don't receive each other's.</summary>
    sealed class Events
    {
        internal Action? InitStarted, EntityLoaded;
    }

    static Events OfHost => Host.Current!.ServiceOrNew<Events>();

    /// <summary>Raised when a bootstrap wakes.</summary>
    public static event Action? OnInitStarted
    {
        add => OfHost.InitStarted += value;
        remove => OfHost.InitStarted -= value;
    }

    /// <summary>Raised when all initializers have run.</summary>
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

    protected static void RaiseInitStarted() => Tell(OfHost.InitStarted);
    protected static void RaiseEntityLoaded() => Tell(OfHost.EntityLoaded);
    protected void RaiseCompleteBootstrap() => Tell(OnComplete);

    static void Tell(Action? listeners) => Listeners.Tell(listeners, "the start of the city", static listener => listener());
}
