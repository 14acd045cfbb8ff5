namespace Streethaul.Sim.Vehicles.Wheels;

public enum CastType
{
    /// <summary>A ray from the suspension downwards.</summary>
    Ray = 0,

    /// <summary>The wheel's cylinder, which also finds kerbs beside the wheel's centre.</summary>
    Collider = 1,
}

/// <summary>A position and a rotation.</summary>
public struct RigidTransform
{
    public Quaternion Rotation;
    public Vector3 Position;
}

/// <summary>A wheel's properties, which don't change while the car drives.</summary>
public struct Wheel
{
    public Entity VehicleEntity;

    // Metres.
    public float Radius;
    public float Width;

    /// <summary>How far above the ground the wheel's forces act, in metres.</summary>
    public float ApplyImpulseOffset;

    /// <summary>The distance from the suspension's origin to the centre of an unloaded wheel.</summary>
    public float SuspensionLength;

    public float Inertia;
    public float ForwardFrictionValue;
    public float LateralFrictionValue;
    public float BrakeFrictionValue;
    public CastType CastType;

    /// <summary>The layers on which the wheel rolls.</summary>
    public int CastFilter;

    /// <summary>Above 1, the tyre's forces turn farther than the visible wheel.</summary>
    public float PowerSteering;
}

/// <summary>How the wheel is mounted on the car.</summary>
public struct WheelOrigin
{
    /// <summary>The suspension's origin, in the car's space.</summary>
    public RigidTransform Value;

    /// <summary>The position of the wheel's parent in the car's space.</summary>
    public Vector3 Offset;

    /// <summary>-1 for a wheel that is mounted the other way round.</summary>
    public int InversionValue;
}

/// <summary>The wheel's input in this step. Written by <see cref="VehicleToWheelsSystem"/>.</summary>
public struct WheelInput
{
    public Vector3 Up;

    // The suspension's origin, turned by the wheel's steering, in the car's space and in the world.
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

/// <summary>The wheel's impulses on its car, and its rotation. Written by <see cref="WheelSimulationSystem"/>.</summary>
public struct WheelOutput
{
    // The impulses of this step, in newton seconds.
    public Vector3 SuspensionImpulse;
    public Vector3 FrictionImpulse;

    /// <summary>Radians since the wheel was created.</summary>
    public float Rotation;

    /// <summary>Radians a second.</summary>
    public float RotationSpeed;

    /// <summary>The suspension's length in the last step on the ground; 0 before the first contact.</summary>
    public float LastLength;
    public float LateralForce;
    public float LongTransientForce;
}

public struct WheelSuspension
{
    /// <summary>Newtons for each metre of compression and each kilogram of the car.</summary>
    public float Stiffness;

    /// <summary>Newtons for each metre a second at which the spring is compressed.</summary>
    public float Damping;
}

/// <summary>The tyre's grip, by the speed at which it slides, in metres a second.</summary>
public struct WheelFriction
{
    public AnimationCurveBlob Longitudinal;
    public AnimationCurveBlob Lateral;
}

/// <summary>The wheel's share of the driver's input.</summary>
public struct WheelControllable
{
    /// <summary>Radians; 0 for wheels that don't steer.</summary>
    public float MaxSteeringAngle;
    public float DriveRate;
    public float BrakeRate;
    public float HandbrakeRate;
}

/// <summary>In newton metres for each kilogram of the car.</summary>
public struct WheelBrakes
{
    public float BrakeTorque;
    public float HandbrakeTorque;
}
