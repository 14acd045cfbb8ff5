/*
 * Keeps a box as its centre and half its size, so that Contains and Intersects only compare
 * distances between centres or points with the extents. Min, Max and Size are derived from these
 * two fields at each use, and boxes made or grown from corners go through FromMinMax. The Include
 * methods replace the struct's own value, so calling them on a copy leaves the source unchanged.
 * Extents have to be 0 or more, or Min would lie beyond Max.
 */
using System.Numerics;

namespace Streethaul.Engine;

/// <summary>An axis-aligned box.</summary>
public struct Bounds(Vector3 center, Vector3 size) : IEquatable<Bounds>
{
    public Vector3 Center = center;
    public Vector3 Extents = size * 0.5f;

    public Vector3 Size { readonly get => Extents * 2; set => Extents = value * 0.5f; }
    public readonly Vector3 Min => Center - Extents;
    public readonly Vector3 Max => Center + Extents;

    public static Bounds FromMinMax(Vector3 min, Vector3 max) => new((min + max) * 0.5f, max - min);

    public static Bounds Around(ReadOnlySpan<Vector3> points)
    {
        if (points.IsEmpty)
            return default;
        // Starting from the first point instead of a default box keeps the origin out of the
        // result.
        var (min, max) = (points[0], points[0]);
        foreach (var point in points)
            (min, max) = (Vector3.Min(min, point), Vector3.Max(max, point));
        return FromMinMax(min, max);
    }

    public void Include(Vector3 point) => this = FromMinMax(Vector3.Min(Min, point), Vector3.Max(Max, point));

    public void Include(Bounds other) => this = FromMinMax(Vector3.Min(Min, other.Min), Vector3.Max(Max, other.Max));

    public readonly bool Contains(Vector3 p)
    {
        var d = Vector3.Abs(p - Center);
        return d.X <= Extents.X && d.Y <= Extents.Y && d.Z <= Extents.Z;
    }

    public readonly bool Intersects(Bounds other)
    {
        var d = Vector3.Abs(other.Center - Center);
        var reach = Extents + other.Extents;
        // Boxes that only touch also count as intersecting.
        return d.X <= reach.X && d.Y <= reach.Y && d.Z <= reach.Z;
    }

    public readonly Vector3 ClosestPoint(Vector3 p) => Vector3.Clamp(p, Min, Max);

    /// <summary>0 for a point inside.</summary>
    public readonly float SquaredDistanceTo(Vector3 p) => Vector3.DistanceSquared(p, ClosestPoint(p));

    /// <summary>
    /// Returns where a ray enters the box, as a multiple of <paramref name="along"/>. This is 0 for a ray that begins inside, and infinity
    /// for one that misses the box.
    /// </summary>
    public readonly float DistanceAlong(Vector3 from, Vector3 along)
    {
        // For each axis, these are the multiples of the ray at which it crosses the two planes of
        // the box. A negative direction swaps their order, so the smaller one is the entry.
        var toMin = (Min - from) / along;
        var toMax = (Max - from) / along;
        var enter = Vector3.Min(toMin, toMax);
        var exit = Vector3.Max(toMin, toMax);
        // The ray is inside only once it has entered on all three axes, hence the largest entry;
        // the 0 stands for a start inside. Entries 2, 3 and -1 with exits 5, 4 and 6 give 3, as 3
        // <= 4.
        var first = Math.Max(Math.Max(enter.X, enter.Y), Math.Max(enter.Z, 0));
        return first <= Math.Min(Math.Min(exit.X, exit.Y), exit.Z) ? first : float.PositiveInfinity;
    }

    /// <summary>The smallest axis-aligned box round the transformed box.</summary>
    public readonly Bounds Transformed(in Matrix4x4 m)
    {
        var center = Vector3.Transform(Center, m);
        // Each matrix row is where one axis of the box ends up. Absolute values add up the
        // farthest reach of any corner, whatever the rotation's signs; translation only affects
        // the centre.
        var x = Vector3.Abs(new Vector3(m.M11, m.M12, m.M13)) * Extents.X;
        var y = Vector3.Abs(new Vector3(m.M21, m.M22, m.M23)) * Extents.Y;
        var z = Vector3.Abs(new Vector3(m.M31, m.M32, m.M33)) * Extents.Z;
        return new Bounds(center, (x + y + z) * 2);
    }

    public readonly bool Equals(Bounds other) => Center == other.Center && Extents == other.Extents;
    public override readonly bool Equals(object? obj) => obj is Bounds other && Equals(other);
    public override readonly int GetHashCode() => HashCode.Combine(Center, Extents);
    public static bool operator ==(Bounds a, Bounds b) => a.Equals(b);
    public static bool operator !=(Bounds a, Bounds b) => !a.Equals(b);
}
