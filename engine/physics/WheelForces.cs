using System.Numerics;

namespace Streethaul.Engine;

/// <summary>The result for one wheel in this step. It is stored until all wheels have been calculated.</summary>
struct WheelGrip
{
    public Vector3 Impulse;
    public bool IsBehindCenter;
}

/// <summary>
/// Calculates the forces of suspension and tyres on one body for a step. All wheels are calculated with the same velocity before any of
/// them pushes the body. Otherwise the first wheel would do all the braking and pull the truck to its side.
/// </summary>
static class WheelForces
{
    /// <summary>
    /// A wheel that meets a kerb is lifted gradually, with this slope. A real wheel is round and also climbs before its middle is above the
    /// edge.
    /// </summary>
    const float ClimbSlope = 0.6f;

    /// <summary>A wheel is lifted onto a kerb at least at this speed, in metres per second.</summary>
    const float SlowestClimb = 0.4f;

    /// <summary>
    /// Below this speed in metres per second, a tyre brakes even without brakes, so that a standing vehicle doesn't roll away.
    /// </summary>
    const float RestSpeed = 0.2f;

    /// <summary>The force with which a tyre brakes below that speed, as a share of its load.</summary>
    const float RestGrip = 0.02f;

    /// <summary>
    /// The share of the sideways sliding that is cancelled in a step. With all of it, the wheels together would push too far.
    /// </summary>
    const float SidewaysShare = 0.8f;

    public static void Step(PhysicsWorld physics, Body body, float seconds)
    {
        var front = 0;
        var rear = 0;
        foreach (var wheel in body.Wheels)
        {
            FindGround(physics, body, wheel, seconds);
            if (!wheel.IsGrounded)
                continue;
            wheel.Grip.IsBehindCenter =
                Vector3.Dot(wheel.Contact.Point - body.WorldCenterOfMass, Vector3.Transform(Vector3.UnitZ, body.Rotation)) < 0;
            if (wheel.Grip.IsBehindCenter)
                rear++;
            else
                front++;
        }
        foreach (var wheel in body.Wheels)
        {
            if (wheel.IsGrounded)
                Push(physics, body, wheel, seconds, front + rear, wheel.Grip.IsBehindCenter ? rear : front);
            else
                TurnFreely(wheel, seconds);
            wheel.SpinAngle = MathF.IEEERemainder(wheel.SpinAngle + wheel.Spin * seconds, 2 * MathF.PI);
        }
        foreach (var wheel in body.Wheels)
            if (wheel.IsGrounded)
                body.AddImpulse(wheel.Grip.Impulse, wheel.Contact.Point);
    }

    static void FindGround(PhysicsWorld physics, Body body, SuspensionWheel wheel, float seconds)
    {
        var up = Vector3.Transform(Vector3.UnitY, wheel.Transform.Rotation);
        var lift = wheel.Radius * 0.5f;
        var reach = lift + wheel.Travel + wheel.Radius;
        var was = wheel.IsGrounded;
        wheel.IsGrounded = physics.Raycast(wheel.Transform.Position + up * lift, -up, reach, out var hit, wheel.GroundMask, body)
            && Vector3.Dot(hit.Normal, up) > 0.3f;
        if (!wheel.IsGrounded)
        {
            wheel.Compression = Math.Max(0, wheel.Compression - 2 * seconds);
            return;
        }
        var pressed = Math.Min(reach - hit.Distance, wheel.Travel + lift);
        var climb = Math.Max(SlowestClimb, ClimbSlope * body.Velocity.Length()) * seconds;
        wheel.Compression = was ? Math.Min(pressed, wheel.Compression + climb) : pressed;
        wheel.Contact = new WheelContact(hit.Collider, hit.Point, hit.Normal, 0);
    }

    static void Push(PhysicsWorld physics, Body body, SuspensionWheel wheel, float seconds, int allWheels, int neighbours)
    {
        var point = wheel.Contact.Point;
        var normal = wheel.Contact.Normal;
        var velocity = body.PointVelocity(point);
        var load = wheel.Spring.Rate * (wheel.Compression - wheel.Spring.TargetPosition * wheel.Travel)
            - wheel.Spring.Damper * Vector3.Dot(velocity, normal);
        load = Math.Max(0, load);
        wheel.Contact = wheel.Contact with { Force = load };

        var heading = Vector3.Transform(Vector3.UnitZ, wheel.Transform.Rotation * Rotations.Yaw(wheel.SteerAngle));
        var forward = (heading - normal * Vector3.Dot(heading, normal)).Normalized();
        var side = Vector3.Cross(normal, forward);
        // The solver adds gravity before it moves the body. If the tyres ignored that, a parked truck would creep downhill.
        velocity += physics.Gravity * seconds;
        var rolling = Vector3.Dot(velocity, forward);
        var sliding = Vector3.Dot(velocity, side);

        var most = load * seconds;
        var along = TyreSpin.Turn(
            wheel,
            rolling,
            most,
            body.EffectiveMass(point, forward) / allWheels,
            body.WheelSubstepsAt(MathF.Abs(rolling)),
            seconds,
            MathF.Abs(rolling) < RestSpeed ? RestGrip * load * wheel.Radius : 0);
        var slip = MathF.Abs(sliding) / Math.Max(MathF.Abs(rolling), 0.01f);
        var hold = Math.Min(
            MathF.Abs(sliding) * SidewaysShare * body.EffectiveMass(point, side) / neighbours,
            wheel.SidewaysGrip.Evaluate(slip) * most);
        var across = -MathF.Sign(sliding) * hold;

        Share(ref along, ref across, wheel.ForwardGrip.Most(0) * most, wheel.SidewaysGrip.Most(slip) * most);
        wheel.Grip.Impulse = normal * most + forward * along + side * across;
    }

    /// <summary>Limits the grip in both directions together: a tyre that brakes hard has less grip left for steering.</summary>
    static void Share(ref float along, ref float across, float mostAlong, float mostAcross)
    {
        if (mostAlong <= 0 || mostAcross <= 0)
        {
            along = 0;
            across = 0;
            return;
        }
        var use = new Vector2(along / mostAlong, across / mostAcross).Length();
        if (use > 1)
        {
            along /= use;
            across /= use;
        }
    }

    static void TurnFreely(SuspensionWheel wheel, float seconds)
    {
        wheel.Contact = default;
        TyreSpin.Turn(wheel, 0, 0, 1, 1, seconds, 0);
    }
}
