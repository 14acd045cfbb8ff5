namespace Streethaul.Driving;

/// <summary>The phases of a delivery. <see cref="Any"/> stands for every phase, and for the time before the first one.</summary>
public enum TruckState
{
    Any,
    Entry,
    CargoLoading,
    SpawnToPickup,
    Pickup,
    PickupToDestination,
    CargoDropoff,
    Exit,
}

/// <summary>Holds the current phase of the drive.</summary>
public sealed class TruckStateManager : StateManager<TruckState>
{
    public event Action? onTruckEntry;
    public event StateEvent<TruckState> onTruckStateTransitionBegin { add => TransitionBegin += value; remove => TransitionBegin -= value; }
    public event StateEvent<TruckState> onTruckStateChanged { add => Changed += value; remove => Changed -= value; }
    public event StateEvent<TruckState> onTruckStateTransitionEnd { add => TransitionEnd += value; remove => TransitionEnd -= value; }

    /// <summary>The instance of the running drive; null while none is loaded.</summary>
    public static TruckStateManager? instance => Host.Current?.Service<TruckStateManager>() is { IsDestroyed: false } found ? found : null;

    protected override void Wake() => Host.SetService(this);

    protected override void FirstFrame()
    {
        onTruckEntry?.Invoke();
        StartTruckStateTransition(startingState);
    }

    public void StartTruckStateTransition(TruckState target) => StartTransition(target);
}

/// <summary>Lets a button or an event start a phase.</summary>
public sealed class TruckStateSwitch : SceneComponent
{
    public TruckState state;

    /// <summary>Starts the drive's phase <see cref="state"/>. Despite the name, it has nothing to do with the garage.</summary>
    public void SetGarageState() => TruckStateManager.instance?.StartTruckStateTransition(state);
}

public sealed class OnTruckStateChanged : StateRelay<TruckState>
{
    protected override StateManager<TruckState>? FindStates() => TruckStateManager.instance;
}
