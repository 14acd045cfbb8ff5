using Streethaul.Sim.Roads;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Content.Samples;

/// <summary>Changes single paths and nodes. Their piece becomes a free one, and no longer lays its paths by itself.</summary>
static class PathEdits
{
    public static void Change(Path path, RoadEditor editor, Action<Path> change)
    {
        var piece = EditedNetwork.PieceOf(path)!;
        editor.Remake(() =>
        {
            if (piece.GetTempPath(0) == path)
            {
                change(path);
                piece.RecalculateCustomPath(recreatePath: false);
                return;
            }
            FreePieces.MakeFree(piece);
            piece.autoRecalculateCrossroad = false;
            change(path);
        });
    }

    /// <summary>Lets a path begin or end on the lane of its piece that is nearest to where it was dropped.</summary>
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

    /// <param name="leadsOut">Of the piece, where paths end. The others lead into it.</param>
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
        editor.Remake(() =>
        {
            FreePieces.MakeFree(piece);
            piece.autoRecalculateCrossroad = false;
            piece.AddAutoIgnore(path);
            path.SourceTrafficNode?.TryToRemovePath(path);
            PathHelper.DestroyPath(path);
        });
    }

    /// <summary>A piece without nodes goes, too.</summary>
    public static void Remove(TrafficNode node, RoadEditor editor)
    {
        var piece = EditedNetwork.PieceOf(node)!;
        editor.Remake(() =>
        {
            FreePieces.MakeFree(piece);
            piece.RemoveTrafficNode(node);
            if (piece.TrafficNodeCount == 0)
                editor.Network.Remove(piece);
            else
                FreePieces.LayPaths(piece);
        });
    }
}
