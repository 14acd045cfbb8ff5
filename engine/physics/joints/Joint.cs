using Jitter2;
using Jitter2.Dynamics;
using Jitter2.Dynamics.Constraints;

namespace Streethaul.Engine;

/// <summary>Connects the body of its object to another one. The two bodies don't collide with each other.</summary>
public abstract class Joint : Component
{
    readonly List<Constraint> constraints = [];

    protected Body? Own { get; private set; }

    /// <summary>The body to which this one is connected.</summary>
    public Body? ConnectedBody
    {
        get;
        set
        {
            Release();
            field = value;
            Own = Object.GetInParents<Body>();
            if (Own is null || field is null)
                return;
            Own.Joined.Add(field);
            field.Joined.Add(Own);
        }
    }

    /// <summary>Creates the constraints between the two bodies. Both are in the solver by now.</summary>
    private protected abstract void Make(RigidBody own, RigidBody other);

    private protected T Add<T>(RigidBody own, RigidBody other) where T : Constraint, new()
    {
        var made = PhysicsWorld.Of(Host).Solver.CreateConstraint<T>(own, other);
        constraints.Add(made);
        return made;
    }

    void Release()
    {
        if (ConnectedBody is { } other)
        {
            Own?.Joined.Remove(other);
            other.Joined.Remove(Own!);
        }
        RemoveConstraints();
        Own = null;
    }

    /// <summary>
    /// Creates the constraints when both bodies are simulated, and again after one of them has left the simulation and come back.
    /// </summary>
    internal void UpdateConstraints()
    {
        if (Own?.Rigid is not { } a || ConnectedBody?.Rigid is not { } b)
            return;
        if (constraints is [{ IsValid: true } first, ..] && first.Body1 == a && first.Body2 == b)
            return;
        constraints.Clear();
        Make(a, b);
    }

    void RemoveConstraints()
    {
        var solver = PhysicsWorld.Of(Host).Solver;
        foreach (var constraint in constraints)
            if (constraint.IsValid)
                solver.Remove(constraint);
        constraints.Clear();
    }

    protected internal override void Attached() => PhysicsWorld.Of(Host).Bodies.Add(this);

    protected internal override void Detached()
    {
        Release();
        PhysicsWorld.Of(Host).Bodies.Remove(this);
    }
}
