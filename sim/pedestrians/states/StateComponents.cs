namespace Streethaul.Sim.Pedestrians;

/// <summary>What a pedestrian is doing. To change it, write a request to <see cref="NextStateComponent"/>.</summary>
public struct StateComponent
{
    public ActionState ActionState;

    /// <summary>States added to the main one, such as fleeing.</summary>
    public ActionState AdditiveStateFlags;
    public MovementState MovementState;

    /// <summary>The movement state for which speed and animation were last set.</summary>
    public MovementState PreviousMovementState;

    /// <summary>Returns the movement for which an animation is played.</summary>
    /// <param name="movesOtherwise">See <see cref="MovesOtherwiseTag"/>.</param>
    public readonly MovementState ShownMovement(bool movesOtherwise) =>
        !movesOtherwise ? MovementState
        : MovementState == MovementState.Idle ? MovementState.Walking
        : MovementState.Idle;
}

/// <summary>Requests a new action state. Any system may write it; the state system handles one request a frame.</summary>
public struct NextStateComponent(ActionState nextActionState)
{
    public ActionState NextActionState = nextActionState;

    /// <summary>The second request, handled after the first.</summary>
    public ActionState NextActionState2;

    /// <summary>The states that may follow the present one; 0 for all.</summary>
    public ActionState NextStateFlags;

    /// <summary>The added states that end when the first request is handled.</summary>
    public ActionState RemoveState;

    /// <summary>Whether the first request is accepted even if the present state doesn't allow it.</summary>
    public bool ForceState;

    public readonly bool HasNextState => NextActionState != ActionState.Default;

    public readonly bool CanSwitchState(ActionState nextState) => NextStateFlags <= 0 || (NextStateFlags & nextState) != 0;
}

/// <summary>Enabled while the pedestrian stands idle.</summary>
public struct IdleTag;

/// <summary>Enabled while the pedestrian waits at a crosswalk, and in his first steps on the road.</summary>
public struct CrosswalkIdleTag;

/// <summary>Enabled when the animation no longer fits the movement. The animation systems disable it.</summary>
public struct MovementStateChangedEventTag;

/// <summary>Enabled while a leader moves the pedestrian instead of the usual systems.</summary>
public struct CustomMovementTag;
