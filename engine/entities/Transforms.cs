using System.Numerics;

namespace Streethaul.Entities;

/// <summary>
/// An entity's position, relative to its <see cref="Parent"/> if it has one, otherwise in the world. <see cref="TransformSystem"/>
/// calculates <see cref="LocalToWorld"/> from it.
/// </summary>
public struct LocalTransform
{
    public Vector3 Position;
    public Quaternion Rotation;
    public float Scale;

    public static LocalTransform Identity => At(Vector3.Zero, Quaternion.Identity);

    public static LocalTransform At(Vector3 position, Quaternion rotation, float scale = 1) =>
        new() { Position = position, Rotation = rotation, Scale = scale };

    public readonly Vector3 Forward => Vector3.Transform(Vector3.UnitZ, Rotation);
    public readonly Vector3 Right => Vector3.Transform(Vector3.UnitX, Rotation);
    public readonly Vector3 Up => Vector3.Transform(Vector3.UnitY, Rotation);

    public readonly Matrix4x4 ToMatrix()
    {
        var matrix = Matrix4x4.CreateFromQuaternion(Rotation) * Scale;
        matrix.W = new Vector4(Position, 1);
        return matrix;
    }
}

/// <summary>An entity's position in the world. Written by <see cref="TransformSystem"/>.</summary>
public struct LocalToWorld
{
    public Matrix4x4 Value;

    public readonly Vector3 Position => Value.Translation;
    public readonly Vector3 Right => Vector3.Normalize(new Vector3(Value.M11, Value.M12, Value.M13));
    public readonly Vector3 Up => Vector3.Normalize(new Vector3(Value.M21, Value.M22, Value.M23));
    public readonly Vector3 Forward => Vector3.Normalize(new Vector3(Value.M31, Value.M32, Value.M33));
    public readonly Quaternion Rotation
    {
        get
        {
            Vector3 right = Right, up = Up, forward = Forward;
            return Quaternion.CreateFromRotationMatrix(
                new Matrix4x4(right.X, right.Y, right.Z, 0, up.X, up.Y, up.Z, 0, forward.X, forward.Y, forward.Z, 0, 0, 0, 0, 1));
        }
    }
}

/// <summary>The entity with which this one moves.</summary>
public record struct Parent(Entity Value);

/// <summary>Marks an entity that never moves.</summary>
public struct Static;

/// <summary>The systems that calculate positions in the world.</summary>
[RunsIn<SimulationSystemGroup>]
public sealed class TransformSystemGroup : SystemGroup;

/// <summary>Calculates the positions in the world, first of entities without a parent, then of the others.</summary>
[RunsIn<TransformSystemGroup>]
public sealed class TransformSystem : EntitySystem, IChunkJob
{
    Query roots = null!, children = null!;

    protected internal override void OnCreate()
    {
        roots = Entities.Query().All<LocalTransform>().Present<LocalToWorld>().None<Parent>().Changed<LocalTransform>();
        children = Entities.Query().All<LocalTransform, Parent>().Present<LocalToWorld>();
    }

    protected override void OnUpdate()
    {
        roots.RunParallel(this);
        children.RunParallel(new Children(Entities));
    }

    public void Execute(Chunk chunk)
    {
        var local = chunk.Read<LocalTransform>();
        var world = chunk.Write<LocalToWorld>();
        foreach (var i in chunk)
            world[i].Value = local[i].ToMatrix();
    }

    /// <summary>Multiplies the transforms of all parents. So the result doesn't depend on the order of the entities.</summary>
    readonly struct Children(EntityManager entities) : IChunkJob
    {
        public void Execute(Chunk chunk)
        {
            var local = chunk.Read<LocalTransform>();
            var parents = chunk.Read<Parent>();
            var world = chunk.Write<LocalToWorld>();
            // PERF: entities with the same parent, such as the wheels of a car, mostly follow each other.
            var parent = Entity.Null;
            var parentWorld = Matrix4x4.Identity;
            foreach (var i in chunk)
            {
                if (parents[i].Value != parent)
                {
                    parent = parents[i].Value;
                    parentWorld = WorldOf(parent);
                }
                world[i].Value = local[i].ToMatrix() * parentWorld;
            }
        }

        Matrix4x4 WorldOf(Entity entity)
        {
            if (!entities.TryRead(entity, out LocalTransform local))
                return Matrix4x4.Identity;
            var matrix = local.ToMatrix();
            while (entities.TryRead(entity, out Parent parent) && entities.TryRead(parent.Value, out local))
            {
                matrix *= local.ToMatrix();
                entity = parent.Value;
            }
            return matrix;
        }
    }
}
