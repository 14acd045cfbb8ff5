using Streethaul.Driving;
using Streethaul.Engine;
using Xunit;

namespace Streethaul.Tests.Shell;

public class StateRelayTest
{
    [Fact]
    public void A_relay_reports_only_the_changes_for_which_it_is_set_up()
    {
        using var host = new Host();
        var heard = new List<string>();
        TruckStateManager states = null!;
        host.Load("Drive", s =>
        {
            states = s.Create("States").Add<TruckStateManager>(m => m.startingState = TruckState.SpawnToPickup);
            s.Create("Gate").Add<OnTruckStateChanged>(relay =>
            {
                relay.fromState = TruckState.Any;
                relay.toState = TruckState.Pickup;
                relay.additionalTransitions = [new(TruckState.Pickup, TruckState.Exit)];
                relay.onGarageStateTransitionBegin += () => heard.Add($"begin in {states.currentState}");
                relay.onGarageStateChanged += () => heard.Add("changed");
                relay.onGarageStateTransitionEnd += () => heard.Add($"end in {states.currentState}");
            });
        });
        foreach (var next in new[] { TruckState.Pickup, TruckState.PickupToDestination, TruckState.Pickup, TruckState.Exit })
        {
            host.StepUntil(() => !states.transitioning && states.currentState != TruckState.Any);
            states.Object.GetOrAdd<TruckStateSwitch>().state = next;
            states.Get<TruckStateSwitch>()!.SetGarageState();
        }
        host.StepUntil(() => states.currentState == TruckState.Exit && !states.transitioning);
        Assert.Equal(
            [
                "begin in SpawnToPickup", "changed", "end in Pickup", "begin in PickupToDestination", "changed", "end in Pickup",
                "begin in Pickup", "changed", "end in Exit",
            ], heard);
    }
}
