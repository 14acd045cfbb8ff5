using System.Numerics;
using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace Streethaul.Engine;

/// <summary>
/// Collides with the front of a mesh's triangles. On a <see cref="Body"/>, or with <see cref="IsConvex"/>, the convex
/// hull round the mesh is used instead.
/// </summary>
public sealed class MeshCollider : Collider
{
    Mesh? mesh;
    CollisionMesh? prepared;
    bool isConvex;

    public Mesh? Mesh { get => mesh; set => Set(ref mesh, value); }

    /// <summary>
    /// Triangles that a worker has already prepared, which is the cheapest way to add ground. Without it, a worker prepares
    /// <see cref="Mesh"/>, and the collider starts to work up to two physics steps later.
    /// </summary>
    public CollisionMesh? Prepared { get => prepared; set => Set(ref prepared, value); }

    public bool IsConvex { get => isConvex; set => Set(ref isConvex, value); }

    public override Bounds Bounds => mesh?.Bounds ?? default;

    internal override RigidBodyShape? MakeShape(Vector3 scale)
    {
        var positions = mesh?.Positions ?? [];
        if (positions.Length < 4)
            return null;
        var corners = new JVector[positions.Length];
        for (var i = 0; i < corners.Length; i++)
            corners[i] = (positions[i] * scale).ToJitter();
        return new PointCloudShape(corners);
    }
}
