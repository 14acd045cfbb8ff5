namespace Streethaul.Sim.Pedestrians;

/// <summary>How a pedestrian moves.</summary>
public enum MovementState
{
    Default = 0,
    Idle = 1,
    Walking = 2,
    Running = 3,
}

/// <summary>How a new action state changes the present one.</summary>
public enum StateType
{
    /// <summary>Replaces the present state.</summary>
    Default = 0,

    /// <summary>Keeps the present state, and only changes which states may follow.</summary>
    ExternalSystem = 1,

    /// <summary>Is added to the present state.</summary>
    Additive = 2,

    /// <summary>Is added to the present state even if it isn't allowed to follow.</summary>
    AdditiveAny = 3,
}
