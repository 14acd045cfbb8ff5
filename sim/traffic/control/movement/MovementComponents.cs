namespace Streethaul.Sim.Traffic;

/// <summary>
/// How a car moves in this fixed step. Written by
/// <see cref="TrafficProcessMovementDataSystem"/>, carried out by the mover of the car's kind.
/// </summary>
public struct TrafficMovementComponent
{
    public Vector3 LinearVelocity;
    public Vector3 AngularVelocity;
    public Vector3 TargetDirection;

    /// <summary>How the car stands after this step.</summary>
    public Quaternion CurrentCalculatedRotation;

    /// <summary>Radians, positive to the right.</summary>
    public float SteeringAngle;

    /// <summary>The same before it is smoothed.</summary>
    public float DesiredSteeringAngle;

    /// <summary>Metres a second.</summary>
    public float TargetSpeed;

    /// <summary>1 while the car moves forwards, else -1.</summary>
    public int CurrentMovementDirection;
}

/// <summary>How fast the car turns towards its lane at its present speed.</summary>
public struct TrafficRotationSpeedComponent
{
    public float Value;
}

/// <summary>Enabled while rails, an alignment or a train move the car.</summary>
public struct TrafficCustomMovementTag;

/// <summary>Enabled while the car follows its path backwards.</summary>
public struct TrafficBackwardMovementTag;
