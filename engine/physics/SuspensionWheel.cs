using System.Numerics;

namespace Streethaul.Engine;

/// <summary>
/// A wheel on a spring. The position of its object is the wheel's centre when the spring is fully compressed. One ray in each step finds
/// the ground; <see cref="WheelForces"/> calculates the forces.
/// </summary>
public sealed class SuspensionWheel : Component
{
    public float Radius = 0.5f;

    /// <summary>How far the wheel can hang below its object, in metres.</summary>
    public float Travel = 0.3f;
    public WheelSpring Spring = new(100_000, 10_000);
    public GripCurve ForwardGrip = GripCurve.Forward, SidewaysGrip = GripCurve.Sideways;

    /// <summary>The wheel's mass in kilograms. It decides how quickly the wheel starts and stops turning.</summary>
    public float Mass = 80;

    public float MotorTorque, BrakeTorque; // newton metres

    /// <summary>The steering angle in degrees; positive is to the right.</summary>
    public float SteerAngle;

    /// <summary>The layers on which the wheel can roll.</summary>
    public int GroundMask = Layers.Everything;

    public Body? Body { get; private set; }

    /// <summary>Revolutions per minute; positive is forwards.</summary>
    public float Rpm => Spin * (60 / (2 * MathF.PI));

    public bool IsGrounded { get; internal set; }

    /// <summary>The contact with the ground. It is valid only while <see cref="IsGrounded"/>.</summary>
    public WheelContact Contact { get; internal set; }

    /// <summary>How far the spring is compressed, in metres.</summary>
    public float Compression { get; internal set; }

    internal float Spin, SpinAngle;
    internal WheelGrip Grip;

    /// <summary>The pose of the wheel itself, with steering and rotation.</summary>
    public void GetWorldPose(out Vector3 position, out Quaternion rotation)
    {
        var mount = Transform.Rotation;
        position = Transform.Position - Vector3.Transform(Vector3.UnitY, mount) * (Travel - Compression);
        rotation = mount * Rotations.Yaw(SteerAngle) * Quaternion.CreateFromAxisAngle(Vector3.UnitX, SpinAngle);
    }

    /// <summary>
    /// Sets into how many parts each step is split for all wheels of this body, below and above a speed in metres per second. More parts
    /// make the wheels' rotation more accurate.
    /// </summary>
    public void SetSubsteps(float thresholdSpeed, int below, int above) => FindBody()?.SetWheelSubsteps(thresholdSpeed, below, above);

    Body? FindBody() => Body ??= Object.GetInParents<Body>();

    internal void Join()
    {
        if (FindBody() is { } body && !body.Wheels.Contains(this))
            body.Wheels.Add(this);
    }

    protected internal override void Attached() => PhysicsWorld.Of(Host).Bodies.Queue(this);

    protected internal override void ActivityChanged(bool active)
    {
        if (active)
            Join();
        else
            Body?.Wheels.Remove(this);
    }

    protected internal override void Detached() => Body?.Wheels.Remove(this);
}

/// <summary>
/// A spring: its stiffness in newtons per metre, its damping in newton seconds per metre, and the share of the travel at which it rests. At
/// 0 the resting wheel hangs down completely.
/// </summary>
public readonly record struct WheelSpring(float Rate, float Damper, float TargetPosition = 0);

/// <summary>The point where a wheel stands on the ground, and the load on it in newtons.</summary>
public readonly record struct WheelContact(Collider Collider, Vector3 Point, Vector3 Normal, float Force);
