namespace Streethaul.Sim.Vehicles.Wheels;

public enum CastType
{
    /// <summary>A ray down from the suspension.</summary>
    Ray = 0,

    /// <summary>The wheel's cylinder, which also feels kerbs beside its middle.</summary>
    Collider = 1,
}

/// <summary>A place and how something is turned there.</summary>
public struct RigidTransform
{
    public Quaternion Rotation;
    public Vector3 Position;
}

/// <summary>What a wheel is. Nothing writes it while the car drives.</summary>
public struct Wheel
{
    public Entity VehicleEntity;

    // Metres.
    public float Radius;
    public float Width;

    /// <summary>How far above the ground the wheel pushes the body.</summary>
    public float ApplyImpulseOffset;

    /// <summary>From the suspension's origin to the middle of a wheel that hangs free.</summary>
    public float SuspensionLength;

    public float Inertia;
    public float ForwardFrictionValue;
    public float LateralFrictionValue;
    public float BrakeFrictionValue;
    public CastType CastType;

    /// <summary>Layers on which the wheel rolls.</summary>
    public int CastFilter;

    /// <summary>Above 1, the tyre's forces turn farther than one sees the wheel turn.</summary>
    public float PowerSteering;
}

/// <summary>Where the wheel hangs.</summary>
public struct WheelOrigin
{
    /// <summary>The suspension's origin, in the car's space.</summary>
    public RigidTransform Value;

    /// <summary>Where the wheel's parent stands in the car.</summary>
    public Vector3 Offset;

    /// <summary>-1 for a wheel that is mounted the other way round.</summary>
    public int InversionValue;
}

/// <summary>What reaches the wheel in this step. Written by <see cref="VehicleToWheelsSystem"/>.</summary>
public struct WheelInput
{
    public Vector3 Up;

    // The suspension's origin with the wheel's steering, in the car and in the world.
    public RigidTransform LocalTransform;
    public RigidTransform LocalToWorld;

    /// <summary>The car's mass in kilograms.</summary>
    public float MassMultiplier;

    /// <summary>Newton metres.</summary>
    public float Torque;
    public float Brake;
    public float Handbrake;
}

/// <summary>Where the wheel touches the ground. Written by <see cref="WheelContactSystem"/>.</summary>
public struct WheelContact
{
    public bool IsInContact;
    public Vector3 Point;
    public Vector3 Normal;
    public float CurrentSuspensionLength;
}

/// <summary>The body's velocity where the wheel touches the ground.</summary>
public struct WheelContactVelocity
{
    public Vector3 Value;
}

/// <summary>What the wheel does to its car, and how it spins. Written by <see cref="WheelSimulationSystem"/>.</summary>
public struct WheelOutput
{
    // Newton seconds of this step.
    public Vector3 SuspensionImpulse;
    public Vector3 FrictionImpulse;

    /// <summary>Radians since the wheel was made.</summary>
    public float Rotation;

    /// <summary>Radians a second.</summary>
    public float RotationSpeed;

    /// <summary>The suspension's length in the last step on the ground; 0 for none yet.</summary>
    public float LastLength;
    public float LateralForce;
    public float LongTransientForce;
}

public struct WheelSuspension
{
    /// <summary>Newtons for each metre and kilogram of the car.</summary>
    public float Stiffness;

    /// <summary>Newtons for each metre a second.</summary>
    public float Damping;
}

/// <summary>Grip by the speed at which the tyre slides, in metres a second.</summary>
public struct WheelFriction
{
    public AnimationCurveBlob Longitudinal;
    public AnimationCurveBlob Lateral;
}

/// <summary>The wheel's share of what the driver does.</summary>
public struct WheelControllable
{
    /// <summary>Radians; 0 for wheels that don't steer.</summary>
    public float MaxSteeringAngle;
    public float DriveRate;
    public float BrakeRate;
    public float HandbrakeRate;
}

/// <summary>Newton metres for each kilogram of the car.</summary>
public struct WheelBrakes
{
    public float BrakeTorque;
    public float HandbrakeTorque;
}
