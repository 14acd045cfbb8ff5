/*
 * Turns a centre line into vertices and triangles relative to a given centroid. Build takes one
 * sideways offset per point from RightOffsets, which derives them from the segment directions:
 * square to the line at both ends, and along the corner's bisector in between. Adjoining segments
 * use the same offset at their common point, so their quads meet without a gap.
 */
using System.Numerics;

namespace Streethaul.Features;

/// <summary>Builds a road's flat strip for the minimap's merged meshes.</summary>
static class RoadRibbon
{
    /// <summary>The offset from each point of the centre line to the right side. It is longer at corners, up to a limit.</summary>
    public static Vector3[] RightOffsets(Vector3[] points, float halfWidth)
    {
        // Needs at least two points, because the ends read the first and last direction; Build
        // returns early for shorter lines.
        var directions = Directions(points);
        var offsets = new Vector3[points.Length];
        offsets[0] = directions[0].RightOnGround() * halfWidth;
        offsets[^1] = directions[^1].RightOnGround() * halfWidth;
        for (var i = 1; i < points.Length - 1; i++)
            offsets[i] = AtCorner(directions[i - 1], directions[i]) * halfWidth;
        return offsets;
    }

    static Vector3[] Directions(Vector3[] points)
    {
        var directions = new Vector3[points.Length - 1];
        var previous = Vector3.UnitZ;
        for (var i = 0; i < directions.Length; i++)
        {
            var step = (points[i + 1] - points[i]).OnGround();
            // A repeated point takes the direction before it, or +Z at the start, so no zero
            // vector is normalized.
            directions[i] = previous = step.LengthSquared() > float.Epsilon ? step.Normalized() : previous;
        }
        return directions;
    }

    static Vector3 AtCorner(Vector3 incoming, Vector3 outgoing)
    {
        var sum = incoming + outgoing;
        // On a full reversal the directions cancel out and there is no bisector, so the incoming
        // side is used.
        if (!(sum.LengthSquared() > float.Epsilon))
            return incoming.RightOnGround();
        var halfTurnCosine = MathF.Sqrt(Math.Max(0, (1 + Math.Clamp(Vector3.Dot(incoming, outgoing), -1, 1)) / 2));
        // Dividing by the cosine of half the turn keeps the strip's width: a 60 degree turn gives
        // 1.15, while 90 degrees would give 1.41 and is cut to 1.3.
        return sum.Normalized().RightOnGround() * MathF.Min(1 / MathF.Max(halfTurnCosine, float.Epsilon), RoadConstants.maxMiterScale);
    }

    /// <summary>Each segment gets four vertices of its own.</summary>
    public static PolygonMeshInfo Build(Vector3[] points, Vector3 centroid)
    {
        var mesh = new PolygonMeshInfo { centroid = centroid };
        if (points.Length < 2)
            return mesh;
        var offsets = RightOffsets(points, RoadConstants.minimapHalfWidth);
        var vertices = new Vector3[4 * (points.Length - 1)];
        var triangles = new int[6 * (points.Length - 1)];
        for (var j = 0; j < points.Length - 1; j++)
        {
            var b = 4 * j;
            vertices[b] = points[j] - centroid - offsets[j];
            vertices[b + 1] = points[j] - centroid + offsets[j];
            vertices[b + 2] = points[j + 1] - centroid - offsets[j + 1];
            vertices[b + 3] = points[j + 1] - centroid + offsets[j + 1];
            // Two triangles that share the diagonal from b to b + 3; the vertex order sets which
            // way they face.
            ReadOnlySpan<int> quad = [b, b + 2, b + 3, b, b + 3, b + 1];
            quad.CopyTo(triangles.AsSpan(6 * j));
        }
        mesh.vertices = vertices;
        mesh.triangles = triangles;
        mesh.success = true;
        return mesh;
    }
}
