namespace Streethaul.Sim.Pedestrians;

/// <summary>Ends the talks that are over, or whose pedestrian does something else by now or is touched by a car.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
public sealed class StopTalkStateSystem : BeginSimulationSystemBase
{
    Query talkers = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        // MovementStateChangedEventTag is enabled when the talk really begins, and stays so until it ends: no system clears it during
        // gestures. So a talk isn't ended before it has begun.
        talkers = Entities.Query().All<TalkComponent, StateComponent, NextStateComponent, MovementStateChangedEventTag>();
        RunsOnlyWith<TalkComponent>();
    }

    protected override void OnUpdate()
    {
        var now = (float)World.Time.ElapsedTime;
        foreach (var chunk in talkers)
        {
            var talks = chunk.Read<TalkComponent>();
            var states = chunk.Read<StateComponent>();
            var requests = chunk.Write<NextStateComponent>();
            var isTouched = chunk.Enabled<HasCollisionTag>();
            foreach (var i in chunk)
                if (IsOver(talks[i], now) || HasMovedOn(states[i]) || isTouched[i])
                    PedestrianInitUtils.DisableTalkState(GetCommandBuffer(), chunk.Entities[i], states[i], ref requests[i]);
        }
    }

    static bool IsOver(in TalkComponent talk, float now) => talk.StopTalkingTime != 0 && talk.StopTalkingTime < now;

    /// <summary>Whether the pedestrian has another state, or moves although he should talk.</summary>
    static bool HasMovedOn(in StateComponent state) =>
        !state.IsDefaltActionState()
        && (!state.HasActionStateFlag(ActionState.Talking)
            || state.IsActionState(ActionState.Talking) && !state.IsMovementState(MovementState.Idle));
}
