namespace Streethaul.Sim.Pedestrians;

/// <summary>Sends people on who have talked long enough, and lets go of those whom something else has torn away.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
public sealed class StopTalkStateSystem : BeginSimulationSystemBase
{
    Query talkers = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        // Raised when the talk begins. While a gesture holds, no animator answers it, so it stays on for as long as somebody talks.
        talkers = Entities.Query().All<TalkComponent, StateComponent, NextStateComponent, MovementStateChangedEventTag>();
        RunsOnlyWith<TalkComponent>();
    }

    protected override void OnUpdate()
    {
        float now = (float)World.Time.ElapsedTime;
        foreach (var chunk in talkers)
        {
            var talks = chunk.Read<TalkComponent>();
            var states = chunk.Read<StateComponent>();
            var requests = chunk.Write<NextStateComponent>();
            foreach (int i in chunk)
                if (IsOver(talks[i], now) || HasMovedOn(states[i]))
                    PedestrianInitUtils.DisableTalkState(GetCommandBuffer(), chunk.Entities[i], states[i], ref requests[i]);
        }
    }

    static bool IsOver(in TalkComponent talk, float now) => talk.StopTalkingTime != 0 && talk.StopTalkingTime < now;

    /// <summary>He does something else, or runs while he would like to talk.</summary>
    static bool HasMovedOn(in StateComponent state) =>
        !state.IsDefaltActionState()
        && (!state.HasActionStateFlag(ActionState.Talking)
            || state.IsActionState(ActionState.Talking) && !state.IsMovementState(MovementState.Idle));
}
