/*
 * Turns the colliders of a moving body into solver shapes. A new or removed BodyPart only flags
 * its body, so that BodySet.FinishShapes calls Rebuild once, however many colliders changed.
 * Rebuild keeps the shapes in the body, and Attach also gives them to a body that comes back.
 */
using System.Numerics;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Streethaul.Engine;

/// <summary>Marks a collider as a part of the body above it.</summary>
sealed class BodyPart : IColliderEntry
{
    readonly Body body;

    public BodyPart(Body body)
    {
        this.body = body;
        body.HasNewShapes = true;
    }

    public void Remove() => body.HasNewShapes = true;

    public void Shift(Vector3 by) { }
}

/// <summary>Builds a body's shapes from its colliders. Its inertia is that of a solid box round all of them.</summary>
static class BodyShapes
{
    public static void Rebuild(Body body)
    {
        var rigid = body.Rigid!;
        body.HasNewShapes = false;
        // Mass and inertia can stay as they are here, since Attach sets both at the end.
        rigid.ClearShapes(MassInertiaUpdateMode.Preserve);
        body.Shapes = Build(body);
        Attach(body);
        rigid.Position = body.WorldCenterOfMass.ToJitter();
        if (!body.SleepsAtFirst)
            return;
        body.SleepsAtFirst = false;
        rigid.SetActivationState(false);
    }

    /// <summary>Gives the shapes to the solver. They can be reused when a body comes back into the simulation unchanged.</summary>
    public static void Attach(Body body)
    {
        var rigid = body.Rigid!;
        var (parts, size) = body.Shapes!.Value;
        if (parts.Count > 0)
            rigid.AddShapes(parts, MassInertiaUpdateMode.Preserve);
        rigid.SetMassInertia(SolidBox(size, body.Mass), body.Mass);
        rigid.Friction = body.Friction;
        rigid.DeactivationTime = body.CanSleep ? TimeSpan.FromSeconds(1) : TimeSpan.MaxValue;
    }

    static (List<RigidBodyShape> Parts, Vector3 Size) Build(Body body)
    {
        var parts = new List<RigidBodyShape>();
        // Without a usable collider, this 0.1 box still gives the body some inertia. The first
        // shape replaces it instead of extending it.
        var box = new Bounds(body.CenterOfMass, new Vector3(0.1f));
        foreach (var collider in body.Object.GetInChildren<Collider>())
        {
            // Colliders below a nested body are found too, but belong to that one.
            if (collider.IsTrigger || !collider.IsOn || collider.Body != body)
                continue;
            if (ShapePlacing.Make(collider, body.Transform, body.CenterOfMass) is not { } shape)
                continue;
            shape.CalculateBoundingBox(JQuaternion.Identity, JVector.Zero, out var reach);
            var reached = Bounds.FromMinMax(reach.Min.ToVector() + body.CenterOfMass, reach.Max.ToVector() + body.CenterOfMass);
            if (parts.Count == 0)
                box = reached;
            else
                box.Include(reached);
            parts.Add(shape);
        }
        return (parts, box.Size);
    }

    static JSymmetricMatrix SolidBox(Vector3 size, float mass)
    {
        // The inertia about an axis is mass / 12 times the sum of the other two sides squared.
        // Size (2, 1, 4) and mass 1200 give squares of (400, 100, 1600) and a diagonal of 1700,
        // 2000, 500.
        var square = size * size * (mass / 12);
        return new JSymmetricMatrix(square.Y + square.Z, 0, 0, square.X + square.Z, 0, square.X + square.Y);
    }
}
