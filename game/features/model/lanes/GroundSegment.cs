using System.Numerics;

namespace Streethaul.Features;

/// <summary>
/// A straight line on the ground from one point to another; x is east, y is north. It needs a fifth of the memory of an <see cref="Edge"/>.
/// </summary>
readonly record struct GroundSegment(Vector2 From, Vector2 To)
{
    public GroundSegment(Vector3 from, Vector3 to) : this(new Vector2(from.X, from.Z), new Vector2(to.X, to.Z)) { }

    public FootprintBox Box => new(Vector2.Min(From, To), Vector2.Max(From, To));

    public float DistanceTo(in GroundSegment other) => Separates(other) && other.Separates(this) ? 0 : MathF.Sqrt(MathF.Min(
        MathF.Min(DistanceSquared(other.From), DistanceSquared(other.To)),
        MathF.Min(other.DistanceSquared(From), other.DistanceSquared(To))));

    /// <summary>True if the ends of the other line lie on different sides of this one.</summary>
    bool Separates(in GroundSegment other) => Side(other.From) * Side(other.To) < 0;

    float Side(Vector2 point) => (To.X - From.X) * (point.Y - From.Y) - (To.Y - From.Y) * (point.X - From.X);

    float DistanceSquared(Vector2 point) => LineMath.DistanceSquared(point, From, To);
}
