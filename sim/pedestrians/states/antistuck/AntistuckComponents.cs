namespace Streethaul.Sim.Pedestrians;

/// <summary>Enabled until somebody whom a car touches knows where to go.</summary>
public struct AntistuckActivateTag;

/// <summary>Enabled when he is clear of it.</summary>
public struct AntistuckDeactivateTag;

/// <summary>The way out from a car that touches somebody.</summary>
public struct AntistuckDestinationComponent
{
    /// <summary>Seconds on the world's clock.</summary>
    public float ActivateTimestamp;
    public Vector3 Destination;

    // Away from the car, on the ground.
    public Vector3 DstDirection;
    public Quaternion DstRotation;

    // What he did before.
    public ActionState PreviousActionState;
    public ActionState PreviousFlags;

    /// <summary>He looks the right way.</summary>
    public bool RotationComplete;
}
