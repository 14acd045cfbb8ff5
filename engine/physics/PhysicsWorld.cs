using System.Numerics;
using Jitter2;

namespace Streethaul.Engine;

/// <summary>
/// The physics of one host. It steps after all FixedStep calls, and then reports contacts and triggers. The solver runs on the calling
/// thread and solves contacts in a fixed order, so the same input always gives the same result.
/// </summary>
public sealed class PhysicsWorld : IDisposable
{
    readonly Host host;
    internal readonly World Solver = new() { SolveMode = SolveMode.Deterministic };
    internal readonly ColliderSet Colliders;
    internal readonly BodySet Bodies;
    internal readonly TriggerWatch Triggers;
    internal readonly ContactReports Contacts;
    readonly CollisionRules rules = new();
    readonly CollisionQueries queries;

    PhysicsWorld(Host host)
    {
        this.host = host;
        Solver.BroadPhaseFilter = rules;
        Colliders = new ColliderSet(this);
        Bodies = new BodySet(Solver);
        Triggers = new TriggerWatch(Solver);
        Contacts = new ContactReports();
        queries = new CollisionQueries(Solver);
        host.FixedStepsBegin += BeforeFixedSteps;
        host.PhysicsStep += Step;
        host.FixedStepsEnd += ShowBetweenSteps;
    }

    /// <summary>The host's physics. It is created at the first call.</summary>
    public static PhysicsWorld Of(Host host) => host.ServiceOrNew(static host => new PhysicsWorld(host));

    public int StepCount { get; private set; }

    public Vector3 Gravity
    {
        get => Solver.Gravity.ToVector();
        set => Solver.Gravity = value.ToJitter();
    }

    /// <summary>Sets whether two layers collide. <see cref="CollisionRules"/> has the rules that apply at first.</summary>
    public void SetCollision(int layerA, int layerB, bool collide) => rules.SetCollision(layerA, layerB, collide);

    // ---- one step ----

    void BeforeFixedSteps()
    {
        ApplyChanges();
        Bodies.ShowLastStep();
    }

    void Step(float seconds)
    {
        ApplyChanges();
        Bodies.FollowTransforms();
        Bodies.StepWheels(this, seconds);
        Bodies.Remember(seconds);
        Solver.Step(seconds, multiThread: false);
        Bodies.EndStep();
        StepCount++;
        Bodies.ShowLastStep();
        Contacts.Report(host);
        Triggers.Report(host);
    }

    void ShowBetweenSteps() => Bodies.ShowBetweenSteps(host.FixedStepFraction);

    void ApplyChanges()
    {
        Bodies.ApplyChanges(this);
        Colliders.ApplyChanges(waitForMeshes: false);
        Bodies.FinishShapes();
    }

    // ---- objects moved by other code ----

    /// <summary>Applies at once what was added, and every transform that code has moved.</summary>
    public void Sync()
    {
        Bodies.ApplyChanges(this);
        Colliders.QueueMoved();
        Colliders.ApplyChanges(waitForMeshes: true);
        Bodies.FinishShapes();
        Bodies.FollowTransforms();
    }

    /// <summary>
    /// Moves the whole physics world without waking any body. Call it right after every root transform has been moved by the same offset.
    /// </summary>
    public void ShiftOrigin(Vector3 offset)
    {
        Bodies.Shift(offset);
        Colliders.Shift(offset);
    }

    // ---- searches (not allowed inside a step) ----

    /// <summary>Finds the nearest hit within the distance. Meshes are hit only from their front; triggers are ignored.</summary>
    public bool Raycast(
        Vector3 from,
        Vector3 direction,
        float distance,
        out RayHit hit,
        int layerMask = Layers.Everything,
        Body? ignore = null) =>
        queries.Raycast(from, direction, distance, out hit, layerMask, ignore);

    /// <summary>Finds the nearest hit, ignoring one collider.</summary>
    public bool Raycast(Vector3 from, Vector3 direction, float distance, out RayHit hit, int layerMask, Collider? ignore) =>
        queries.Raycast(from, direction, distance, out hit, layerMask, ignore);

    /// <summary>Finds the nearest hit among the chosen colliders. The ray passes through all others.</summary>
    public bool Raycast(Vector3 from, Vector3 direction, float distance, out RayHit hit, Predicate<Collider> counts) =>
        queries.Raycast(from, direction, distance, out hit, Layers.Everything, counts);

    /// <summary>PERF: searches the world once for several rays that begin close together.</summary>
    public NearbySolids FindSolids(Bounds box, int layerMask = Layers.Everything) => queries.FindSolids(box, layerMask);

    /// <summary>Finds all colliders that a ray hits, the nearest first.</summary>
    public IEnumerable<Collider> FindAlong(Vector3 from, Vector3 direction, float distance, int layerMask = Layers.Everything)
    {
        var passed = new List<Collider>();
        while (queries.Raycast(from, direction, distance, out var hit, layerMask, collider => !passed.Contains(collider)))
        {
            passed.Add(hit.Collider);
            yield return hit.Collider;
        }
    }

    public bool CastBox(Vector3 center, Vector3 size, Quaternion rotation, Vector3 direction, float distance, out RayHit hit,
        int layerMask = Layers.Everything, Body? ignore = null) =>
        queries.CastBox(center, size, rotation, direction, distance, out hit, layerMask, ignore);

    public bool CastBall(Vector3 center, float radius, Vector3 direction, float distance, out RayHit hit,
        int layerMask = Layers.Everything, Body? ignore = null) =>
        queries.CastBall(center, radius, direction, distance, out hit, layerMask, ignore);

    /// <summary>Moves an upright capsule. Its height includes the round ends.</summary>
    public bool CastCapsule(Vector3 center, float radius, float height, Vector3 direction, float distance, out RayHit hit,
        int layerMask = Layers.Everything, Body? ignore = null) =>
        queries.CastCapsule(center, radius, height, direction, distance, out hit, layerMask, ignore);

    /// <summary>Moves a cylinder, whose axis is its own y axis.</summary>
    public bool CastCylinder(
        Vector3 center,
        float radius,
        float height,
        Quaternion rotation,
        Vector3 direction,
        float distance,
        out RayHit hit,
        int layerMask = Layers.Everything,
        Body? ignore = null) =>
        queries.CastCylinder(center, radius, height, rotation, direction, distance, out hit, layerMask, ignore);

    /// <summary>Fills the list with the colliders that touch a ball, except for meshes that aren't convex.</summary>
    public void FindInBall(Vector3 center, float radius, List<Collider> found, int layerMask = Layers.Everything) =>
        queries.FindInBall(center, radius, found, layerMask);

    /// <summary>Fills the list with everything that touched the body in the last step. Each other body gives one contact.</summary>
    public void FindTouching(Body body, List<Contact> found) => ContactReports.Find(body, found);

    public void Dispose()
    {
        host.FixedStepsBegin -= BeforeFixedSteps;
        host.PhysicsStep -= Step;
        host.FixedStepsEnd -= ShowBetweenSteps;
        Solver.Dispose();
    }
}
