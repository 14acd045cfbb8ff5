namespace Streethaul.Sim.Pedestrians;

public enum RagdollState
{
    Default = 0,
    Reactivate = 1,
    Temporal = 2,
    WaitingForGettingUp = 3,
    Dead = 4,
}

/// <summary>How somebody falls. Enabled while nobody lies on the ground.</summary>
public struct RagdollComponent
{
    public Vector3 Position;
    public Quaternion Rotation;
    public Vector3 ForceDirection;
    public float ForceMultiplier;
    public bool Activated;
    public int DamageDealerID;
    public int DamageType;

    // Seconds on the world's clock.
    public float ActivationTime;
    public float RecoveryTime;
    public RagdollState RagdolState;
}

/// <summary>Enabled to let somebody fall.</summary>
public struct RagdollActivateEventTag;

/// <summary>Enabled while somebody lies on the ground who will get up again.</summary>
public struct TemporaryRagdollTag;

/// <summary>Falls as another system than the usual one wants it.</summary>
public struct CustomRagdollTag;
