namespace Streethaul.Sim.Traffic;

/// <summary>
/// How a car moves in this fixed step. Written by <see cref="TrafficProcessMovementDataSystem"/>, applied by
/// the movement system for the car's kind.
/// </summary>
public struct TrafficMovementComponent
{
    public Vector3 LinearVelocity;
    public Vector3 AngularVelocity;
    public Vector3 TargetDirection;

    /// <summary>The car's rotation after this step.</summary>
    public Quaternion CurrentCalculatedRotation;

    /// <summary>Radians, positive to the right.</summary>
    public float SteeringAngle;

    /// <summary>The steering angle before it is smoothed.</summary>
    public float DesiredSteeringAngle;

    /// <summary>Metres per second.</summary>
    public float TargetSpeed;

    /// <summary>1 while the car moves forwards, else -1.</summary>
    public int CurrentMovementDirection;
}

/// <summary>How fast the car can turn at its present speed: the share of the remaining angle by which it turns per second.</summary>
public struct TrafficRotationSpeedComponent
{
    public float Value;
}

/// <summary>Enabled while the car is moved as a rail vehicle or a train, or is being aligned with a place.</summary>
public struct TrafficCustomMovementTag;

/// <summary>Enabled while the car follows its path backwards.</summary>
public struct TrafficBackwardMovementTag;
