using System.Numerics;

namespace Streethaul.Geometry;

/// <summary>A straight line from one point to another. Its length and direction are stored, because they are often needed.</summary>
public readonly struct Edge : IEquatable<Edge>
{
    const float SamePointSquared = 1e-5f * 1e-5f; // points that are closer than a hundredth of a millimetre count as the same

    // PERF: a dense tile has a hundred thousand edges. Values that need only an addition aren't stored, which saves half of the memory.

    public readonly Vector3 start, end, directionNormalized;
    public readonly float magnitude;

    public Edge(Vector3 start, Vector3 end)
    {
        this.start = start;
        this.end = end;
        magnitude = direction.Length();
        directionNormalized = direction.Normalized();
    }

    /// <summary>Use this when the length is known already. It must not be 0.</summary>
    public Edge(Vector3 start, Vector3 end, float magnitude)
    {
        this.start = start;
        this.end = end;
        this.magnitude = magnitude;
        directionNormalized = direction / magnitude;
    }

    public Vector3 midPoint => (start + end) * 0.5f;
    public Vector3 direction => end - start;
    public Vector3 directionRight => directionNormalized.RightOnGround();
    public Vector3 directionLeft => directionNormalized.LeftOnGround();

    public Vector3 EdgeDirection => directionNormalized;
    public Vector3 EdgeDirectionRight => directionRight;
    public Vector3 EdgeDirectionLeft => directionLeft;

    public Vector3 GetPointOnEdge(float distanceFromStart) => start + direction * Share(distanceFromStart);
    public Vector3 GetPointOnEdgeBackwards(float distanceFromEnd) => end - direction * Share(distanceFromEnd);
    public Vector3 GetPointOnEdgePercentage(float percentage) => start + direction * Math.Clamp(percentage, 0, 1);
    public float GetPointPercentageOnEdge01(Vector3 point) => Math.Clamp((point - start).Length() / magnitude, 0, 1);
    public float GetPointOnEdgeLength(Vector3 point) => Math.Min((point - start).Length(), magnitude);
    public float GetPointOnEdgeCoordinate(Vector3 point) => Vector3.Dot(point - start, directionNormalized);

    float Share(float distance) => Math.Clamp(Math.Clamp(distance, 0, magnitude) / magnitude, 0, 1);

    /// <summary>
    /// True if the edges overlap in x or in z. It is a quick test: edges that don't overlap can't intersect.
    /// </summary>
    public static bool DoEdgesOverlap(in Edge a, in Edge b) =>
        Overlap(a.start.X, a.end.X, b.start.X, b.end.X) || Overlap(a.start.Z, a.end.Z, b.start.Z, b.end.Z);

    static bool Overlap(float a1, float a2, float b1, float b2) =>
        Math.Min(a1, a2) <= Math.Max(b1, b2) && Math.Min(b1, b2) <= Math.Max(a1, a2);

    public bool Equals(Edge other) =>
        Vector3.DistanceSquared(start, other.start) < SamePointSquared && Vector3.DistanceSquared(end, other.end) < SamePointSquared;

    public override bool Equals(object? obj) => obj is Edge other && Equals(other);
    public override int GetHashCode() => Hash(start) ^ Hash(end);

    static int Hash(Vector3 v) => Bits(v.X) ^ Bits(v.Y) << 2 ^ Bits(v.Z) >> 2;

    /// <summary>Zero and negative zero are equal, so they must have the same hash code.</summary>
    static int Bits(float f) => f == 0 ? 0 : BitConverter.SingleToInt32Bits(f);
}
