using System.Numerics;
using Jitter2;
using Jitter2.Collision;
using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Streethaul.Engine;

/// <summary>
/// A whole mesh as one entry in the physics world's tree. With the library's own triangle shapes, each triangle would be an entry, and
/// adding a mesh would take ten times as long.
/// </summary>
sealed class StaticMesh : IColliderEntry, IDynamicTreeProxy, IUpdatableBoundingBox, IRayCastable, ISweepTestable
{
    /// <summary>
    /// If the cosine of the angle between a contact's normal and the triangle's is less than this, a shape has hit the edge between two
    /// triangles of smooth ground. It would be stopped there, so the triangle's normal is used instead.
    /// </summary>
    const float LeastAlongFace = 0.7f;

    readonly World world;
    readonly CollisionMesh mesh;
    readonly ulong firstId;
    readonly RigidBody ground;
    Vector3 offset;

    public StaticMesh(World world, MeshCollider collider, CollisionMesh mesh, Vector3 offset)
    {
        this.world = world;
        Collider = collider;
        this.mesh = mesh;
        this.offset = offset;
        LayerBit = 1 << collider.Object.Layer;
        firstId = World.RequestId(mesh.TriangleCount).Item1;
        ground = world.CreateRigidBody();
        ground.MotionType = MotionType.Static;
        ground.Tag = collider;
        world.DynamicTree.AddProxy(this, active: false);
    }

    public MeshCollider Collider { get; }
    public int LayerBit { get; }
    public int NodePtr { get; set; }
    int Jitter2.DataStructures.IPartitionedSetIndex.SetIndex { get; set; } = -1;
    public JVector Velocity => JVector.Zero;
    public JBoundingBox WorldBoundingBox => new((mesh.Bounds.Min + offset).ToJitter(), (mesh.Bounds.Max + offset).ToJitter());

    public void UpdateWorldBoundingBox(float dt = 0) { }

    public void Remove()
    {
        world.DynamicTree.RemoveProxy(this);
        world.Remove(ground);
    }

    public void Shift(Vector3 by)
    {
        offset += by;
        ground.Data.Position += by.ToJitter();
        world.DynamicTree.Update(this);
    }

    public bool RayCast(in JVector origin, in JVector direction, out JVector normal, out float lambda)
    {
        var hit = CollisionMeshCasts.Ray(mesh, origin.ToVector() - offset, direction.ToVector(), out var face, out lambda);
        normal = face.ToJitter();
        return hit;
    }

    public bool Sweep<T>(in T support, in JQuaternion orientation, in JVector position, in JVector sweep,
        out JVector pointA, out JVector pointB, out JVector normal, out float lambda) where T : ISupportMappable
    {
        var hit = CollisionMeshCasts.Sweep(
            mesh,
            support,
            orientation,
            position.ToVector() - offset,
            sweep,
            out pointA,
            out pointB,
            out normal,
            out lambda);
        pointA += offset.ToJitter();
        pointB += offset.ToJitter();
        return hit;
    }

    /// <summary>Registers the contacts between a moving shape and every triangle that it touches.</summary>
    public void Collide(ColliderShape shape)
    {
        var body = shape.RigidBody;
        if (body.MotionType != MotionType.Dynamic || !body.Data.IsActive)
            return;
        var (min, max) = (shape.WorldBoundingBox.Min.ToVector() - offset, shape.WorldBoundingBox.Max.ToVector() - offset);
        var walk = new TreeWalk();
        while (walk.Next(out var index))
        {
            ref var node = ref mesh.Nodes[index];
            if (IsOutside(node, min, max))
                continue;
            if (node.Count == 0)
                walk.AddChildren(node.First);
            for (var i = node.First; i < node.First + node.Count; i++)
                Touch(i, shape, body);
        }
    }

    static bool IsOutside(in CollisionMesh.Node node, Vector3 min, Vector3 max) =>
        node.Min.X > max.X
        || node.Max.X < min.X
        || node.Min.Y > max.Y
        || node.Max.Y < min.Y
        || node.Min.Z > max.Z
        || node.Max.Z < min.Z;

    void Touch(int index, ColliderShape shape, RigidBody body)
    {
        ref var triangle = ref mesh.Triangles[index];
        var wedge = new MeshWedge(triangle);
        var at = offset.ToJitter();
        if (!NarrowPhase.MprEpa(wedge, shape, JQuaternion.Identity, body.Orientation, at, body.Position,
            out var onMesh, out var onShape, out var normal, out _))
            return;
        if (MathF.Abs(Vector3.Dot(normal.ToVector(), triangle.Normal)) < LeastAlongFace)
        {
            if (!FindDeepest(triangle, shape, body, out onMesh, out onShape))
                return;
            normal = triangle.Normal.ToJitter();
        }
        CollisionManifold manifold = default;
        manifold.BuildManifold(wedge, shape, JQuaternion.Identity, body.Orientation, at, body.Position, onMesh, onShape, normal);
        world.RegisterContact(firstId + (ulong)index, shape.ShapeId, ground, body, normal, ref manifold);
    }

    /// <summary>Finds the shape's deepest point behind the triangle. Returns false if it doesn't lie below this triangle.</summary>
    bool FindDeepest(in MeshTriangle triangle, ColliderShape shape, RigidBody body, out JVector onMesh, out JVector onShape)
    {
        shape.SupportMap(JVector.ConjugatedTransform((-triangle.Normal).ToJitter(), body.Orientation), out var deepest);
        onShape = JVector.Transform(deepest, body.Orientation) + body.Position;
        var point = onShape.ToVector() - offset;
        var height = Vector3.Dot(point - triangle.A, triangle.Normal);
        var surface = point - triangle.Normal * height;
        onMesh = (surface + offset).ToJitter();
        return height < 0 && height > -triangle.Depth && triangle.Covers(surface);
    }
}
