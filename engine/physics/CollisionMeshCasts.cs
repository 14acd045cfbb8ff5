/*
 * Searches a mesh for the nearest triangle in the way. Ray and Sweep walk the tree from the root,
 * drop a box if HitsBox finds it missed or farther than the best hit so far, and test the
 * triangles of the leaves that remain. Distance has no tree, so it checks the bounding box once
 * and then goes through the triangles. Results are multiples of the movement, so 0.5 means
 * halfway.
 */
using System.Numerics;
using Jitter2.Collision;
using Jitter2.LinearMath;

namespace Streethaul.Engine;

/// <summary>Finds where rays and moving shapes hit the front of a mesh's triangles. All positions are in the mesh's own space.</summary>
static class CollisionMeshCasts
{
    /// <summary>
    /// The ray doesn't end at the length of along, so lambda may exceed 1. Without a hit it is
    /// float.MaxValue and the normal is zero.
    /// </summary>
    public static bool Ray(CollisionMesh mesh, Vector3 from, Vector3 along, out Vector3 normal, out float lambda)
    {
        var inverse = Inverse(along);
        var best = float.MaxValue;
        var nearest = -1;
        var walk = new TreeWalk();
        while (walk.Next(out var index))
        {
            ref var node = ref mesh.Nodes[index];
            if (!HitsBox(node.Min, node.Max, from, inverse, best))
                continue;
            if (node.Count == 0)
                walk.AddChildren(node.First);
            for (var i = node.First; i < node.First + node.Count; i++)
                if (HitsTriangle(mesh.Triangles[i], from, along, out var at) && at < best)
                {
                    best = at;
                    nearest = i;
                }
        }
        lambda = best;
        normal = nearest < 0 ? Vector3.Zero : mesh.Triangles[nearest].Normal;
        return nearest >= 0;
    }

    /// <summary>
    /// Finds where a ray first hits a visible mesh. Returns the distance as a multiple of <paramref name="along"/>, or float.MaxValue if it
    /// hits nothing.
    /// </summary>
    public static float Distance(Mesh mesh, Vector3 from, Vector3 along)
    {
        var nearest = float.MaxValue;
        if (!HitsBox(mesh.Bounds.Min, mesh.Bounds.Max, from, Inverse(along), nearest))
            return nearest;
        for (var i = 0; i + 2 < mesh.Triangles.Length; i += 3)
        {
            var a = mesh.Positions[mesh.Triangles[i]];
            var b = mesh.Positions[mesh.Triangles[i + 1]];
            var c = mesh.Positions[mesh.Triangles[i + 2]];
            var triangle = new MeshTriangle(a, b, c, Vector3.Cross(b - a, c - a).Normalized());
            if (HitsTriangle(triangle, from, along, out var at) && at < nearest)
                nearest = at;
        }
        return nearest;
    }

    static bool HitsTriangle(in MeshTriangle t, Vector3 from, Vector3 along, out float at)
    {
        at = 0;
        // Positive only if the ray moves against the normal, so a triangle isn't hit from behind
        // or edge-on. From 2 m above the ground with along 4 m downwards, facing is 4 and at is 2
        // / 4 = 0.5. A negative at means that the plane lies behind the start.
        var facing = -Vector3.Dot(along, t.Normal);
        if (facing <= 0)
            return false;
        at = Vector3.Dot(from - t.A, t.Normal) / facing;
        return at >= 0 && t.Covers(from + along * at);
    }

    public static bool Sweep<T>(CollisionMesh mesh, in T shape, in JQuaternion rotation, Vector3 from, in JVector along,
        out JVector pointA, out JVector pointB, out JVector normal, out float lambda) where T : ISupportMappable
    {
        pointA = pointB = normal = default;
        lambda = float.MaxValue;
        var inverse = Inverse(along.ToVector());
        Reach(shape, rotation, out var low, out var high);
        var walk = new TreeWalk();
        while (walk.Next(out var index))
        {
            ref var node = ref mesh.Nodes[index];
            // Growing the box by the shape's extent lets the centre be tested as a ray. For a ball
            // of radius 0.5, a side from 0 to 2 becomes -0.5 to 2.5.
            if (!HitsBox(node.Min - high, node.Max - low, from, inverse, lambda))
                continue;
            if (node.Count == 0)
                walk.AddChildren(node.First);
            for (var i = node.First; i < node.First + node.Count; i++)
            {
                ref var triangle = ref mesh.Triangles[i];
                // Unlike in Ray, a triangle parallel to the movement stays, since a shape with a
                // size can still strike its edge.
                if (Vector3.Dot(triangle.Normal, along.ToVector()) > 0)
                    continue;
                if (!NarrowPhase.Sweep(shape, triangle, rotation, JQuaternion.Identity, from.ToJitter(), JVector.Zero, along, JVector.Zero,
                    out var a, out var b, out var n, out var when) || when >= lambda)
                    continue;
                lambda = when;
                pointA = a;
                pointB = b;
                normal = n;
            }
        }
        return lambda < float.MaxValue;
    }

    /// <summary>The shape's extent from its centre along each axis, in both directions.</summary>
    static void Reach<T>(in T shape, in JQuaternion rotation, out Vector3 low, out Vector3 high) where T : ISupportMappable
    {
        (low, high) = (default, default);
        for (var axis = 0; axis < 3; axis++)
        {
            // SupportMap works in the shape's own space, so the axis is rotated into it. The dot
            // product is the same in both spaces.
            var direction = JVector.ConjugatedTransform(new JVector(axis == 0 ? 1 : 0, axis == 1 ? 1 : 0, axis == 2 ? 1 : 0), rotation);
            shape.SupportMap(direction, out var point);
            high[axis] = JVector.Dot(point, direction);
            shape.SupportMap(-direction, out point);
            low[axis] = JVector.Dot(point, direction);
        }
    }

    static Vector3 Inverse(Vector3 d) => new(Inverse(d.X), Inverse(d.Y), Inverse(d.Z));

    /// <summary>
    /// Dividing by zero would give infinity, and infinity times a distance of 0 is NaN, which would
    /// spoil the comparisons in HitsBox.
    /// </summary>
    static float Inverse(float x) => 1 / (x == 0 ? 1e-30f : x);

    /// <summary>Whether a ray enters a box before <paramref name="limit"/>.</summary>
    static bool HitsBox(Vector3 min, Vector3 max, Vector3 from, Vector3 inverse, float limit)
    {
        var a = (min - from) * inverse;
        var b = (max - from) * inverse;
        var near = Vector3.Min(a, b);
        var far = Vector3.Max(a, b);
        // The ray is in the box from its last entry to its first exit among the axes. On X, a
        // start at -2 with along 4 enters a box from 0 to 2 at 0.5 and leaves at 1.
        var enters = MathF.Max(near.X, MathF.Max(near.Y, near.Z));
        var leaves = MathF.Min(far.X, MathF.Min(far.Y, far.Z));
        // The 0 keeps a box that surrounds the start and drops one behind it.
        return leaves >= MathF.Max(enters, 0) && enters <= limit;
    }
}
