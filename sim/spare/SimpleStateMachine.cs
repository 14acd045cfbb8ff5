namespace Streethaul.Sim.StateMachines;

/// <summary>
/// A state that sets its own result and names the next state for each result. A state that can be entered again must reset its result on
/// entering.
/// </summary>
public class SimpleStateBase : SceneComponent
{
    public Action? OnSuccess;
    public Action? OnFail;
    public Action? OnEnter;
    public Action? OnLeave;
    public SimpleStateBase? nextSuccessState;
    public SimpleStateBase? nextFailState;

    public SimpleStateBase? NextSuccessState => nextSuccessState;
    public SimpleStateBase? NextFailState => nextFailState;
    public StateResult StateResult { get; set; }

    protected override void TurnedOff() => LeaveState();

    public virtual void EnterState() => OnEnter?.Invoke();
    public virtual void LeaveState() => OnLeave?.Invoke();
    public virtual void ProcessSuccess() => OnSuccess?.Invoke();
    public virtual void ProcessFail() => OnFail?.Invoke();
    public virtual void Tick() { }
}

public class DefaultState : SimpleStateBase;

/// <summary>Runs one state after another until there is no next one.</summary>
public class SimpleStateMachine : SceneComponent
{
    public SimpleStateBase? initialState;

    SimpleStateBase? currentState;

    /// <summary>Raised with the new state, or with null after the last one.</summary>
    public event Action<SimpleStateBase?>? StateChanged;

    protected override void FirstFrame()
    {
        currentState = initialState;
        currentState?.EnterState();
    }

    protected override void EachFrame()
    {
        switch (currentState?.StateResult)
        {
            case StateResult.None:
                currentState.Tick();
                break;
            case StateResult.Success:
                currentState.ProcessSuccess();
                GoTo(currentState?.nextSuccessState);
                break;
            case StateResult.Fail:
                currentState.ProcessFail();
                GoTo(currentState?.nextFailState);
                break;
        }
    }

    public void Stop()
    {
        currentState?.LeaveState();
        currentState = null;
    }

    void GoTo(SimpleStateBase? next)
    {
        currentState?.LeaveState();
        currentState = next;
        next?.EnterState();
        StateChanged?.Invoke(next);
    }
}
