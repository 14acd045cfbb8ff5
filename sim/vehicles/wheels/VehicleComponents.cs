namespace Streethaul.Sim.Vehicles.Wheels;

// Cars that are bodies of their own and feel the ground under each wheel. In every fixed step the driver's input becomes torque at the
// wheels, each wheel pushes the body where it last touched the ground, and then feels for the ground again.

/// <summary>What the driver does, as the wheels get it. Written by <see cref="VehicleInputSystem"/>.</summary>
public struct VehicleInput
{
    /// <summary>-1 to 1, scaled by the steering limit.</summary>
    public float Steering;

    /// <summary>-1 to 1; below 0 drives backwards.</summary>
    public float Throttle;
    public float Brake;
    public float Handbrake;
    public ThrottleMode ThrottleMode;
}

public enum ThrottleMode
{
    AccelerationForward = 0,
    AccelerationBackward = 1,
    Braking = 2,
}

public struct VehicleEngine
{
    /// <summary>Newton metres by revolutions a minute.</summary>
    public AnimationCurveBlob Torque;

    /// <summary>How often the engine turns while a wheel turns once.</summary>
    public float TransmissionRate;
}

/// <summary>
/// How the car moved in the last step. While it is disabled, the car gets no input
/// and no push. Written by <see cref="VehicleApplyImpulseSystem"/>.
/// </summary>
public struct VehicleOutput
{
    /// <summary>Of the fastest driven wheel, in radians a second.</summary>
    public float MaxWheelRotationSpeed;

    /// <summary>Metres a second along the car's own axes.</summary>
    public Vector3 LocalVelocity;
}

/// <summary>How the car's tyres hold it, and how its input is taken.</summary>
public struct CustomVehicleData
{
    /// <summary>Newtons at each wheel, for each square metre a second.</summary>
    public float Drag;

    // Forces that keep a braked car from creeping, in newtons and metres a second.
    public bool UseForwardTransientForce;
    public float MinTransientForwardSpeed;
    public float MaxForwardFriction;
    public float ForwardRelaxMultiplier;

    // The same sideways.
    public bool UseLateralTransientForce;
    public float MinTransientLateralSpeed;
    public float MaxLateralFriction;
    public float LateralRelaxMultiplier;

    /// <summary>Share of the steering by metres a second.</summary>
    public AnimationCurveBlob SteeringLimitCurve;
    public bool CustomSteeringLimit;
    public bool LerpInput;
}
