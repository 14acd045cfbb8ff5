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

    /// <summary>Direction of the escape, along the ground.</summary>
    public Vector3 DstDirection;

    /// <summary>The rotation with which the pedestrian looks in that direction.</summary>
    public Quaternion DstRotation;

    /// <summary>The pedestrian's main state before the escape.</summary>
    public ActionState PreviousActionState;

    /// <summary>The states that were added to it, such as fleeing.</summary>
    public ActionState PreviousFlags;

    /// <summary>Whether the pedestrian has turned into the direction of the escape.</summary>
    public bool RotationComplete;

    /// <summary>
    /// World time in seconds at which the escape began. A path round cars consists of several parts, and each is planned anew.
    /// </summary>
    public float BeginTimestamp;
}
