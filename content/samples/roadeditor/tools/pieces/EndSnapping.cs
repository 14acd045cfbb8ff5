using Streethaul.Sim;
using Streethaul.Sim.Roads;

namespace Streethaul.Content.Samples;

/// <summary>An end of a piece of road.</summary>
/// <param name="Place">Its position relative to the piece.</param>
/// <param name="Out">The direction that leads out of the piece, relative to it.</param>
readonly record struct PieceEnd(Vector3 Place, Vector3 Out)
{
    public static PieceEnd[] Of(RoadSegmentCreator piece) => [.. NodesOf(piece).Select(node => new PieceEnd(
        piece.Transform.ToLocal(node.Transform.Position),
        Vector3.Transform(node.Transform.Forward, Quaternion.Inverse(piece.Transform.Rotation))))];

    /// <summary>The nodes on the ring of a roundabout aren't ends.</summary>
    public static IEnumerable<TrafficNode> NodesOf(RoadSegmentCreator piece) =>
        piece.createdTrafficNodes.Where(node => piece.Get<Roundabout>() is not { } roundabout || roundabout.IsEntranceNode(node));
}

/// <summary>Lets a piece that is being placed or moved go to the end of another one near by, so that the two are joined.</summary>
static class EndSnapping
{
    /// <summary>
    /// Distance in metres along the road within which two ends attract each other. They still do when one piece lies on the other as far as
    /// the middle of a crossroad.
    /// </summary>
    const float ReachAlong = 14;

    /// <summary>The same distance across the road.</summary>
    const float ReachAcross = 6;

    /// <summary>Cosine of the largest angle by which a piece turns to fit an end.</summary>
    const float LargestTurnCosine = 0.7f;

    /// <summary>Returns where the piece touches the nearest end. Null if no end is near.</summary>
    /// <param name="placeAt">
    /// Returns the position at which the piece would be without other ends, for each height that it may have.
    /// </param>
    /// <param name="turns">Whether the piece may turn, so that its end faces the other one.</param>
    public static (Vector3 Place, Quaternion Rotation)? Find(
        IEnumerable<PieceEnd> ends,
        Func<float, Vector3> placeAt,
        Quaternion rotation,
        IEnumerable<TrafficNode> others,
        bool turns = true)
    {
        var free = others.ToArray();
        var near =
            from end in ends
            let offset = Vector3.Transform(end.Place, rotation)
            let direction = Vector3.Transform(end.Out, rotation)
            from other in free
            let goal = other.Transform.Position - offset
            let gap = (goal - placeAt(goal.Y)).OnGround()
            let along = direction * Vector3.Dot(gap, direction)
            where along.Length() < ReachAlong && (gap - along).Length() < ReachAcross
            where Vector3.Dot(direction, -other.Transform.Forward) > (turns ? LargestTurnCosine : 0.999f)
            orderby gap.LengthSquared()
            select (End: end, Direction: direction, Other: other);
        if (near.FirstOrDefault() is not { Other: { } caught } found)
            return null;
        var turned = Rotations.Yaw(Angles.Turn(found.Direction, -caught.Transform.Forward)) * rotation;
        return (caught.Transform.Position - Vector3.Transform(found.End.Place, turned), turned);
    }

    /// <summary>Returns the ends of the network at which another piece can begin.</summary>
    /// <param name="moved">Pieces that are being moved. Their own ends don't count, nor those that follow them.</param>
    public static IEnumerable<TrafficNode> FreeEnds(EditedNetwork network, IReadOnlyCollection<RoadSegmentCreator> moved) =>
        from piece in network.Pieces
        where !moved.Contains(piece)
        from node in PieceEnd.NodesOf(piece)
        where node.TrafficNodeType == TrafficNodeType.Default
            && (!node.NodeIsMerged || moved.Contains(EditedNetwork.PieceOf(node.MergeNode!)!) && !piece.IsCustom(includeStraight: true))
        select node;
}
