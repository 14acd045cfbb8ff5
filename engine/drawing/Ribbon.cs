using System.Numerics;

namespace Streethaul.Engine;

/// <summary>Builds flat, horizontal strips along a line.</summary>
public static class Ribbon
{
    /// <summary>
    /// Creates two vertices for each point, first the left and then the right one. UV x goes from 0 to 1 across the strip; y is
    /// the distance from the start in metres.
    /// </summary>
    public static void Fill(Mesh mesh, ReadOnlySpan<Vector3> points, float width) => Fill(mesh, points, width, null);

    /// <param name="widthAlong">A factor for the width, from time 0 at the first point to 1 at the last.</param>
    public static void Fill(Mesh mesh, ReadOnlySpan<Vector3> points, float width, Curve? widthAlong)
    {
        var length = widthAlong is null ? 0 : Length(points);
        var positions = new Vector3[points.Length * 2];
        var uvs = new Vector2[positions.Length];
        var normals = new Vector3[positions.Length];
        Array.Fill(normals, Vector3.UnitY);
        var distance = 0f;
        for (var i = 0; i < points.Length; i++)
        {
            if (i > 0)
                distance += Vector3.Distance(points[i - 1], points[i]);
            var right = Across(points, i) * (width / 2);
            if (widthAlong is not null)
                right *= widthAlong.Evaluate(length > 0 ? distance / length : 0);
            positions[2 * i] = points[i] - right;
            positions[2 * i + 1] = points[i] + right;
            uvs[2 * i] = new Vector2(0, distance);
            uvs[2 * i + 1] = new Vector2(1, distance);
        }

        var triangles = new int[Math.Max(0, points.Length - 1) * 6];
        for (int i = 0, t = 0; i + 1 < points.Length; i++)
        {
            var a = 2 * i;
            triangles[t++] = a;
            triangles[t++] = a + 2;
            triangles[t++] = a + 1;
            triangles[t++] = a + 1;
            triangles[t++] = a + 2;
            triangles[t++] = a + 3;
        }
        mesh.Positions = positions;
        mesh.Normals = normals;
        mesh.Uv = uvs;
        mesh.Triangles = triangles;
        mesh.RecalculateBounds();
        mesh.Changed();
    }

    static float Length(ReadOnlySpan<Vector3> points)
    {
        var length = 0f;
        for (var i = 1; i < points.Length; i++)
            length += Vector3.Distance(points[i - 1], points[i]);
        return length;
    }

    /// <summary>The direction to the right at a point. It is longer at bends, so that the strip keeps its width.</summary>
    static Vector3 Across(ReadOnlySpan<Vector3> points, int i)
    {
        var before = i > 0 ? (points[i] - points[i - 1]).OnGround().Normalized() : Vector3.Zero;
        var after = i + 1 < points.Length ? (points[i + 1] - points[i]).OnGround().Normalized() : before;
        if (before == Vector3.Zero)
            before = after;
        var right = (before + after).RightOnGround().Normalized();
        if (right == Vector3.Zero)
            return after.RightOnGround();
        var narrowing = Vector3.Dot(right, after.RightOnGround());
        return right / Math.Max(narrowing, 0.5f);
    }
}
