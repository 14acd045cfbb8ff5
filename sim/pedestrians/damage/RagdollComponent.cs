namespace Streethaul.Sim.Pedestrians;

/// <summary>How far the fall of a pedestrian has come whom a car has hit.</summary>
public enum RagdollState
{
    /// <summary>He is on his feet, or about to fall.</summary>
    Default = 0,

    /// <summary>He was hit again while he was on the ground.</summary>
    Reactivate = 1,

    /// <summary>He lies on the ground and will get up again.</summary>
    Temporal = 2,

    /// <summary>He gets up.</summary>
    WaitingForGettingUp = 3,

    /// <summary>Has no effect.</summary>
    Dead = 4,
}

/// <summary>How a pedestrian falls. Disabled from his fall until he has got up.</summary>
public struct RagdollComponent
{
    public Vector3 Position;
    public Quaternion Rotation;
    public Vector3 ForceDirection;
    public float ForceMultiplier;
    public bool Activated;
    public int DamageDealerID;
    public int DamageType;

    /// <summary>World time in seconds at which the pedestrian died.</summary>
    public float ActivationTime;

    /// <summary>World time in seconds from which the pedestrian gets up as soon as he has room.</summary>
    public float RecoveryTime;
    public RagdollState RagdolState;
}

/// <summary>Enabled to start the pedestrian's ragdoll, and then until he has got up.</summary>
public struct RagdollActivateEventTag;

/// <summary>Enabled while a pedestrian is on the ground and will get up again.</summary>
public struct TemporaryRagdollTag;

/// <summary>Marks pedestrians whose fall is handled by a system other than <see cref="RagdollSystem"/>.</summary>
public struct CustomRagdollTag;
