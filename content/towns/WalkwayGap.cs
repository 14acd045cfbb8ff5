using Streethaul.Sim.Roads;

namespace Streethaul.Content;

/// <summary>Removes walkways where something else is to be built beside the road, such as parking places.</summary>
/// <param name="along">The direction of the road.</param>
/// <param name="size">Size of the gap in metres, across the road and along it.</param>
sealed class WalkwayGap(Vector3 middle, Vector3 along, Vector2 size)
{
    readonly Vector3 along = along.OnGround().Normalized();

    /// <summary>
    /// Returns the two nodes at which the walkways end after the removal: before the gap and behind it. Null if no walkway led through the
    /// gap.
    /// </summary>
    public (PedestrianNode Before, PedestrianNode After)? OpenIn(RoadSegmentCreator piece)
    {
        List<PedestrianNode> ends = [];
        foreach (var node in WalkwaysOf(piece))
        {
            foreach (var next in node.DefaultConnectedPedestrianNodes.ToArray())
            {
                if (IsCrosswalk(node, next) || !IsOf(next, piece) || !Covers(node, next))
                    continue;
                node.RemoveConnection(next);
                ends.Add(node);
                ends.Add(next);
            }
        }
        foreach (var node in ends.Distinct().Where(node => node.ConnectedTrafficNode is null && Covers(node, node)).ToArray())
        {
            ends.RemoveAll(end => end == node);
            piece.cornerPedestrianNodes.Remove(node);
            node.Object.DestroyNow();
        }
        return ends.Count == 0 ? null : (ends.MinBy(DistanceAlong)!, ends.MaxBy(DistanceAlong)!);
    }

    static PedestrianNode[] WalkwaysOf(RoadSegmentCreator piece) =>
        [.. piece.GetAllCrosswalkNodes(), .. piece.CornerNodes.Object.GetInChildren<PedestrianNode>()];

    static bool IsCrosswalk(PedestrianNode a, PedestrianNode b) =>
        a.ConnectedTrafficNode is { } road && road == b.ConnectedTrafficNode;

    /// <summary>
    /// Whether a node belongs to the piece. Walkways that were drawn by hand belong to no piece, and count as part of this one.
    /// </summary>
    static bool IsOf(PedestrianNode node, RoadSegmentCreator piece) =>
        (node.Object.GetInParents<RoadSegmentCreator>() ?? piece) == piece;

    float DistanceAlong(PedestrianNode node) => Vector3.Dot(node.Transform.Position - middle, along);

    /// <summary>Returns whether any part of the walkway between two nodes lies in the gap.</summary>
    bool Covers(PedestrianNode a, PedestrianNode b)
    {
        var start = InGap(a);
        var offset = InGap(b) - start;
        float first = 0, last = 1;
        for (var axis = 0; axis < 2; axis++)
        {
            var half = size[axis] / 2;
            if (MathF.Abs(offset[axis]) < Vectors.ShortestDirection)
            {
                if (MathF.Abs(start[axis]) > half)
                    return false;
                continue;
            }
            var oneSide = (-half - start[axis]) / offset[axis];
            var other = (half - start[axis]) / offset[axis];
            first = MathF.Max(first, MathF.Min(oneSide, other));
            last = MathF.Min(last, MathF.Max(oneSide, other));
        }
        return first <= last;
    }

    /// <summary>Position of a node relative to the middle of the gap: across the road, and along it.</summary>
    Vector2 InGap(PedestrianNode node) =>
        new(Vector3.Dot(node.Transform.Position - middle, along.RightOnGround()), DistanceAlong(node));
}
