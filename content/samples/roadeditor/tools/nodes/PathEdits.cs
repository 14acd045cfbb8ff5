using Streethaul.Sim.Roads;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Content.Samples;

/// <summary>
/// Changes single paths and nodes. Their piece becomes a free one, unless the path is the middle of a bent road. After a change of a path,
/// a free piece no longer generates its paths automatically.
/// </summary>
static class PathEdits
{
    public static void Change(Path path, RoadEditor editor, Action<Path> change)
    {
        var piece = EditedNetwork.PieceOf(path)!;
        editor.MarkChanged<PiecesPart>();
        if (piece.GetTempPath(0) == path)
        {
            change(path);
            piece.RecalculateCustomPath(recreatePath: false);
            return;
        }
        FreePieces.MakeFree(piece);
        piece.autoRecalculateCrossroad = false;
        change(path);
    }

    /// <summary>Joins one end of a path to the nearest lane of its piece.</summary>
    public static void JoinLane(Path path, bool atEnd)
    {
        var (dropped, lane) = NearestLane(EditedNetwork.PieceOf(path)!, atEnd ? path.EndPosition : path.StartPosition, atEnd);
        PathAttachHelper.Attach(new(path, atEnd ? path.SourceTrafficNode : dropped, atEnd ? dropped : path.ConnectedTrafficNode)
        {
            SourceLaneIndex = atEnd ? path.SourceLaneIndex : lane,
            TargetLaneIndex = atEnd ? lane : path.ConnectedLaneIndex,
            ShouldReparent = true,
            AttachToNodes = true,
            IsRightSide = true,
        });
    }

    /// <param name="leadsOut">True for lanes that lead out of the piece, where paths end. False for lanes that lead into it.</param>
    static (TrafficNode Node, int Lane) NearestLane(RoadSegmentCreator piece, Vector3 place, bool leadsOut)
    {
        var lanes = from node in piece.createdTrafficNodes
                    from lane in Enumerable.Range(0, node.GetLaneCount(externalLanes: leadsOut))
                    select (Node: node, Lane: lane);
        return lanes.MinBy(lane => Vector3.DistanceSquared(lane.Node.GetLanePosition(lane.Lane, leftLane: leadsOut), place));
    }

    public static void Remove(Path path, RoadEditor editor)
    {
        var piece = EditedNetwork.PieceOf(path)!;
        FreePieces.MakeFree(piece);
        piece.autoRecalculateCrossroad = false;
        piece.AddAutoIgnore(path);
        path.SourceTrafficNode?.TryToRemovePath(path);
        PathHelper.DestroyPath(path);
        editor.MarkChanged<PiecesPart>();
    }

    /// <summary>Removes a node. A piece that leads nowhere without it is removed, too.</summary>
    public static void Remove(TrafficNode node, RoadEditor editor)
    {
        var piece = EditedNetwork.PieceOf(node)!;
        FreePieces.MakeFree(piece);
        piece.RemoveTrafficNode(node);
        if (piece.TrafficNodeCount < 2)
            editor.Network.Remove(piece);
        else
            FreePieces.RecreatePaths(piece);
        editor.MarkChanged<PiecesPart>();
    }
}
