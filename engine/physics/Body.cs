using System.Numerics;
using Jitter2.Dynamics;

namespace Streethaul.Engine;

/// <summary>
/// Lets its object, with all colliders on and under it, move by the laws of physics. Inside FixedStep the transform is where
/// the last step left it; in the rest of the frame it is drawn between the last two steps. A transform moved by hand moves
/// the body with it.
/// </summary>
public sealed class Body : Component
{
    float mass = 1;
    Vector3 centerOfMass, velocity, angularVelocity;
    bool isKinematic;

    internal readonly BodyPose Pose = new();
    internal readonly List<SuspensionWheel> Wheels = [];
    internal readonly List<Body> Joined = [];
    internal RigidBody? Rigid { get; private set; }
    internal bool HasNewShapes { get; set; }

    /// <summary>Bodies that hang on this one, or that it hangs on.</summary>
    public IReadOnlyList<Body> Partners => Joined;

    /// <summary>Kilograms.</summary>
    public float Mass { get => mass; set { mass = value; HasNewShapes = true; } }

    /// <summary>In the object's own space.</summary>
    public Vector3 CenterOfMass { get => centerOfMass; set { centerOfMass = value; HasNewShapes = true; } }

    /// <summary>Moves only as it is told to and pushes everything away.</summary>
    public bool IsKinematic
    {
        get => isKinematic;
        set
        {
            isKinematic = value;
            if (Rigid is not null) Rigid.MotionType = value ? MotionType.Kinematic : MotionType.Dynamic;
        }
    }

    /// <summary>Bodies at rest sleep until something touches them.</summary>
    public bool CanSleep { get; set; } = true;

    /// <summary>Begins at rest: it moves when something touches it.</summary>
    public bool SleepsAtFirst { get; set; }

    public float Friction { get; set; } = 0.4f;

    /// <summary>The world solves with the highest numbers that any of its bodies asks for.</summary>
    public int SolverIterations { get; set; } = 6;
    public int SolverVelocityIterations { get; set; } = 4;

    public Vector3 Velocity
    {
        get => Rigid?.Velocity.ToVector() ?? velocity;
        set
        {
            velocity = value;
            if (Rigid is not null) Rigid.Velocity = value.ToJitter();
        }
    }

    /// <summary>Radians a second about the world's axes.</summary>
    public Vector3 AngularVelocity
    {
        get => Rigid?.AngularVelocity.ToVector() ?? angularVelocity;
        set
        {
            angularVelocity = value;
            if (Rigid is not null) Rigid.AngularVelocity = value.ToJitter();
        }
    }

    /// <summary>Where the last step left the object.</summary>
    public Vector3 Position => Pose.IsKnown ? Pose.Position : Transform.Position;
    public Quaternion Rotation => Pose.IsKnown ? Pose.Rotation : Transform.Rotation;
    public Vector3 WorldCenterOfMass => Position + Vector3.Transform(centerOfMass, Rotation);

    public Vector3 PointVelocity(Vector3 worldPoint) => Velocity + Vector3.Cross(AngularVelocity, worldPoint - WorldCenterOfMass);

    /// <summary>Newton seconds at the centre of mass.</summary>
    public void AddImpulse(Vector3 impulse) => AddImpulse(impulse, WorldCenterOfMass);

    public void AddImpulse(Vector3 impulse, Vector3 worldPoint)
    {
        if (Rigid is not null) Rigid.ApplyImpulse(impulse.ToJitter(), worldPoint.ToJitter());
        else velocity += impulse / mass;
    }

    /// <summary>How heavy the body feels when it is pushed there in that direction: a push far from its centre also turns it.</summary>
    public float EffectiveMass(Vector3 worldPoint, Vector3 direction)
    {
        if (Rigid is null) return mass;
        var lever = Vector3.Cross(worldPoint - WorldCenterOfMass, direction).ToJitter();
        var turned = Jitter2.LinearMath.JVector.Transform(lever, Rigid.Data.InverseInertiaWorld.ToMatrix());
        return 1 / (1 / mass + Jitter2.LinearMath.JVector.Dot(lever, turned));
    }

    /// <summary>Puts transform and body there at once, without a glide between the two places.</summary>
    public void Place(Vector3 position, Quaternion rotation)
    {
        Transform.Place(position, rotation);
        Pose.TakeFrom(this);
    }

    // ---- wheels ----

    float substepThreshold = 5;
    (int Below, int Above) substeps = (4, 4);

    internal void SetWheelSubsteps(float thresholdSpeed, int below, int above) => (substepThreshold, substeps) = (thresholdSpeed, (below, above));

    internal int WheelSubstepsAt(float speed) => speed < substepThreshold ? substeps.Below : substeps.Above;

    // ---- with the solver ----

    internal bool PassesThrough(object? other) => other is Body body && Joined.Contains(body);

    internal void Enter(RigidBody rigid)
    {
        Rigid = rigid;
        rigid.Tag = this;
        rigid.Damping = (0, 0);
        rigid.MotionType = isKinematic ? MotionType.Kinematic : MotionType.Dynamic;
        Pose.TakeFrom(this);
        (rigid.Velocity, rigid.AngularVelocity) = (velocity.ToJitter(), angularVelocity.ToJitter());
        HasNewShapes = true;
    }

    internal void Leave()
    {
        (velocity, angularVelocity) = (Velocity, AngularVelocity);
        Rigid = null;
    }

    protected internal override void Attached() => PhysicsWorld.Of(Host).Bodies.Queue(this);
    protected internal override void ActivityChanged(bool active) => PhysicsWorld.Of(Host).Bodies.Queue(this);
    protected internal override void Detached() => PhysicsWorld.Of(Host).Bodies.Remove(this);
}
