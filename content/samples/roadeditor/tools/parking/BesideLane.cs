using Streethaul.Sim;
using Streethaul.Sim.Roads;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Content.Samples;

/// <summary>
/// Converts positions beside a bent lane to those beside a straight road, and back. On the straight road, x is metres to the right of the
/// road's middle, and z is metres along the lane. So parking places for a straight road also fit beside a bent one. All other positions are
/// relative to the lane's piece.
/// </summary>
sealed class BesideLane
{
    /// <summary>Distance in metres between the points that follow a bend.</summary>
    const float Step = 4;

    /// <summary>Length in metres of the imaginary lane that leads straight from a node into its piece.</summary>
    const float BehindNode = 100;

    /// <summary>Deviation in metres below which a lane counts as straight.</summary>
    const float LeastBend = 0.1f;

    readonly Vector3[] line;

    /// <summary>Distance in metres from the lane's start to each point of the line.</summary>
    readonly float[] distances;

    public BesideLane(Path lane) : this(EditedNetwork.PieceOf(lane)!, lane.WaypointPositions) { }

    /// <summary>
    /// For places that cars reach from a single node: instead of the real lane, it takes a straight one that begins there.
    /// </summary>
    public BesideLane(TrafficNode node) : this(
        EditedNetwork.PieceOf(node)!,
        [KerbOf(node), KerbOf(node) - node.Transform.Forward * BehindNode])
    { }

    static Vector3 KerbOf(TrafficNode node) =>
        node.GetLanePosition(Math.Max(node.GetLaneCount(externalLanes: false) - 1, 0), leftLane: false);

    BesideLane(RoadSegmentCreator piece, IEnumerable<Vector3> points)
    {
        Piece = piece;
        line = [.. points.Select(piece.Transform.ToLocal)];
        distances = new float[line.Length];
        for (var i = 1; i < line.Length; i++)
            distances[i] = distances[i - 1] + Vector3.Distance(line[i - 1], line[i]);
    }

    public RoadSegmentCreator Piece { get; }
    public float Length => distances[^1];
    public Vector3 Start => line[0];
    public Vector3 End => line[^1];

    public Vector3 ToPiece(Vector3 place) =>
        At(place.Z) + DirectionAt(place.Z).RightOnGround() * (place.X - TownParking.LaneOffset);

    public Vector3 FromPiece(Vector3 place)
    {
        var nearest = Enumerable.Range(0, line.Length - 1)
            .Select(i => (i, Point: Math3d.ProjectPointOnLineSegment(line[i], line[i + 1], place)))
            .MinBy(found => Vector3.DistanceSquared(found.Point, place));
        var along = distances[nearest.i] + Vector3.Distance(line[nearest.i], nearest.Point);
        var across = Vector3.Dot(place - nearest.Point, DirectionAt(along).RightOnGround());
        return new(TownParking.LaneOffset + across, 0, along);
    }

    /// <summary>Returns the rotation from the straight road to the lane.</summary>
    public Quaternion TurnAt(float along) => Rotations.Look(DirectionAt(along));

    /// <summary>Returns how far the lane deviates, between two distances, from the tangent in the middle.</summary>
    public float BendBetween(float start, float end)
    {
        var middle = (start + end) / 2;
        var right = DirectionAt(middle).RightOnGround();
        return MathF.Max(BendTo(start), BendTo(end));

        float BendTo(float along) => MathF.Abs(Vector3.Dot(At(along) - At(middle), right));
    }

    public bool IsStraight => BendBetween(0, Length) < LeastBend;

    /// <summary>Returns points that keep a path on the lane between two distances. A straight lane needs none.</summary>
    public IEnumerable<Vector3> Follow(float start, float end)
    {
        if (IsStraight)
            yield break;
        for (var along = start + Step; along < end - Step / 2; along += Step)
            yield return At(along);
    }

    Vector3 At(float along)
    {
        var (stretch, share) = Find(along);
        return line[stretch] + (line[stretch + 1] - line[stretch]) * share;
    }

    /// <summary>The direction changes evenly from point to point.</summary>
    Vector3 DirectionAt(float along)
    {
        var (stretch, share) = Find(along);
        return Vector3.Lerp(DirectionAtPoint(stretch), DirectionAtPoint(stretch + 1), Math.Clamp(share, 0, 1)).OnGround().Normalized();
    }

    Vector3 DirectionAtPoint(int i) => (line[Math.Min(i + 1, line.Length - 1)] - line[Math.Max(i - 1, 0)]).Normalized();

    /// <summary>Beyond its ends, the lane continues straight on.</summary>
    (int Stretch, float Share) Find(float along)
    {
        var stretch = 0;
        while (stretch < line.Length - 2 && distances[stretch + 1] < along)
            stretch++;
        return (stretch, (along - distances[stretch]) / MathF.Max(distances[stretch + 1] - distances[stretch], Vectors.ShortestDirection));
    }
}
