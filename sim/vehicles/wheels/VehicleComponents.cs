namespace Streethaul.Sim.Vehicles.Wheels;

// These cars are physics bodies whose wheels find the ground by casts. In every fixed step the driver's input becomes torque at the
// wheels, each wheel pushes the car at its last contact with the ground, and then looks for the ground again.

/// <summary>The driver's input as the wheels use it. Written by <see cref="VehicleInputSystem"/>.</summary>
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
    /// <summary>Torque in newton metres, by engine speed in revolutions a minute.</summary>
    public AnimationCurveBlob Torque;

    /// <summary>Revolutions of the engine for one revolution of a wheel.</summary>
    public float TransmissionRate;
}

/// <summary>
/// The car's movement in the last step. While this is disabled, the car gets no input
/// and no forces. Written by <see cref="VehicleApplyImpulseSystem"/>.
/// </summary>
public struct VehicleOutput
{
    /// <summary>The rotation speed of the fastest driven wheel, in radians a second.</summary>
    public float MaxWheelRotationSpeed;

    /// <summary>In metres a second, along the car's own axes.</summary>
    public Vector3 LocalVelocity;
}

/// <summary>The car's drag and holding forces, and how its steering input is processed.</summary>
public struct CustomVehicleData
{
    /// <summary>Newtons of drag at each wheel at one metre a second. Drag grows with the square of the speed.</summary>
    public float Drag;

    // ---- the force that keeps a braked car from creeping ----

    public bool UseForwardTransientForce;

    /// <summary>The force acts only below this speed, in metres a second.</summary>
    public float MinTransientForwardSpeed;

    /// <summary>The largest force, in newtons.</summary>
    public float MaxForwardFriction;

    /// <summary>How fast the force grows.</summary>
    public float ForwardRelaxMultiplier;

    // ---- the force that keeps any car from creeping aside ----

    public bool UseLateralTransientForce;

    /// <summary>The force acts only below this speed, in metres a second.</summary>
    public float MinTransientLateralSpeed;

    /// <summary>The largest force, in newtons.</summary>
    public float MaxLateralFriction;

    /// <summary>How fast the force grows.</summary>
    public float LateralRelaxMultiplier;

    // ---- steering ----

    /// <summary>The usable share of the steering angle, by speed in metres a second.</summary>
    public AnimationCurveBlob SteeringLimitCurve;
    public bool CustomSteeringLimit;
    public bool LerpInput;
}
