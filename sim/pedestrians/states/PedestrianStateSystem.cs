/*
 * Applies the requests in NextStateComponent to StateComponent, chunk by chunk in parallel.
 * HandleRequest first takes away added states, then either renews the mask of states that may
 * follow or lets Apply check and carry out the request. SetMainState derives the movement from the
 * main and added states, and ChangeMovement turns a changed movement into speed and tags.
 */
namespace Streethaul.Sim.Pedestrians;

/// <summary>Changes the states of pedestrians as requested, one request a frame, and sets their speed.</summary>
[CreatedOnRequest]
[RunsIn<PreEarlyJobGroup>]
public sealed class PedestrianStateSystem : EntitySystem, IChunkJob
{
    readonly Dictionary<ActionState, StateInfo> states = [];
    readonly Dictionary<ActionState, MovementState> movements = [];
    Query people = null!;
    bool isInitialized;

    protected override void OnCreate()
    {
        // Present accepts these tags whether on or off, which is needed because Execute itself
        // switches them on.
        people = Entities.Query()
            .All<StateComponent, NextStateComponent, PedestrianMovementSettings>()
            .Present<HasTargetTag, CrosswalkIdleTag>().Present<IdleTag, MovementStateChangedEventTag>();
        RunsOnlyWith(people);
    }

    /// <summary>Reads the rules once, when the first pedestrians exist. Later changes of the rules have no effect.</summary>
    protected override void OnStartRunning()
    {
        if (isInitialized)
            return;
        isInitialized = true;
        foreach (var chunk in Entities.Query().All<StateData>())
            foreach (var i in chunk)
            {
                var row = chunk.Read<StateData>()[i];
                // If two rows name the same state, the first one read counts.
                states.TryAdd(row.SourceState, new StateInfo { NextStates = row.NextStates, StateType = row.StateType });
            }
        foreach (var chunk in Entities.Query().All<MovementStateActionBindingData>())
            foreach (var i in chunk)
            {
                var row = chunk.Read<MovementStateActionBindingData>()[i];
                movements.TryAdd(row.PedestrianActionState, row.PedestrianMovementState);
            }
    }

    /// <summary>
    /// Chunks run at the same time and share both dictionaries, so Execute and what it calls may
    /// only read them.
    /// </summary>
    protected override void OnUpdate() => people.RunParallel(this);

    public void Execute(Chunk chunk)
    {
        var present = chunk.Write<StateComponent>();
        var requests = chunk.Write<NextStateComponent>();
        var hasTarget = chunk.Enabled<HasTargetTag>();
        var looksOut = chunk.Enabled<CrosswalkIdleTag>();
        foreach (var i in chunk)
        {
            // Set on the request alone, even if the request is then refused.
            if (requests[i].NextActionState is ActionState.WaitForGreenLight or ActionState.CrossingTheRoad)
                looksOut[i] = true;
            if (requests[i].HasNextState && HandleRequest(ref present[i], ref requests[i]))
                hasTarget[i] = true;
            if (present[i].MovementState != present[i].PreviousMovementState)
                ChangeMovement(chunk, i, ref present[i]);
        }
    }

    /// <summary>Handles one request. Returns whether the pedestrian has to head for his target again.</summary>
    bool HandleRequest(ref StateComponent state, ref NextStateComponent next)
    {
        var request = next.NextActionState;
        var removed = state.AdditiveStateFlags & next.RemoveState;
        state.AdditiveStateFlags &= ~removed;
        next.RemoveState = 0;
        var isReset = false;
        // After a removal, even a request for the present state goes through Apply, because the
        // movement must be worked out again. If flight ends while he walks, an allowed request to
        // walk takes him from Running back to Walking.
        if ((state.ActionState & request) != 0 && removed == 0)
            RenewMask(state, ref next);
        else
            isReset = Apply(request, ref state, ref next);
        // The second request moves up for the next frame, whether or not the first was allowed.
        next.NextActionState = next.NextActionState2;
        next.NextActionState2 = ActionState.Default;
        return isReset;
    }

    /// <summary>
    /// Restores the state's own mask if it has been changed since. A mask of 0, which allows
    /// everything, stays, and so does one that may belong to an added state.
    /// </summary>
    void RenewMask(in StateComponent state, ref NextStateComponent next)
    {
        if (state.ActionState == next.NextActionState && next.NextStateFlags != 0 && state.AdditiveStateFlags == 0)
            next.NextStateFlags = states.GetValueOrDefault(next.NextActionState).NextStates;
    }

    bool Apply(ActionState request, ref StateComponent state, ref NextStateComponent next)
    {
        var info = states.GetValueOrDefault(request);
        var isAllowed = next.ForceState || info.StateType == StateType.AdditiveAny || next.CanSwitchState(request);
        next.ForceState = false;
        if (!isAllowed)
        {
            // A refused request becomes Default, which adds no flag, sets no main state and
            // doesn't count as a reset. Copying the present mask makes the assignment below change
            // nothing.
            request = ActionState.Default;
            info.NextStates = next.NextStateFlags;
        }
        // An added state keeps its restrictions when the main state changes, unless the new one has its own.
        if (state.AdditiveStateFlags == 0 || info.NextStates != 0)
            next.NextStateFlags = info.NextStates;
        // ExternalSystem has no case here, so such a request changes only the mask.
        switch (info.StateType)
        {
            case StateType.Additive or StateType.AdditiveAny:
                state.AdditiveStateFlags |= request;
                // Sets the same main state again, so that the movement takes the added one into
                // account.
                SetMainState(ref state, state.ActionState);
                break;
            case StateType.Default:
                SetMainState(ref state, request == ActionState.Reset ? ActionState.MovingToNextTargetPoint : request);
                break;
        }
        return request == ActionState.Reset;
    }

    /// <summary>
    /// Added states are looked up as one combined value, which needs an entry of its own to have an
    /// effect. Running added to CrossingTheRoad turns Walking into Running.
    /// </summary>
    void SetMainState(ref StateComponent state, ActionState main)
    {
        if (main == ActionState.Default)
            return;
        state.ActionState = main;
        state.MovementState = movements.GetValueOrDefault(main);
        // An added state such as running also decides how he walks, but while he waits he stands. Only flight goes on.
        if (state.AdditiveStateFlags != 0
            && (state.MovementState != MovementState.Idle || state.Flees())
            && movements.GetValueOrDefault(state.AdditiveStateFlags) is var added and not MovementState.Default)
            state.MovementState = added;
    }

    static void ChangeMovement(Chunk chunk, int i, ref StateComponent state)
    {
        // Makes both values equal, so that this runs once for each change.
        state.PreviousMovementState = state.MovementState;
        ref var settings = ref chunk.Write<PedestrianMovementSettings>()[i];
        settings.CurrentMovementSpeed = state.MovementState switch
        {
            MovementState.Idle => 0,
            MovementState.Running => settings.RunningValue,
            _ => settings.WalkingValue,
        };
        // Must change together with the speed: 1.5 gives 2.25.
        settings.CurrentMovementSpeedSQ = settings.CurrentMovementSpeed * settings.CurrentMovementSpeed;
        if (state.MovementState == MovementState.Idle)
            chunk.SetEnabled<IdleTag>(i, true);
        chunk.SetEnabled<MovementStateChangedEventTag>(i, true);
    }
}
