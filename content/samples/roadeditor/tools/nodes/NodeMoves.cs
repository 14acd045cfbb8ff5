using Streethaul.Sim.Roads;

namespace Streethaul.Content.Samples;

/// <summary>Moves nodes of any piece, and lets everything that hangs on them follow.</summary>
static class NodeMoves
{
    /// <summary>Metres from the end of another piece within which a dragged end takes its place.</summary>
    const float CatchDistance = 5;

    /// <summary>Nodes of a roundabout are made anew, so the one that stands for the moved one then is returned.</summary>
    public static TrafficNode Move(TrafficNode node, Vector3 place, EditedNetwork network)
    {
        var piece = EditedNetwork.PieceOf(node)!;
        var index = piece.GetNodeIndex(node);
        if (piece.Get<Roundabout>() is { } roundabout && piece.roadSegmentType == RoadSegmentType.Roundabout)
        {
            MoveEntrance(roundabout, node, place);
            return piece.TryToGetNode(index)!;
        }
        place = network.Config.SnapDragged(place) with { Y = piece.GetDraggedHeight(node.Transform.Position.Y, place.Y) };
        var partner = node.NodeIsMerged && network.Config.AutoMoveMergedNodes ? node.MergeNode : null;
        if (piece.IsCustomStraight)
            MoveRoadEnd(piece, node, place, network);
        else
        {
            FreePieces.MakeFree(piece);
            BentLanes.MoveNode(piece, node, place, node.Transform.Rotation);
        }
        if (partner is not null && !piece.IsCustomStraight)
            Follow(partner, node);
        return node;
    }

    static void MoveEntrance(Roundabout roundabout, TrafficNode node, Vector3 place)
    {
        var entrance = Enumerable.Range(0, roundabout.EntranceNodeCount).FirstOrDefault(i => roundabout.GetEntranceNode(i) == node, -1);
        var way = roundabout.Transform.ToLocal(place);
        var angle = MathF.Atan2(way.Z, way.X) / MathF.Tau;
        roundabout.UpdateEntrancePosition(entrance, angle < 0 ? angle + 1 : angle);
    }

    static void MoveRoadEnd(RoadSegmentCreator road, TrafficNode node, Vector3 place, EditedNetwork network)
    {
        if (network.Config.AutoMergeNodes && FindEndAt(place, road, network) is { } caught)
            node.Transform.Place(caught.Transform.Position, BentRoad.Opposite(caught));
        else
            node.Transform.Place(place, network.Config.RoundDragged(BentRoad.DirectionAtEnd(road, node, place)));
        BentRoad.Bend(road);
    }

    /// <summary>The end of another piece that a dragged end can join.</summary>
    static TrafficNode? FindEndAt(Vector3 place, RoadSegmentCreator piece, EditedNetwork network) => network.Nodes
        .Where(node => EditedNetwork.PieceOf(node) != piece
            && node.TrafficNodeType is TrafficNodeType.Default or TrafficNodeType.TrafficArea
            && !node.LockPathAutoCreation)
        .Where(node => !node.NodeIsMerged || EditedNetwork.PieceOf(node.MergeNode!) == piece)
        .Where(node => Vector3.Distance(node.Transform.Position.OnGround(), place.OnGround()) < CatchDistance)
        .MinBy(node => Vector3.DistanceSquared(node.Transform.Position, place));

    // ---- neighbours ----

    /// <summary>Roads that end at the piece keep their ends there.</summary>
    public static void LetNeighboursFollow(RoadSegmentCreator piece)
    {
        foreach (var node in piece.createdTrafficNodes)
        {
            if (node.NodeIsMerged && piece.roadSegmentCreatorConfig.AutoMoveMergedNodes)
                Follow(node.MergeNode!, node);
        }
        piece.AttachAllInnerOuterPaths(includeOuter: piece.roadSegmentCreatorConfig.AutoRecalculateExternalPaths);
    }

    /// <summary>Only bent roads and free pieces can give way.</summary>
    static void Follow(TrafficNode follower, TrafficNode node)
    {
        var piece = EditedNetwork.PieceOf(follower)!;
        var rotation = BentRoad.Opposite(node);
        if (piece.IsCustomStraight)
        {
            follower.Transform.Place(node.Transform.Position, rotation);
            BentRoad.Bend(piece);
        }
        else if (piece.roadSegmentType == RoadSegmentType.CustomSegment)
            BentLanes.MoveNode(piece, follower, node.Transform.Position, rotation);
    }
}
