using System.Numerics;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Streethaul.Engine;

/// <summary>
/// Makes its object, with all colliders on and below it, move by physics. During FixedStep, the transform is the result of
/// the last step; in the rest of the frame it lies between the last two steps, so that movement looks smooth. If code
/// changes the transform, the body follows it.
/// </summary>
public sealed class Body : Component
{
    float mass = 1;
    float linearDamping, angularDamping, gravityFactor = 1;
    Vector3 centerOfMass, velocity, angularVelocity;
    bool isKinematic, isSimulated = true, isMovedByCode, wasAwake;
    (Vector3 Position, Quaternion Rotation)? move;

    internal readonly BodyPose Pose = new();
    internal readonly List<SuspensionWheel> Wheels = [];
    internal readonly List<Body> Joined = [];
    internal RigidBody? Rigid { get; private set; }
    internal bool HasNewShapes { get; set; }

    /// <summary>The body's shapes. They are kept while the body isn't simulated, and are null until they are first built.</summary>
    internal (List<RigidBodyShape> Parts, Vector3 Size)? Shapes { get; set; }
    internal int Index { get; set; }

    /// <summary>The number of bodies above this one in the hierarchy.</summary>
    internal int Depth { get; private set; }

    /// <summary>
    /// Whether a joint connects it to the body above it. Then only its rotation is shown, not its position, since hard
    /// hits pull joints apart for a moment.
    /// </summary>
    internal bool IsLimb { get; private set; }

    /// <summary>The bodies to which joints connect this one.</summary>
    public IReadOnlyList<Body> Partners => Joined;

    /// <summary>The mass in kilograms.</summary>
    public float Mass
    {
        get => mass;
        set
        {
            mass = value;
            HasNewShapes = true;
        }
    }

    /// <summary>The centre of mass in the object's own space.</summary>
    public Vector3 CenterOfMass
    {
        get => centerOfMass;
        set
        {
            centerOfMass = value;
            HasNewShapes = true;
        }
    }

    /// <summary>A kinematic body moves only when code moves it, and pushes everything out of its path.</summary>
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
    /// False takes the body out of the simulation: it doesn't collide, no ray finds it, and only its transform moves it. Switching is
    /// cheap enough for many bodies each second.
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

    /// <summary>How quickly the velocity falls. With 1, about a third of it is left after a second.</summary>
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

    /// <summary>A factor for the world's gravity: 0 lets the body float.</summary>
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

    /// <summary>The axes along and about which nothing can push the body. A kinematic body ignores them.</summary>
    public FrozenAxes Frozen { get; set; }

    /// <summary>Whether the body sleeps while it is at rest, until something touches it. A sleeping body costs no time.</summary>
    public bool CanSleep { get; set; } = true;

    /// <summary>Whether the body is asleep from the start. It then moves only after something has touched it.</summary>
    public bool SleepsAtFirst { get; set; }

    public bool IsAsleep => Rigid is { IsActive: false };

    public float Friction { get; set; } = 0.4f;

    /// <summary>
    /// How many iterations the solver needs to move this body accurately. The highest number of all bodies applies to the whole world.
    /// </summary>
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

    /// <summary>Radians per second about the world's axes.</summary>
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

    /// <summary>The object's position after the last step.</summary>
    public Vector3 Position => Pose.IsKnown ? Pose.Position : Transform.Position;
    public Quaternion Rotation => Pose.IsKnown ? Pose.Rotation : Transform.Rotation;
    public Vector3 WorldCenterOfMass => Position + Vector3.Transform(centerOfMass, Rotation);

    public Vector3 PointVelocity(Vector3 worldPoint) => Velocity + Vector3.Cross(AngularVelocity, worldPoint - WorldCenterOfMass);

    /// <summary>Pushes the centre of mass. The impulse is in newton seconds.</summary>
    public void AddImpulse(Vector3 impulse) => AddImpulse(impulse, WorldCenterOfMass);

    public void AddImpulse(Vector3 impulse, Vector3 worldPoint)
    {
        if (Rigid is not null)
            Rigid.ApplyImpulse(impulse.ToJitter(), worldPoint.ToJitter());
        else
            velocity += impulse / mass;
    }

    /// <summary>Applies a force in newtons for one fixed step. Call it in every step in which the force acts.</summary>
    public void AddForce(Vector3 force) => AddImpulse(force * Host.Time.FixedDelta);
    public void AddForce(Vector3 force, Vector3 worldPoint) => AddImpulse(force * Host.Time.FixedDelta, worldPoint);

