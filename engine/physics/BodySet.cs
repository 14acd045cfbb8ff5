using System.Numerics;
using Jitter2;
using Jitter2.LinearMath;

namespace Streethaul.Engine;

/// <summary>All bodies that take part, and what happens to them round a step.</summary>
sealed class BodySet(World solver)
{
    readonly List<Body> bodies = [], queue = [];
    readonly List<BallJoint> joints = [];
    readonly List<SuspensionWheel> newWheels = [];

    public void Queue(Body body) => queue.Add(body);

    /// <summary>A wheel joins its body when the object above it is complete.</summary>
    public void Queue(SuspensionWheel wheel) => newWheels.Add(wheel);

    public void Add(BallJoint joint) => joints.Add(joint);
    public void Remove(BallJoint joint) => joints.Remove(joint);

    public void Remove(Body body)
    {
        if (body.Rigid is not { } rigid) return;
        rigid.BeginCollide -= contacts!.Began;
        rigid.EndCollide -= contacts.Ended;
        body.Leave();
        solver.Remove(rigid);
        bodies.Remove(body);
        foreach (var collider in body.Object.GetInChildren<Collider>(includeInactive: true)) collider.Changed();
    }

    ContactReports? contacts;

    public void TakeIn(PhysicsWorld physics)
    {
        contacts = physics.Contacts;
        for (var i = 0; i < queue.Count; i++) Renew(queue[i]);
        queue.Clear();
        foreach (var wheel in newWheels)
            if (!wheel.IsDestroyed && wheel.Object.IsActiveInHierarchy) wheel.Join();
        newWheels.Clear();
    }

    void Renew(Body body)
    {
        var belongs = !body.IsDestroyed && body.Object.IsActiveInHierarchy;
        if (belongs == body.Rigid is not null) return;
        if (!belongs)
        {
            Remove(body);
            return;
        }
        var rigid = solver.CreateRigidBody();
        rigid.BeginCollide += contacts!.Began;
        rigid.EndCollide += contacts.Ended;
        body.Enter(rigid);
        bodies.Add(body);
        foreach (var collider in body.Object.GetInChildren<Collider>()) collider.Changed();
    }

    /// <summary>Puts the shapes of changed bodies together, with mass and inertia.</summary>
    public void FinishShapes()
    {
        var (iterations, relaxations) = (6, 4);
        foreach (var body in bodies)
        {
            if (body.HasNewShapes) BodyShapes.Renew(body);
            (iterations, relaxations) = (Math.Max(iterations, body.SolverIterations), Math.Max(relaxations, body.SolverVelocityIterations));
        }
        if (solver.SolverIterations != (iterations, relaxations)) solver.SolverIterations = (iterations, relaxations);
        foreach (var joint in joints) joint.Renew(solver);
    }

    // ---- round a step ----

    public void TakeMoved()
    {
        foreach (var body in bodies)
            if (body.Pose.WasMovedByHand(body)) body.Pose.TakeFrom(body);
    }

    public void StepWheels(PhysicsWorld physics, float seconds)
    {
        foreach (var body in bodies)
            if (body.Wheels.Count > 0) WheelForces.Step(physics, body, seconds);
    }

    public void Remember()
    {
        foreach (var body in bodies) body.Pose.Remember();
    }

    /// <summary>What moves by script in a frame is not put back to where the last step left it.</summary>
    public void ShowLastStep()
    {
        foreach (var body in bodies)
        {
            if (body.Pose.WasMovedByHand(body) || !body.Rigid!.IsActive) continue;
            body.Pose.ReadBack(body);
            body.Pose.Show(body, 1);
        }
    }

    public void ShowBetweenSteps(float fraction)
    {
        foreach (var body in bodies)
            if (!body.Pose.WasMovedByHand(body) && body.Rigid!.IsActive) body.Pose.Show(body, fraction);
    }

    public void Shift(Vector3 offset)
    {
        var by = offset.ToJitter();
        foreach (var body in bodies)
        {
            body.Pose.Shift(body, offset);
            // PERF: the Position setter would wake the body and everything that it touches
            body.Rigid!.Data.Position += by;
            foreach (var shape in body.Rigid.Shapes)
            {
                shape.UpdateWorldBoundingBox();
                solver.DynamicTree.Update(shape);
            }
        }
    }
}
