using System.Numerics;
using Jitter2;

namespace Streethaul.Engine;

/// <summary>
/// Everything that collides in one host. It steps after all FixedStep calls; contacts and triggers are told afterwards. The
/// solver runs on the calling thread, and solves what touches in a fixed order, so the same input gives the same world every time.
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

    /// <summary>The host's physics; made at the first use.</summary>
    public static PhysicsWorld Of(Host host)
    {
        if (host.Service<PhysicsWorld>() is { } known)
            return known;
        var made = new PhysicsWorld(host);
        host.SetService(made);
        return made;
    }

    public int StepCount { get; private set; }

    public Vector3 Gravity
    {
        get => Solver.Gravity.ToVector();
        set => Solver.Gravity = value.ToJitter();
    }

    /// <summary>Lets two layers pass through each other, or meet again. At first all layers meet but the markers.</summary>
    public void SetMeeting(int layerA, int layerB, bool meet) => rules.SetMeeting(layerA, layerB, meet);

    // ---- one step ----

    void BeforeFixedSteps()
    {
        TakeIn();
        Bodies.ShowLastStep();
    }

    void Step(float seconds)
    {
        TakeIn();
        Bodies.TakeMoved();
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

    void TakeIn()
    {
        Bodies.TakeIn(this);
        Colliders.TakeIn(waitForMeshes: false);
        Bodies.FinishShapes();
    }

    // ---- moves from outside ----

    /// <summary>Takes in at once what was added, and every transform that was moved by hand.</summary>
    public void Sync()
    {
        Bodies.TakeIn(this);
        Colliders.QueueMoved();
        Colliders.TakeIn(waitForMeshes: true);
        Bodies.FinishShapes();
        Bodies.TakeMoved();
    }

    /// <summary>
    /// Moves the whole physics world without waking anything. Call it right after every root transform was moved by the same
    /// offset.
    /// </summary>
    public void ShiftOrigin(Vector3 offset)
    {
        Bodies.Shift(offset);
        Colliders.Shift(offset);
    }

    // ---- questions (never inside a step) ----

    /// <summary>The nearest hit within the distance. Meshes are hit from their front only, triggers never.</summary>
    public bool Raycast(
        Vector3 from,
        Vector3 direction,
        float distance,
        out RayHit hit,
        int layerMask = Layers.Everything,
        Body? ignore = null) =>
        queries.Raycast(from, direction, distance, out hit, layerMask, ignore);

    /// <summary>The same, past one collider.</summary>
    public bool Raycast(Vector3 from, Vector3 direction, float distance, out RayHit hit, int layerMask, Collider? ignore) =>
        queries.Raycast(from, direction, distance, out hit, layerMask, ignore);

    /// <summary>The nearest hit among the colliders that count; the ray passes through the others.</summary>
    public bool Raycast(Vector3 from, Vector3 direction, float distance, out RayHit hit, Predicate<Collider> counts) =>
        queries.Raycast(from, direction, distance, out hit, Layers.Everything, counts);

    /// <summary>PERF: one search through the world for several rays that begin close together.</summary>
    public NearbySolids FindSolids(Bounds box, int layerMask = Layers.Everything) => queries.FindSolids(box, layerMask);

    /// <summary>All colliders that a ray meets, the nearest first.</summary>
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

    /// <summary>The capsule stands upright; its height is that from tip to tip.</summary>
    public bool CastCapsule(Vector3 center, float radius, float height, Vector3 direction, float distance, out RayHit hit,
        int layerMask = Layers.Everything, Body? ignore = null) =>
        queries.CastCapsule(center, radius, height, direction, distance, out hit, layerMask, ignore);

    /// <summary>The cylinder stands along its own y axis.</summary>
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

    /// <summary>Fills the list with the colliders that reach into a ball; meshes are left out.</summary>
    public void FindInBall(Vector3 center, float radius, List<Collider> found, int layerMask = Layers.Everything) =>
        queries.FindInBall(center, radius, found, layerMask);

    /// <summary>Fills the list with what touched the body in the last step, one contact for each other body.</summary>
    public void FindTouching(Body body, List<Contact> found) => ContactReports.Find(body, found);

    public void Dispose()
    {
        host.FixedStepsBegin -= BeforeFixedSteps;
        host.PhysicsStep -= Step;
        host.FixedStepsEnd -= ShowBetweenSteps;
        Solver.Dispose();
    }
}
