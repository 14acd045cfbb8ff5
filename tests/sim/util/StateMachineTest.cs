/*
 * Drives two kinds of state machines by setting results by hand and stepping the host, then
 * compares what was heard with the expected order. States made by the State helper write each
 * enter and leave into one shared list, so the list shows order as well as number. Tests clear it
 * when they want to ignore earlier steps. A result takes effect only in a later step of the host,
 * so each change is followed by one.
 */
using Streethaul.Engine;
using Streethaul.Sim.StateMachines;
using Xunit;

namespace Streethaul.Tests.Sim;

public sealed class StateMachineTest : IDisposable
{
    readonly Host host = new() { Random = new SeededRandom(1), IsRepeatable = true };
    readonly List<string> heard = [];

    public void Dispose() => host.Dispose();

    /// <summary>
    /// StateBase and SimpleStateBase each have their own callbacks, so both are tried. The
    /// callbacks are set before the first step, so that the first entry is heard too.
    /// </summary>
    T State<T>(Scene scene, string name) where T : SceneComponent, new()
    {
        var state = scene.Create(name).Add<T>();
        if (state is StateBase s)
        {
            s.OnEnter = () => heard.Add($"enter {name}");
            s.OnLeave = () => heard.Add($"leave {name}");
        }
        if (state is SimpleStateBase simple)
        {
            simple.OnEnter = () => heard.Add($"enter {name}");
            simple.OnLeave = () => heard.Add($"leave {name}");
        }
        return state;
    }

    [Fact]
    public void The_first_transition_whose_condition_has_a_result_is_taken_and_all_results_are_reset()
    {
        StateMachine machine = null!;
        TransitionCondition near = null!, far = null!;
        host.Load("Test", scene =>
        {
            var idle = State<StateBase>(scene, "idle");
            var chase = State<StateBase>(scene, "chase");
            var flee = State<StateBase>(scene, "flee");
            near = scene.Create("near").Add<TransitionCondition>();
            far = scene.Create("far").Add<TransitionCondition>();
            idle.transitions.Add(new() { TransitionCondition = near, OnSuccessState = chase });
            // Each transition has a target for only one result: near leads on only after a
            // success, far only after a failure.
            idle.transitions.Add(new() { TransitionCondition = far, OnFailState = flee });
            machine = scene.Create("machine").Add<StateMachine>(m => m.initialState = idle);
        });
        host.Step(0.02f);
        // This machine doesn't start by itself: it is inactive until SwitchEnabledState turns it
        // on.
        Assert.False(machine.Object.IsActive);
        heard.Clear();
        machine.SwitchEnabledState(true);
        near.StateResult = StateResult.Fail; // this transition has no state for a failure
        far.StateResult = StateResult.Fail;
        host.Step(0.02f);
        Assert.Equal(["enter idle", "leave idle", "enter flee"], heard);
        // The result of near is cleared too, although its transition was not taken. A result that
        // stayed could trigger a change when its state is entered again.
        Assert.Equal((StateResult.None, StateResult.None), (near.StateResult, far.StateResult));
    }

    [Fact]
    public void A_machine_without_a_first_state_removes_itself()
    {
        StateMachine machine = null!;
        host.Load("Test", scene => machine = scene.Create("machine").Add<StateMachine>());
        host.Step(0.02f);
        Assert.False(machine.Exists());
    }

    [Fact]
    public void A_simple_machine_runs_until_no_state_follows()
    {
        SimpleStateBase open = null!, close = null!;
        var changes = new List<string?>();
        host.Load("Test", scene =>
        {
            open = State<DefaultState>(scene, "open");
            close = State<DefaultState>(scene, "close");
            // Only a success of open has a follower. Close has none, so its failure ends the
            // machine.
            open.nextSuccessState = close;
            scene.Create("machine").Add<SimpleStateMachine>(m => m.initialState = open).StateChanged += state =>
                changes.Add(state?.Object.Name);
        });
        host.Step(0.02f);
        open.StateResult = StateResult.Success;
        host.Step(0.02f);
        close.StateResult = StateResult.Fail;
        host.Step(0.02f);
        // One more step shows that a finished machine reports nothing further.
        host.Step(0.02f);
        // The entry into the first state is not among the reported changes, and the end is
        // reported as null.
        Assert.Equal(["close", null], changes);
        Assert.Equal(["enter open", "leave open", "enter close", "leave close"], heard);

        // A machine that is stopped leaves its state, and ignores the state's result.
        heard.Clear();
        // The state is used again and must not start with the success from before, or the new
        // machine could leave it before it is stopped.
        open.StateResult = StateResult.None;
        var stopped = open.Object.Scene.Create("stopped").Add<SimpleStateMachine>(m => m.initialState = open);
        host.Step(0.02f);
        stopped.Stop();
        open.StateResult = StateResult.Success;
        host.Step(0.02f);
        // Open still has close as its follower, so a running machine would have added "enter
        // close".
        Assert.Equal(["enter open", "leave open"], heard);
    }
}
