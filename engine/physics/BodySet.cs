using System.Numerics;
using Jitter2;
using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Streethaul.Engine;

/// <summary>All bodies of the physics world, and the work that is done for them before and after each step.</summary>
sealed class BodySet(World solver)
{
    readonly List<Body> bodies = [], queue = [];
    readonly List<Joint> joints = [];
    readonly NestedBodies nested = new();
    readonly List<SuspensionWheel> newWheels = [];
    ContactReports? contacts;

    public void Queue(Body body) => queue.Add(body);

    /// <summary>Adds a wheel to its body later, when the objects above it are complete.</summary>
    public void Queue(SuspensionWheel wheel) => newWheels.Add(wheel);

    public void Add(Joint joint) => joints.Add(joint);
    public void Remove(Joint joint) => joints.Remove(joint);

    public void Remove(Body body)
    {
        if (body.Shapes is null && body.Rigid is null)
            return;
        RemoveFromSolver(body);
        body.Shapes = null;
        foreach (var collider in body.Object.GetInChildren<Collider>(includeInactive: true))
            collider.Changed();
    }

    /// <summary>Takes the body out of the solver. Its colliders stay with it until it comes back.</summary>
    void RemoveFromSolver(Body body)
    {
        if (body.Rigid is not { } rigid)
            return;
        rigid.BeginCollide -= contacts!.Began;
        rigid.EndCollide -= contacts.Ended;
        if (body.Depth > 0)
            nested.Remove(body);
        body.Leave();
        rigid.ClearShapes(MassInertiaUpdateMode.Preserve);
        solver.Remove(rigid);
        bodies[^1].Index = body.Index;
        bodies[body.Index] = bodies[^1];
        bodies.RemoveAt(bodies.Count - 1);
    }

    public void ApplyChanges(PhysicsWorld physics)
    {
        contacts = physics.Contacts;
        for (var i = 0; i < queue.Count; i++)
            Update(queue[i]);
        queue.Clear();
        foreach (var wheel in newWheels)
            if (!wheel.IsDestroyed && wheel.Object.IsActiveInHierarchy)
                wheel.Join();
        newWheels.Clear();
    }

    void Update(Body body)
    {
        if (body.IsDestroyed || !body.Object.IsActiveInHierarchy)
        {
            Remove(body);
            return;
        }
        if (body.IsSimulated == body.Rigid is not null)
            return;
        if (!body.IsSimulated)
        {
            RemoveFromSolver(body);
            return;
        }
        var rigid = solver.CreateRigidBody();
        rigid.BeginCollide += contacts!.Began;
        rigid.EndCollide += contacts.Ended;
        body.Enter(rigid);
        body.Index = bodies.Count;
        bodies.Add(body);
        if (body.Depth > 0)
            nested.Add(body);
        if (body.Shapes is not null)
            BodyShapes.Attach(body);
        else
            foreach (var collider in body.Object.GetInChildren<Collider>())
                collider.Changed();
    }

    /// <summary>Builds the shapes of changed bodies, and sets their mass and inertia.</summary>
    public void FinishShapes()
    {
        var iterations = 6;
        var relaxations = 4;
        foreach (var body in bodies)
        {
            if (body.HasNewShapes)
                BodyShapes.Rebuild(body);
            iterations = Math.Max(iterations, body.SolverIterations);
            relaxations = Math.Max(relaxations, body.SolverVelocityIterations);
        }
        if (solver.SolverIterations != (iterations, relaxations))
            solver.SolverIterations = (iterations, relaxations);
        foreach (var joint in joints)
            joint.UpdateConstraints();
    }

    // ---- before, during and after a step ----

    public void FollowTransforms()
    {
        foreach (var body in bodies)
            if (body.Pose.WasMovedByCode(body))
                body.Pose.TakeFrom(body);
    }

    public void StepWheels(PhysicsWorld physics, float seconds)
    {
        foreach (var body in bodies)
            if (body.Wheels.Count > 0)
                WheelForces.Step(physics, body, seconds);
    }

    /// <summary>
    /// Remembers each body's pose before the step, since bodies are drawn between two poses. Then applies the moves that were requested for
    /// this step.
    /// </summary>
    public void Remember(float seconds)
    {
        foreach (var body in bodies)
        {
            body.Pose.Remember();
            body.BeginStep(seconds);
        }
    }

    public void EndStep()
    {
        foreach (var body in bodies)
            body.EndStep();
    }

    /// <summary>Sets the transforms to the result of the last step, except for those that code has moved in this frame.</summary>
    public void ShowLastStep()
    {
        nested.FindMovedBySolver();
        foreach (var body in bodies)
        {
            if (body.Depth > 0 || body.Pose.WasMovedByCode(body) || !body.Rigid!.IsActive)
                continue;
            body.Pose.ReadBack(body);
            body.Pose.Show(body, 1);
        }
        nested.ReadBack();
        nested.Show(1);
    }

    public void ShowBetweenSteps(float fraction)
    {
        nested.FindMovedBySolver();
        foreach (var body in bodies)
            if (body.Depth == 0 && !body.Pose.WasMovedByCode(body) && body.Rigid!.IsActive)
                body.Pose.Show(body, fraction);
        nested.Show(fraction);
    }

    public void Shift(Vector3 offset)
    {
        var by = offset.ToJitter();
        foreach (var body in bodies)
        {
            body.Pose.Shift(body, offset);
            // PERF: setting Position instead would wake the body and everything that it touches.
            body.Rigid!.Data.Position += by;
            foreach (var shape in body.Rigid.Shapes)
            {
                shape.UpdateWorldBoundingBox();
                solver.DynamicTree.Update(shape);
            }
        }
    }
}
