namespace Streethaul.Sim.Pedestrians;

/// <summary>Reads a pedestrian's state and requests new ones, which <see cref="PedestrianStateSystem"/> then sets.</summary>
public static class StateExtensions
{
    /// <summary>
    /// Adds a request if there is room for it and the same state isn't requested yet. The present state has to allow it, or
    /// <paramref name="force"/> to be true.
    /// </summary>
    public static bool TryToSetNextState(this ref NextStateComponent next, ActionState state, bool force = false)
    {
        if (!force && !next.CanSwitchState(state))
            return false;
        if (next.NextActionState == ActionState.Default)
        {
            next.NextActionState = state;
            if (force)
                next.ForceState = true;
            return true;
        }
        if (next.NextActionState == state || next.NextActionState2 != ActionState.Default)
            return false;
        next.NextActionState2 = state;
        return true;
    }

    public static bool TryToSetNextState(this EntityManager entities, Entity entity, ActionState state, bool force = false)
    {
        var next = entities.Read<NextStateComponent>(entity);
        if (!next.TryToSetNextState(state, force))
            return false;
        entities.Write<NextStateComponent>(entity) = next;
        return true;
    }

    /// <summary>Requests a state. If that fails, the pedestrian turns back.</summary>
    public static bool TryToSetNextState(this ref NextStateComponent next, ActionState state, ref DestinationComponent destination)
    {
        if (next.TryToSetNextState(state))
            return true;
        destination = destination.SwapBack();
        return false;
    }

    public static ActionState GetActionState(this EntityManager entities, Entity entity) =>
        entities.Read<StateComponent>(entity).ActionState;

    /// <summary>Whether this state is requested.</summary>
    public static bool HasNextState(this in NextStateComponent next, ActionState state) =>
        state != ActionState.Default && (next.NextActionState == state || next.NextActionState2 == state);

    public static bool HasActionStateFlag(this in StateComponent state, ActionState flags) => (state.ActionState & flags) != 0;

    /// <summary>Whether the pedestrian is in this state or it is requested.</summary>
    /// <param name="checkAnyAdditiveFlag">Whether to return false while another state is added, such as fleeing.</param>
    public static bool HasActionState(
        this in StateComponent state,
        in NextStateComponent next,
        ActionState wanted,
        bool checkAnyAdditiveFlag = false) =>
        (state.ActionState == wanted || next.HasNextState(wanted)) && !(checkAnyAdditiveFlag && state.HasAnyAdditiveStateFlags());

    public static bool IsActionState(this in StateComponent state, ActionState wanted) => state.ActionState == wanted;
    public static bool IsDefaltActionState(this in StateComponent state) => state.ActionState == ActionState.Default;
    public static bool HasAnyAdditiveStateFlags(this in StateComponent state) => state.AdditiveStateFlags != 0;

    /// <summary>Whether the pedestrian flees. Then he stops for nothing, not even at a kerb.</summary>
    public static bool Flees(this in StateComponent state) => (state.AdditiveStateFlags & ActionState.ScaryRunning) != 0;

    public static bool IsMovementState(this in StateComponent state, MovementState wanted) => state.MovementState == wanted;
}
