namespace Streethaul.Sim.Pedestrians;

/// <summary>
/// Enabled while a pedestrian who escapes from a car needs a place to go to: at first, and again if cars still block his way there.
/// </summary>
public struct AntistuckActivateTag;

/// <summary>Enabled when the escape is over.</summary>
public struct AntistuckDeactivateTag;

/// <summary>How a pedestrian escapes from a car that touches him.</summary>
public struct AntistuckDestinationComponent
{
    /// <summary>World time in seconds at which the present part of the escape began.</summary>
    public float ActivateTimestamp;
    public Vector3 Destination;

    // Direction of the escape, along the ground.
    public Vector3 DstDirection;
    public Quaternion DstRotation;

    // The pedestrian's state before the escape.
    public ActionState PreviousActionState;
    public ActionState PreviousFlags;

    /// <summary>Whether the pedestrian has turned into the direction of the escape.</summary>
    public bool RotationComplete;

    /// <summary>
    /// World time in seconds at which the escape began. A path round cars consists of several parts, and each is planned anew.
    /// </summary>
    public float BeginTimestamp;
}
