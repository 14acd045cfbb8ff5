using Streethaul.Sim.Roads;

namespace Streethaul.Content.Samples;

/// <summary>The ground that a vehicle covers on a parking place or at a stop.</summary>
/// <param name="Ahead">Direction of the vehicle, one metre long.</param>
readonly record struct ParkedArea(Vector3 Middle, Vector3 Ahead, Vector3 Size)
{
    /// <summary>Neighbours share a painted line, so their areas touch.</summary>
    const float Line = 0.3f; // metres

    /// <summary>Height in metres that a parked car needs. Places on a bridge are higher above those below it.</summary>
    const float Headroom = 3;

    public static IEnumerable<ParkedArea> Of(ParkingLineSettings row, RoadSegmentCreator piece)
    {
        var ahead = Vector3.Transform(row.NodeDirection, piece.Transform.Rotation).OnGround().Normalized();
        return Enumerable.Range(0, row.PlaceCount)
            .Select(place => piece.Transform.ToWorld(row.LineStartPointLocal + row.GetLocalLineOffset(place)))
            .Select(middle => new ParkedArea(middle, ahead, row.PlaceSize));
    }

    /// <summary>Two rectangles of the same height overlap unless they lie apart in the direction of one of their sides.</summary>
    public bool Overlaps(ParkedArea other)
    {
        var (area, offset) = (this, other.Middle - Middle);
        return MathF.Abs(offset.Y) < Headroom && !Array.Exists(
            [Ahead, Ahead.RightOnGround(), other.Ahead, other.Ahead.RightOnGround()],
            side => MathF.Abs(Vector3.Dot(offset, side)) > area.ReachAlong(side) + other.ReachAlong(side) - Line);
    }

    float ReachAlong(Vector3 side) =>
        (MathF.Abs(Vector3.Dot(Ahead, side)) * Size.Z + MathF.Abs(Vector3.Dot(Ahead.RightOnGround(), side)) * Size.X) / 2;
}
