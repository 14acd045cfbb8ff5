using System.Collections;

namespace Streethaul.Shell;

/// <summary>The garage's state: the menu, the power wash, or the result of the last job.</summary>
public sealed class GarageStateManager : StateManager<GarageState>
{
    public event Action? onGarageEntry;

    public event StateEvent<GarageState> onGarageStateTransitionBegin
    {
        add => TransitionBegin += value;
        remove => TransitionBegin -= value;
    }

    public event StateEvent<GarageState> onGarageStateChanged { add => Changed += value; remove => Changed -= value; }
    public event StateEvent<GarageState> onGarageStateTransitionEnd { add => TransitionEnd += value; remove => TransitionEnd -= value; }

    /// <summary>The state manager of the loaded garage, or null.</summary>
    public static GarageStateManager? instance =>
        Host.Current?.Service<GarageStateManager>() is { IsDestroyed: false } found ? found : null;

    protected override void Wake() => Host.SetService(this);

    protected override void FirstFrame() => StartRoutine(Enter());

    /// <summary>Switches to the state that the last drive has asked for, or to the starting state.</summary>
    IEnumerator Enter()
    {
        while (Game.Instance is not { initialized: true })
            yield return null;
        onGarageEntry?.Invoke();
        var cache = Game.Instance.Player.playerCacheData;
        if (cache.garageStateSwitch)
            startingState = cache.nextGarageState;
        cache.garageStateSwitch = false;
        StartGarageStateTransition(startingState);
    }

    public void StartGarageStateTransition(GarageState target) => StartTransition(target);

    protected override void Describe(GarageState target, float fromDelay, float toDelay) =>
        Log.Info($"[Garage] Transitioning from {currentState} to {target} with delays: from={fromDelay}, to={toDelay}.");
}
