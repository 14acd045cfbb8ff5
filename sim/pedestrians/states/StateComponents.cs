namespace Streethaul.Sim.Pedestrians;

/// <summary>What somebody is doing. Written by the spawner, and from then on only by the state system.</summary>
public struct StateComponent
{
    public ActionState ActionState;

    /// <summary>What is done besides.</summary>
    public ActionState AdditiveStateFlags;
    public MovementState MovementState;

    /// <summary>For which speed and animation were set last.</summary>
    public MovementState PreviousMovementState;
}

/// <summary>What somebody is asked to do. Any system asks; the state system answers one request a frame.</summary>
public struct NextStateComponent(ActionState nextActionState)
{
    public ActionState NextActionState = nextActionState;

    /// <summary>Waits behind the first request.</summary>
    public ActionState NextActionState2;

    /// <summary>What may follow the present state; 0 for everything.</summary>
    public ActionState NextStateFlags;

    /// <summary>What ends when the first request is answered.</summary>
    public ActionState RemoveState;

    /// <summary>The first request holds whatever may follow.</summary>
    public bool ForceState;

    public readonly bool HasNextState => NextActionState != ActionState.Default;

    public readonly bool CanSwitchState(ActionState nextState) => NextStateFlags <= 0 || (NextStateFlags & nextState) != 0;
}

/// <summary>Enabled while somebody stands idle.</summary>
public struct IdleTag;

/// <summary>Enabled while somebody waits for a car before an unlit crossing.</summary>
public struct CrosswalkIdleTag;

/// <summary>Enabled when somebody's animation no longer fits the movement; the animators disable it.</summary>
public struct MovementStateChangedEventTag;

/// <summary>Enabled while somebody is moved by another system than the usual one.</summary>
public struct CustomMovementTag;
