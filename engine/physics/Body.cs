using System.Numerics;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Streethaul.Engine;

/// <summary>
/// Lets its object, with all colliders on and under it, move by the laws of physics. Inside FixedStep the transform is where
/// the last step left it; in the rest of the frame it is drawn between the last two steps. A transform moved by hand moves
/// the body with it.
/// </summary>
public sealed class Body : Component
{
    float mass = 1;
    float linearDamping, angularDamping, gravityFactor = 1;
    Vector3 centerOfMass, velocity, angularVelocity;
    bool isKinematic, isSimulated = true, isLed;
    (Vector3 Position, Quaternion Rotation)? move;

    internal readonly BodyPose Pose = new();
    internal readonly List<SuspensionWheel> Wheels = [];
    internal readonly List<Body> Joined = [];
    internal RigidBody? Rigid { get; private set; }
    internal bool HasNewShapes { get; set; }

    /// <summary>Kept while the body is out of the simulation; null before its colliders were put together.</summary>
    internal (List<RigidBodyShape> Parts, Vector3 Size)? Shapes { get; set; }
    internal int Index { get; set; }

    /// <summary>How many bodies are above this one.</summary>
    internal int Depth { get; private set; }

    /// <summary>Hangs on the body above it: what is drawn takes only its turn, because hard hits pull joints apart for a moment.</summary>
    internal bool IsLimb { get; private set; }

    /// <summary>Bodies that hang on this one, or that it hangs on.</summary>
    public IReadOnlyList<Body> Partners => Joined;

    /// <summary>Kilograms.</summary>
    public float Mass
    {
        get => mass;
        set
        {
            mass = value;
            HasNewShapes = true;
        }
    }

    /// <summary>In the object's own space.</summary>
    public Vector3 CenterOfMass
    {
        get => centerOfMass;
        set
        {
            centerOfMass = value;
            HasNewShapes = true;
        }
    }

    /// <summary>Moves only as it is told to and pushes everything away.</summary>
    public bool IsKinematic
    {
        get => isKinematic;
        set
        {
            isKinematic = value;
            if (Rigid is not null)
                Rigid.MotionType = value ? MotionType.Kinematic : MotionType.Dynamic;
        }
    }

    /// <summary>
    /// False takes the body out of the simulation: nothing touches it, no ray finds it, and only its transform moves it. Cheap
    /// enough to switch many each second.
    /// </summary>
    public bool IsSimulated
    {
        get => isSimulated;
        set
        {
            if (isSimulated == value)
                return;
            isSimulated = value;
            if (Object is { IsDestroyed: false })
                PhysicsWorld.Of(Host).Bodies.Queue(this);
        }
    }

    /// <summary>Part of the velocity that is lost in a second, as long as steps are short.</summary>
    public float LinearDamping
    {
        get => linearDamping;
        set
        {
            linearDamping = value;
            ApplyDamping();
        }
    }

    public float AngularDamping
    {
        get => angularDamping;
        set
        {
            angularDamping = value;
            ApplyDamping();
        }
    }

    /// <summary>How strongly the world's gravity pulls: 0 lets the body float.</summary>
    public float GravityFactor
    {
        get => gravityFactor;
        set
        {
            gravityFactor = value;
            if (Rigid is not null)
                Rigid.AffectedByGravity = value == 1;
        }
    }