    /// <summary>
    /// Lets the body sleep after the next step, unless it touches one that moves. Forces keep a body awake. So code that holds a body in
    /// its place by forces has to call this when it stands still, and then to stop them.
    /// </summary>
    public void Sleep() => Rigid?.SetActivationState(false);

    /// <summary>The mass that a push at this point has to move. It is less than the body's mass if the push also turns the body.</summary>
    public float EffectiveMass(Vector3 worldPoint, Vector3 direction)
    {
        if (Rigid is null)
            return mass;
        var lever = Vector3.Cross(worldPoint - WorldCenterOfMass, direction).ToJitter();
        var turned = JVector.Transform(lever, Rigid.Data.InverseInertiaWorld.ToMatrix());
        return 1 / (1 / mass + JVector.Dot(lever, turned));
    }

    /// <summary>Moves transform and body at once. The jump is visible: nothing is drawn between the two places.</summary>
    public void Place(Vector3 position, Quaternion rotation)
    {
        Transform.Place(position, rotation);
        Pose.TakeFrom(this);
    }

    /// <summary>
    /// Moves the body at the start of the next step. The movement looks smooth, and a kinematic body pushes what is in its path. Does
    /// nothing if the body isn't simulated: otherwise it would jump there as soon as it is simulated again.
    /// </summary>
    public void MoveTo(Vector3 position, Quaternion rotation)
    {
        if (isSimulated)
            move = (position, Quaternion.Normalize(rotation));
    }

    /// <summary>The position and rotation at the start of the next step.</summary>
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
        else if (isMovedByCode)
            Stop();
        move = null;
    }

    internal void EndStep()
    {
        if (wasAwake && IsAsleep)
            DropVelocity();
        wasAwake = !IsAsleep;
        HoldFrozenAxes();
    }

    /// <summary>
    /// Removes the effect of the last forces. A body that has just fallen asleep would seem to move otherwise, and go on when it wakes.
    /// </summary>
    void DropVelocity()
    {
        // Setting the properties instead would wake the body.
        ref var data = ref Rigid!.Data;
        data.Velocity = default;
        data.AngularVelocity = default;
    }

    /// <summary>Undoes the movement along frozen axes, since the solver doesn't know them.</summary>
    void HoldFrozenAxes()
    {
        if (Frozen == FrozenAxes.None || isKinematic || !Rigid!.IsActive)
            return;
        var along = Free(FrozenAxes.PositionX);
        var about = Free(FrozenAxes.RotationX);
        Velocity *= along;
        AngularVelocity *= about;
        var rotation = (Rigid.Orientation.ToQuaternion() * Quaternion.Inverse(Rotation)).ToRotationVector() * about;
        var start = WorldCenterOfMass;
        Rigid.Position = (start + (Rigid.Position.ToVector() - start) * along).ToJitter();
        Rigid.Orientation = Quaternion.Normalize(Rotations.FromVector(rotation) * Rotation).ToJitter();
    }

    /// <summary>For each of the three axes, 0 if it is frozen and 1 otherwise.</summary>
    Vector3 Free(FrozenAxes x)
    {
        float One(int axis) => ((int)Frozen & (int)x << axis) == 0 ? 1 : 0;
        return new Vector3(One(0), One(1), One(2));
    }

    void Move(Vector3 position, Quaternion rotation, float seconds)
    {
        if (isKinematic)
        {
            isMovedByCode = true;
            AngularVelocity = (rotation * Quaternion.Inverse(Rotation)).ToRotationVector() / seconds;
            Velocity = (position + Vector3.Transform(centerOfMass, rotation) - WorldCenterOfMass) / seconds;
            return;
        }
        Pose.ContinueFrom(position, rotation);
        Rigid!.Orientation = rotation.ToJitter();
        Rigid.Position = WorldCenterOfMass.ToJitter();
    }

    /// <summary>Stops a kinematic body after its last move. It would keep its velocity otherwise.</summary>
    void Stop()
    {
        isMovedByCode = false;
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
        var above = Transform.Parent?.Object.GetInParents<Body>();
        IsLimb = above is not null && Joined.Contains(above);
        Depth = 0;
        for (; above is not null; above = above.Transform.Parent?.Object.GetInParents<Body>())
            Depth++;
    }

    internal void Leave()
    {
        velocity = Velocity;
        angularVelocity = AngularVelocity;
        Rigid = null;
        move = null;
    }

    protected internal override void Attached() => PhysicsWorld.Of(Host).Bodies.Queue(this);
    protected internal override void ActivityChanged(bool active) => PhysicsWorld.Of(Host).Bodies.Queue(this);
    protected internal override void Detached() => PhysicsWorld.Of(Host).Bodies.Remove(this);
}
