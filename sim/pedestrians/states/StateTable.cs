namespace Streethaul.Sim.Pedestrians;

// The rules for states, as entities: one for each row.

/// <summary>What an action state does, and what may follow.</summary>
public struct StateData
{
    public ActionState SourceState;

    /// <summary>0 for everything.</summary>
    public ActionState NextStates;
    public StateType StateType;
}

/// <summary>How the body moves in an action state.</summary>
public struct MovementStateActionBindingData
{
    public ActionState PedestrianActionState;
    public MovementState PedestrianMovementState;
}

public struct CommonStateData
{
    /// <summary>All states in which people stand.</summary>
    public ActionState IdleStates;
}
