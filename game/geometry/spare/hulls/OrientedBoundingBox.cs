using System.Drawing;
using System.Numerics;

namespace Streethaul.Geometry;

/// <summary>Computes boxes around points and rotated objects.</summary>
public static class OrientedBoundingBox
{
    /// <summary>Rotates the points counter-clockwise around the origin, by an angle in degrees.</summary>
    public static List<Vector2> RotatePoints(List<Vector2> points, float angle)
    {
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(angle));
        return points.ConvertAll(p => new Vector2(p.X * cos - p.Y * sin, p.X * sin + p.Y * cos));
    }

    public static RectangleF GetBoundingRect(List<Vector2>? points) => points is not { Count: > 0 } ? default
        : RectangleF.FromLTRB(points.Min(p => p.X), points.Min(p => p.Y), points.Max(p => p.X), points.Max(p => p.Y));

    /// <summary>
    /// Returns the eight corners in world space, or null if there is no mesh. In the order of the list, x changes at every corner, y at
    /// every second and z at the fourth.
    /// </summary>
    public static Vector3[]? GetOrientedBoxCorners(MeshRenderer renderer)
    {
        if (renderer.Mesh is not { Bounds: var box })
            return null;
        var corners = new Vector3[8];
        for (var i = 0; i < corners.Length; i++)
            corners[i] = renderer.Transform.ToWorld(box.Center + box.Extents * new Vector3((i & 1) * 2 - 1, (i & 2) - 1, (i >> 2) * 2 - 1));
        return corners;
    }
}
