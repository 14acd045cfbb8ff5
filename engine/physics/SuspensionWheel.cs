using System.Numerics;

namespace Streethaul.Engine;

/// <summary>
/// A wheel on a spring. Its object marks where the wheel's centre is when the spring is pressed in completely. One ray a step
/// finds the ground; <see cref="WheelForces"/> does the rest.
/// </summary>
public sealed class SuspensionWheel : Component
{
    public float Radius = 0.5f;

    /// <summary>How far the wheel can hang below its object.</summary>
    public float Travel = 0.3f;
    public WheelSpring Spring = new(100_000, 10_000);
    public GripCurve ForwardGrip = GripCurve.Forward, SidewaysGrip = GripCurve.Sideways;

    /// <summary>Kilograms, for how quickly it starts and stops turning.</summary>
    public float Mass = 80;

    /// <summary>Newton metres.</summary>
    public float MotorTorque, BrakeTorque;

    /// <summary>Degrees, to the right.</summary>
    public float SteerAngle;

    /// <summary>What the wheel rolls on.</summary>
    public int GroundMask = Layers.Everything;

    public Body? Body { get; private set; }

    /// <summary>Turns a minute, forwards positive.</summary>
    public float Rpm => Spin * (60 / (2 * MathF.PI));

    public bool IsGrounded { get; internal set; }

    /// <summary>Only while <see cref="IsGrounded"/>.</summary>
    public WheelContact Contact { get; internal set; }

    /// <summary>How far the spring is pressed in, metres.</summary>
    public float Compression { get; internal set; }

    internal float Spin, SpinAngle;
    internal WheelGrip Grip;

    /// <summary>Where the wheel itself is, with steering and spin.</summary>
    public void GetWorldPose(out Vector3 position, out Quaternion rotation)
    {
        var mount = Transform.Rotation;
        position = Transform.Position - Vector3.Transform(Vector3.UnitY, mount) * (Travel - Compression);
        rotation = mount * Rotations.Yaw(SteerAngle) * Quaternion.CreateFromAxisAngle(Vector3.UnitX, SpinAngle);
    }

    /// <summary>In how many parts a step turns all wheels of this body: many when slow, where spin changes quickly.</summary>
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

/// <summary>Newton a metre, newton seconds a metre, and the part of the travel at which the spring rests (0: hanging).</summary>
public readonly record struct WheelSpring(float Rate, float Damper, float TargetPosition = 0);

/// <summary>Where a wheel stands, and the load on it in newton.</summary>
public readonly record struct WheelContact(Collider Collider, Vector3 Point, Vector3 Normal, float Force);
