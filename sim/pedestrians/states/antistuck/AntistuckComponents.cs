namespace Streethaul.Sim.Pedestrians;

/// <summary>Enabled while a pedestrian whom a car touches has no place to escape to yet.</summary>
public struct AntistuckActivateTag;

/// <summary>Enabled when the pedestrian is clear of the car.</summary>
public struct AntistuckDeactivateTag;

/// <summary>How a pedestrian escapes from a car that touches him.</summary>
public struct AntistuckDestinationComponent
{
    /// <summary>World time, in seconds.</summary>
    public float ActivateTimestamp;
    public Vector3 Destination;

    // Direction away from the car, along the ground.
    public Vector3 DstDirection;
    public Quaternion DstRotation;

    // The pedestrian's state before the escape.
    public ActionState PreviousActionState;
    public ActionState PreviousFlags;

    /// <summary>Whether the pedestrian has turned away from the car.</summary>
    public bool RotationComplete;

    /// <summary>
    /// World time in seconds at which the escape began. A path round cars consists of several parts, and each is planned anew.
    /// </summary>
    public float BeginTimestamp;
}
