/*
 * Connects to a state manager on the first frame and forwards the begin, change and end of a
 * transition as three events without arguments, but only if the transition fits a configured
 * pattern. If FindStates returns null, nothing is ever raised.
 */
namespace Streethaul.Util;

/// <summary>Reports selected changes of state to scene objects, for animations and effects.</summary>
public abstract class StateRelay<TState> : SceneComponent where TState : struct, Enum
{
    public TState fromState, toState;
    public FromTo<TState>[]? additionalTransitions = [];
    public event Action? onGarageStateTransitionBegin, onGarageStateChanged, onGarageStateTransitionEnd;

    StateManager<TState>? states;

    protected abstract StateManager<TState>? FindStates();

    protected override void FirstFrame()
    {
        states = FindStates();
        states?.Connect(Begin, Change, End);
    }

    protected override void TurnedOff() => states?.Disconnect(Begin, Change, End);

    void Begin(TState from, TState to) => Raise(onGarageStateTransitionBegin, from, to);
    void Change(TState from, TState to) => Raise(onGarageStateChanged, from, to);
    void End(TState from, TState to) => Raise(onGarageStateTransitionEnd, from, to);

    void Raise(Action? action, TState from, TState to)
    {
        // A 0 in a pattern fits every state: with fromState 0 and toState 2, both 1 to 2 and 3 to
        // 2 pass. Several matching patterns still raise the event once.
        if (new FromTo<TState>(fromState, toState).Matches(from, to) || Array.Exists(additionalTransitions ?? [], t => t.Matches(from, to)))
            action?.Invoke();
    }
}
