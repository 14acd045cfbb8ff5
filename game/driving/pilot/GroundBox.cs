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

    public GroundBox MovedBy(Vector3 offset) => this with { Middle = Middle + offset.OnGround() };

    /// <summary>PERF: a quick check before the slower <see cref="GapTo"/>. False only if the gap is at least this many metres.</summary>
    public bool MayBeWithin(float metres, in GroundBox other)
    {
        // GapTo measures along and across a box. The larger of both measures is at least this share of the distance between the centres.
        const float MinShare = 0.7f;
        var reach = (HalfLength + HalfWidth + other.HalfLength + other.HalfWidth + MathF.Max(0, metres)) / MinShare;
        return (other.Middle - Middle).LengthSquared() < reach * reach;
    }

    /// <summary>Metres between both boxes, or a little less if their corners are nearest to each other. Negative if they overlap.</summary>
    public float GapTo(in GroundBox other)
    {
        var offset = other.Middle - Middle;
        var along = MathF.Max(GapAlong(Forward, offset, other), GapAlong(Forward.RightOnGround(), offset, other));
        return MathF.Max(along, MathF.Max(GapAlong(other.Forward, offset, other), GapAlong(other.Forward.RightOnGround(), offset, other)));
    }

    float GapAlong(Vector3 axis, Vector3 offset, in GroundBox other) =>
        MathF.Abs(Vector3.Dot(offset, axis)) - ReachAlong(axis) - other.ReachAlong(axis);

    float ReachAlong(Vector3 axis) =>
        MathF.Abs(Vector3.Dot(Forward, axis)) * HalfLength + MathF.Abs(Vector3.Dot(Forward.RightOnGround(), axis)) * HalfWidth;
}
