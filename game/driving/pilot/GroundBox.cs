using System.Numerics;

namespace Streethaul.Driving;

/// <summary>The ground that a vehicle or a pedestrian covers.</summary>
readonly record struct GroundBox(Vector3 Middle, Vector3 Forward, float HalfLength, float HalfWidth)
{
    public static GroundBox Of(Body vehicle)
    {
        var box = VehicleBox.Of(vehicle);
        return new(
            vehicle.Transform.ToWorld(box.Center).OnGround(),
            vehicle.Transform.Forward.OnGround().Normalized(),
            box.Size.Z / 2,
            box.Size.X / 2);
    }

    public GroundBox MovedBy(Vector3 way) => this with { Middle = Middle + way.OnGround() };

    /// <summary>PERF: a quick check before the slower <see cref="GapTo"/>. False only if the gap is at least this many metres.</summary>
    public bool MayBeWithin(float metres, in GroundBox other)
    {
        // GapTo measures along and across a box. The larger of both measures is at least this share of the distance between the centres.
        const float LeastShare = 0.7f;
        var reach = (HalfLength + HalfWidth + other.HalfLength + other.HalfWidth + MathF.Max(0, metres)) / LeastShare;
        return (other.Middle - Middle).LengthSquared() < reach * reach;
    }

    /// <summary>Metres between both boxes, or a little less if they meet corner to corner. Negative if they overlap.</summary>
    public float GapTo(in GroundBox other)
    {
        var way = other.Middle - Middle;
        var along = MathF.Max(GapAlong(Forward, way, other), GapAlong(Forward.RightOnGround(), way, other));
        return MathF.Max(along, MathF.Max(GapAlong(other.Forward, way, other), GapAlong(other.Forward.RightOnGround(), way, other)));
    }

    float GapAlong(Vector3 axis, Vector3 way, in GroundBox other) =>
        MathF.Abs(Vector3.Dot(way, axis)) - ReachAlong(axis) - other.ReachAlong(axis);

    float ReachAlong(Vector3 axis) =>
        MathF.Abs(Vector3.Dot(Forward, axis)) * HalfLength + MathF.Abs(Vector3.Dot(Forward.RightOnGround(), axis)) * HalfWidth;
}
