using System.Collections;

namespace Streethaul.Shell;

public delegate void GarageStateEvent(GarageState fromState, GarageState toState);

/// <summary>Holds the garage's state and changes it with a delay before and after. One change at a time; others are dropped.</summary>
public sealed class GarageStateManager : SceneComponent
{
    public GarageTransitions transitions = new();
    public GarageState startingState, currentState, previousState;
    public bool transitioning;

    public event Action? onGarageEntry;
    public event GarageStateEvent? onGarageStateTransitionBegin;

    /// <summary>Its handlers still read the old <see cref="currentState"/>.</summary>
    public event GarageStateEvent? onGarageStateChanged;
    public event GarageStateEvent? onGarageStateTransitionEnd;

    /// <summary>The garage's, while it is loaded.</summary>
    public static GarageStateManager? instance => Host.Current?.Service<GarageStateManager>() is { IsDestroyed: false } found ? found : null;

    protected override void Wake() => Host.SetService(this);

    protected override void FirstFrame() => StartRoutine(Enter());

    IEnumerator Enter()
    {
        while (Game.Instance is not { initialized: true }) yield return null;
        onGarageEntry?.Invoke();
        var cache = Game.Instance.Player.playerCacheData;
        if (cache.garageStateSwitch) startingState = cache.nextGarageState;
        cache.garageStateSwitch = false;
        StartGarageStateTransition(startingState);
    }

    public void StartGarageStateTransition(GarageState target)
    {
        if (target == currentState || transitioning) return;
        transitioning = true;
        StartRoutine(Change(target));
    }

    IEnumerator Change(GarageState target)
    {
        transitions.GetBlend(currentState, target, out var fromDelay, out var toDelay);
        Log.Info($"[Garage] Transitioning from {currentState} to {target} with delays: from={fromDelay}, to={toDelay}.");
        previousState = currentState;
        yield return null;
        onGarageStateTransitionBegin?.Invoke(previousState, target);
        yield return new WaitSeconds(fromDelay);
        yield return null;
        onGarageStateChanged?.Invoke(previousState, target);
        currentState = target;
        yield return new WaitSeconds(toDelay);
        yield return null;
        transitioning = false;
        onGarageStateTransitionEnd?.Invoke(previousState, target);
    }
}

/// <summary>Lets a button ask for a state.</summary>
public sealed class GarageStateSwitch : SceneComponent
{
    public GarageState state;

    public void SetGarageState() => GarageStateManager.instance?.StartGarageStateTransition(state);
}
