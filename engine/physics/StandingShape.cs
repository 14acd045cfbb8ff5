/*
 * Gives a collider without a body its own static rigid body in the solver, which holds its one
 * shape and stays until Remove.
 */
using System.Numerics;
using Jitter2;
using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Streethaul.Engine;

/// <summary>A collider without a body. It never moves by itself.</summary>
sealed class StandingShape(World world, RigidBody rigid) : IColliderEntry
{
    public static StandingShape? TryMake(World world, Collider collider)
    {
        // The shape comes first, so that a collider without one leaves no empty rigid body in the
        // world.
        if (ShapePlacing.Make(collider, collider.Transform) is not { } shape)
            return null;
        var rigid = world.CreateRigidBody();
        rigid.Tag = collider;
        rigid.Position = collider.Transform.Position.ToJitter();
        rigid.Orientation = Quaternion.Normalize(collider.Transform.Rotation).ToJitter();
        rigid.AddShape(shape, MassInertiaUpdateMode.Preserve);
        rigid.MotionType = MotionType.Static;
        return new StandingShape(world, rigid);
    }

    public void Remove() => world.Remove(rigid);

    public void Shift(Vector3 by)
    {
        // This writes to the raw data, so the shapes' boxes and their places in the tree must be
        // brought up to date by hand below. Otherwise searches would still find them at the old
        // position.
        rigid.Data.Position += by.ToJitter();
        foreach (var shape in rigid.Shapes)
        {
            shape.UpdateWorldBoundingBox();
            world.DynamicTree.Update(shape);
        }
    }
}
