namespace Streethaul.Sim.Pedestrians;

/// <summary>How somebody's body moves.</summary>
public enum MovementState
{
    Default = 0,
    Idle = 1,
    Walking = 2,
    Running = 3,
}

/// <summary>What an action state does to the one before.</summary>
public enum StateType
{
    /// <summary>Replaces it.</summary>
    Default = 0,

    /// <summary>Leaves it alone, and only says what may follow.</summary>
    ExternalSystem = 1,

    /// <summary>Comes on top.</summary>
    Additive = 2,

    /// <summary>Comes on top whatever may follow.</summary>
    AdditiveAny = 3,
}
