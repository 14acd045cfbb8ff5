using Streethaul.Sim.Roads;

namespace Streethaul.Content.Samples;

/// <summary>Moves nodes of any piece, together with everything that is joined to them.</summary>
static class NodeMoves
{
    /// <summary>Distance in metres within which a dragged end snaps to the end of another piece.</summary>
    const float CatchDistance = 5;

    /// <summary>Returns the moved node. For a roundabout this is a new one, because it creates its nodes again.</summary>
    public static TrafficNode Move(TrafficNode node, Vector3 place, EditedNetwork network)
    {
        var piece = EditedNetwork.PieceOf(node)!;
        if (piece.Get<Roundabout>() is { } roundabout && piece.roadSegmentType == RoadSegmentType.Roundabout)
            return MoveEntrance(roundabout, node, place);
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

    static TrafficNode MoveEntrance(Roundabout roundabout, TrafficNode node, Vector3 place)
    {
        var entrance = Enumerable.Range(0, roundabout.EntranceNodeCount).First(i => roundabout.GetEntranceNode(i) == node);
        var offset = roundabout.Transform.ToLocal(place);
        var angle = MathF.Atan2(offset.Z, offset.X) / MathF.Tau;
        if (roundabout.HasRoom(entrance, angle))
        {
            var initial = angle - roundabout.EntranceNodes[entrance].AdditiveCircuralPosition;
            roundabout.UpdateEntrancePosition(entrance, initial - MathF.Floor(initial));
        }
        return roundabout.GetEntranceNode(entrance)!;
    }

    static void MoveRoadEnd(RoadSegmentCreator road, TrafficNode node, Vector3 place, EditedNetwork network)
    {
        if (network.Config.AutoMergeNodes && FindEndAt(place, road, network) is { } caught)
            node.Transform.Place(caught.Transform.Position, BentRoad.Opposite(caught));
        else
            node.Transform.Place(place, network.Config.RoundDragged(BentRoad.DirectionAtEnd(road, node, place)));
        BentRoad.Bend(road);
    }

    /// <summary>Finds the end of another piece to which a dragged end can be joined.</summary>
    static TrafficNode? FindEndAt(Vector3 place, RoadSegmentCreator piece, EditedNetwork network) => network.Nodes
        .Where(node => EditedNetwork.PieceOf(node) != piece
            && node.TrafficNodeType is TrafficNodeType.Default or TrafficNodeType.TrafficArea
            && !node.LockPathAutoCreation)
        .Where(node => !node.NodeIsMerged || EditedNetwork.PieceOf(node.MergeNode!) == piece)
        .Where(node => Vector3.Distance(node.Transform.Position.OnGround(), place.OnGround()) < CatchDistance)
        .MinBy(node => Vector3.DistanceSquared(node.Transform.Position, place));

    // ---- neighbours ----

    /// <summary>Moves the ends of roads that are joined to a piece after the piece itself was moved.</summary>
    public static void LetNeighboursFollow(RoadSegmentCreator piece)
    {
        foreach (var node in piece.createdTrafficNodes)
        {
            if (node.NodeIsMerged && piece.roadSegmentCreatorConfig.AutoMoveMergedNodes)
                Follow(node.MergeNode!, node);
        }
        piece.AttachAllInnerOuterPaths(includeOuter: piece.roadSegmentCreatorConfig.AutoRecalculateExternalPaths);
    }

    /// <summary>Only bent roads and free pieces can follow, because the shape of all others is fixed.</summary>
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
