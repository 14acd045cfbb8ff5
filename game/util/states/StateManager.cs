using System.Collections;

namespace Streethaul.Util;

public delegate void StateEvent<TState>(TState fromState, TState toState);

/// <summary>
/// Holds the state of a scene, and changes it with a delay before and after. During a change, requests for others are ignored. The
/// enumeration's value 0 stands for any state.
/// </summary>
public abstract class StateManager<TState> : SceneComponent where TState : struct, Enum
{
    public StateTransitions<TState> transitions = new();
    public TState startingState, currentState, previousState;
    public bool transitioning;

    protected event StateEvent<TState>? TransitionBegin, TransitionEnd;

    /// <summary>Raised before <see cref="currentState"/> gets its new value.</summary>
    protected event StateEvent<TState>? Changed;

    protected void StartTransition(TState target)
    {
        if (transitioning || Equals(target, currentState))
            return;
        transitioning = true;
        StartRoutine(Change(target));
    }

    IEnumerator Change(TState target)
    {
        transitions.GetBlend(currentState, target, out var fromDelay, out var toDelay);
        Describe(target, fromDelay, toDelay);
        previousState = currentState;
        yield return null;
        TransitionBegin?.Invoke(previousState, target);
        yield return new WaitSeconds(fromDelay);
        yield return null;
        Changed?.Invoke(previousState, target);
        currentState = target;
        yield return new WaitSeconds(toDelay);
        yield return null;
        transitioning = false;
        TransitionEnd?.Invoke(previousState, target);
    }

    protected virtual void Describe(TState target, float fromDelay, float toDelay) { }

    /// <summary>Adds the three handlers of a relay.</summary>
    internal void Connect(StateEvent<TState> begin, StateEvent<TState> changed, StateEvent<TState> end)
    {
        TransitionBegin += begin;
        Changed += changed;
        TransitionEnd += end;
    }

    internal void Disconnect(StateEvent<TState> begin, StateEvent<TState> changed, StateEvent<TState> end)
    {
        TransitionBegin -= begin;
        Changed -= changed;
        TransitionEnd -= end;
    }
}
