namespace Streethaul.Sim.Pedestrians;

// The rules for action states. Each rule is an entity.

/// <summary>How a new action state changes the present one, and which states may follow it.</summary>
public struct StateData
{
    public ActionState SourceState;

    /// <summary>0 for all states.</summary>
    public ActionState NextStates;
    public StateType StateType;
}

/// <summary>How pedestrians move in an action state.</summary>
public struct MovementStateActionBindingData
{
    public ActionState PedestrianActionState;
    public MovementState PedestrianMovementState;
}

public struct CommonStateData
{
    /// <summary>All states in which pedestrians stand.</summary>
    public ActionState IdleStates;
}