    /// <summary>Whatever pushes the body. Kinematic bodies go where they are told to all the same.</summary>
    public FrozenAxes Frozen { get; set; }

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
            if (Rigid is not null)
                Rigid.Velocity = value.ToJitter();
        }
    }

    /// <summary>Radians a second about the world's axes.</summary>
    public Vector3 AngularVelocity
    {
        get => Rigid?.AngularVelocity.ToVector() ?? angularVelocity;
        set
        {
            angularVelocity = value;
            if (Rigid is not null)
                Rigid.AngularVelocity = value.ToJitter();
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
        if (Rigid is not null)
            Rigid.ApplyImpulse(impulse.ToJitter(), worldPoint.ToJitter());
        else
            velocity += impulse / mass;
    }

    /// <summary>Newtons that act for one fixed step. Call it in each step for as long as they push.</summary>
    public void AddForce(Vector3 force) => AddImpulse(force * Host.Time.FixedDelta);
    public void AddForce(Vector3 force, Vector3 worldPoint) => AddImpulse(force * Host.Time.FixedDelta, worldPoint);

    /// <summary>How heavy the body feels when it is pushed there in that direction: a push far from its centre also turns it.</summary>
    public float EffectiveMass(Vector3 worldPoint, Vector3 direction)
    {
        if (Rigid is null)
            return mass;
        var lever = Vector3.Cross(worldPoint - WorldCenterOfMass, direction).ToJitter();
        var turned = JVector.Transform(lever, Rigid.Data.InverseInertiaWorld.ToMatrix());
        return 1 / (1 / mass + JVector.Dot(lever, turned));
    }

    /// <summary>Puts transform and body there at once, without a glide between the two places.</summary>
    public void Place(Vector3 position, Quaternion rotation)
    {
        Transform.Place(position, rotation);
        Pose.TakeFrom(this);
    }

    /// <summary>
    /// Has the next step begin there. What is drawn glides to the new place, and a kinematic body pushes what is in its way.
    /// </summary>
    public void MoveTo(Vector3 position, Quaternion rotation) => move = (position, Quaternion.Normalize(rotation));

    /// <summary>Where the next step begins.</summary>
    public (Vector3 Position, Quaternion Rotation) Next => move ?? (Position, Rotation);

    // ---- wheels ----

    float substepThreshold = 5;
    (int Below, int Above) substeps = (4, 4);

    internal void SetWheelSubsteps(float thresholdSpeed, int below, int above)
    {
        substepThreshold = thresholdSpeed;
        substeps = (below, above);
    }

    internal int WheelSubstepsAt(float speed) => speed < substepThreshold ? substeps.Below : substeps.Above;

    // ---- with the solver ----

    internal bool PassesThrough(object? other) => other is Body body && Joined.Contains(body);

    void ApplyDamping()
    {
        if (Rigid is null)
            return;
        var step = Host.Time.FixedDelta;
        Rigid.Damping = (Math.Clamp(linearDamping * step, 0, 1), Math.Clamp(angularDamping * step, 0, 1));
    }

    internal void BeginStep(float seconds)
    {
        if (gravityFactor is not (0 or 1) && !isKinematic && Rigid!.IsActive)
            Velocity += PhysicsWorld.Of(Host).Gravity * (gravityFactor * seconds);
        if (move is { } to)
            Move(to.Position, to.Rotation, seconds);
        else if (isLed)
            StandStill();
        move = null;
    }

    /// <summary>The solver knows no frozen axes, so what it did along them is taken back.</summary>
    internal void EndStep()
    {
        if (Frozen == FrozenAxes.None || isKinematic || !Rigid!.IsActive)
            return;
        var along = Free(FrozenAxes.PositionX);
        var about = Free(FrozenAxes.RotationX);
        Velocity *= along;
        AngularVelocity *= about;
        var turn = (Rigid.Orientation.ToQuaternion() * Quaternion.Inverse(Rotation)).ToRotationVector() * about;
        var start = WorldCenterOfMass;
        Rigid.Position = (start + (Rigid.Position.ToVector() - start) * along).ToJitter();
        Rigid.Orientation = Quaternion.Normalize(Rotations.FromVector(turn) * Rotation).ToJitter();
    }

    /// <summary>1 for each of the three axes that isn't frozen.</summary>
    Vector3 Free(FrozenAxes x)
    {
        float One(int axis) => ((int)Frozen & (int)x << axis) == 0 ? 1 : 0;
        return new Vector3(One(0), One(1), One(2));
    }

    void Move(Vector3 position, Quaternion rotation, float seconds)
    {
        if (isKinematic)
        {
            isLed = true;
            AngularVelocity = (rotation * Quaternion.Inverse(Rotation)).ToRotationVector() / seconds;
            Velocity = (position + Vector3.Transform(centerOfMass, rotation) - WorldCenterOfMass) / seconds;
            return;
        }
        Pose.GoOnFrom(position, rotation);
        Rigid!.Orientation = rotation.ToJitter();
        Rigid.Position = WorldCenterOfMass.ToJitter();
    }

    /// <summary>A kinematic body would glide on after its last move.</summary>
    void StandStill()
    {
        isLed = false;
        if (!isKinematic)
            return;
        Velocity = Vector3.Zero;
        AngularVelocity = Vector3.Zero;
    }

    internal void Enter(RigidBody rigid)
    {
        Rigid = rigid;
        rigid.Tag = this;
        FindAbove();
        ApplyDamping();
        rigid.AffectedByGravity = gravityFactor == 1;
        rigid.MotionType = isKinematic ? MotionType.Kinematic : MotionType.Dynamic;
        Pose.TakeFrom(this);
        rigid.Velocity = velocity.ToJitter();
        rigid.AngularVelocity = angularVelocity.ToJitter();
        if (Shapes is null)
            HasNewShapes = true;
    }

    void FindAbove()
    {
        Depth = 0;
        IsLimb = false;
        for (var above = Transform.Parent?.Object.GetInParents<Body>(); above is not null; above =
            above.Transform.Parent?.Object.GetInParents<Body>())
        {
            if (Depth++ == 0)
                IsLimb = Joined.Contains(above);
        }
    }

    internal void Leave()
    {
        velocity = Velocity;
        angularVelocity = AngularVelocity;
        Rigid = null;
    }

    protected internal override void Attached() => PhysicsWorld.Of(Host).Bodies.Queue(this);
    protected internal override void ActivityChanged(bool active) => PhysicsWorld.Of(Host).Bodies.Queue(this);
    protected internal override void Detached() => PhysicsWorld.Of(Host).Bodies.Remove(this);
}
