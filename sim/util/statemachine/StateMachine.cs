namespace Streethaul.Sim.StateMachines;

public enum StateResult
{
    None = 0,
    Success = 1,
    Fail = 2,
}

/// <summary>A state of a <see cref="StateMachine"/>. It lasts until one of its transitions leads to another state.</summary>
public class StateBase : SceneComponent
{
    public Action? OnEnter;
    public Action? OnLeave;
    public List<TransitionInfo> transitions = [];

    public IReadOnlyList<TransitionInfo> Transitions => transitions;

    public virtual void EnterState() => OnEnter?.Invoke();

    /// <summary>May be called twice in a row.</summary>
    public virtual void LeaveState() => OnLeave?.Invoke();
    public virtual void Tick() { }
}

/// <summary>The next state if the condition succeeds, and if it fails. Null means that the state doesn't change.</summary>
public class TransitionInfo
{
    public TransitionCondition? TransitionCondition;
    public StateBase? OnSuccessState;
    public StateBase? OnFailState;
}

/// <summary>A condition that is checked while its state lasts. It sets the result once it succeeds or fails.</summary>
public class TransitionCondition : SceneComponent
{
    public Action? OnEnter;
    public Action? OnLeave;

    public StateResult StateResult { get; set; }

    protected override void TurnedOff() => Leave();

    public virtual void Enter() => OnEnter?.Invoke();

    public virtual void Leave()
    {
        OnLeave?.Invoke();
        StateResult = StateResult.None;
    }

    public virtual void Tick() { }
}

/// <summary>
/// In each frame, makes the first transition that leads to another state. By default, the machine's own object starts inactive.
/// </summary>
public class StateMachine : SceneComponent
{
    public StateBase? initialState;

    public StateBase? InitialState => initialState;
    public StateBase? CurrentState { get; private set; }
    public virtual bool DisableByDefault { get; set; } = true;

    public event Action<StateBase>? StateChanged;

    protected override void Wake()
    {
        if (!CheckForInitialStateExist(showWarning: false))
            Object.Destroy();
        if (DisableByDefault)
            SwitchEnabledState(false);
    }

    protected override void TurnedOn() => CurrentState = initialState;

    protected override void TurnedOff() => LeaveState(CurrentState);

    protected override void EachFrame()
    {
        if (CurrentState is null)
            return;
        CurrentState.Tick();
        foreach (var transition in CurrentState.transitions)
        {
            if (TargetOf(transition) is { } target && target != CurrentState)
            {
                SwitchTo(target);
                return;
            }
            transition.TransitionCondition?.Tick();
        }
    }

    public void SwitchEnabledState(bool isActive)
    {
        if (isActive)
        {
            CurrentState = initialState;
            EnterState(CurrentState);
        }
        else
            LeaveState(CurrentState);
        Object.SetActive(isActive);
    }

    public bool CheckForInitialStateExist(bool showWarning)
    {
        if (!initialState.Exists() && showWarning)
            Log.Info("Add initial state!");
        return initialState.Exists();
    }

    void SwitchTo(StateBase target)
    {
        LeaveState(CurrentState);
        CurrentState = target;
        EnterState(target);
        StateChanged?.Invoke(target);
    }

    static StateBase? TargetOf(TransitionInfo transition) => transition.TransitionCondition?.StateResult switch
    {
        StateResult.Success => transition.OnSuccessState,
        StateResult.Fail => transition.OnFailState,
        _ => null,
    };

    static void EnterState(StateBase? state)
    {
        if (state is null)
            return;
        state.EnterState();
        foreach (var transition in state.transitions)
            transition.TransitionCondition?.Enter();
    }

    static void LeaveState(StateBase? state)
    {
        if (state is null)
            return;
        state.LeaveState();
        foreach (var transition in state.transitions)
            transition.TransitionCondition?.Leave();
    }
}
