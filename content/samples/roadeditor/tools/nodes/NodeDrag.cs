using Streethaul.Sim.Roads;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Content.Samples;

/// <summary>A part of a piece that is being dragged.</summary>
abstract class NodeDrag
{
    public abstract void To(PointerPlace at);
    public virtual void End() { }

    /// <summary>Called in each frame during the drag.</summary>
    public virtual void Draw() { }
}

/// <summary>A node that is being dragged, together with everything joined to it.</summary>
sealed class WholeNodeDrag : NodeDrag
{
    readonly RoadEditor editor;
    readonly Vector3 fromPointer, start;

    /// <summary>The parking places of the piece. A road that is created again to be bent has none until the drag ends.</summary>
    readonly ParkingPart.Record[] parking;
    TrafficNode node;

    public WholeNodeDrag(RoadEditor editor, TrafficNode node, PointerPlace pointer)
    {
        this.editor = editor;
        parking = ParkingPart.WriteOf(EditedNetwork.PieceOf(node)!, editor.Network);
        this.node = BentRoad.MakeBendable(node, editor);
        start = this.node.Transform.Position;
        fromPointer = start - pointer.At(start.Y);
    }

    public override void To(PointerPlace at)
    {
        var place = at.At(node.Transform.Position.Y) + fromPointer;
        node = NodeMoves.Move(node, place with { Y = at.Ground.Y }, editor.Network);
        editor.MarkChanged<PiecesPart>();
        var piece = EditedNetwork.PieceOf(node)!;
        piece.SetNodeOffset(piece.GetNodeIndex(node), node.Transform.Position - start);
    }

    /// <summary>Shows how far the node was moved.</summary>
    public override void Draw()
    {
        var piece = EditedNetwork.PieceOf(node)!;
        var offset = piece.GetNodeOffset(piece.GetNodeIndex(node));
        editor.Label(node.Transform.Position + node.Transform.Forward * 5, $"{offset.Length():0.0} m");
    }

    public override void End()
    {
        var piece = EditedNetwork.PieceOf(node)!;
        piece.ClearNodeOffsets();
        if (parking.Length > 0)
            FreePieces.MakeFree(piece); // only free pieces can have parking places
        if (piece is { roadSegmentType: RoadSegmentType.CustomSegment, autoRecalculateCrossroad: true })
            FreePieces.RecreatePaths(piece);
        else if (piece.roadSegmentType == RoadSegmentType.CustomSegment)
        {
            piece.UpdateCrosswalk(includeConnection: true);
            FreePieces.AddLightPosts(piece);
        }
        if (piece.Parking.lineDatas.Count == 0)
            ParkingPart.Read(parking, editor.Network);
    }
}

/// <summary>A control point that is being dragged. Either end of a path can be dropped on another lane of the piece.</summary>
sealed class PointDrag(RoadEditor editor, string name, Path path, int point, PointerPlace pointer) : NodeDrag
{
    /// <summary>Metres above the ground at which the point stays.</summary>
    readonly float lift = path.Nodes[point].Position.Y - pointer.Ground.Y;

    bool IsEnd => point == path.Nodes.Count - 1;

    public override void To(PointerPlace at) => PathEdits.Change(path, editor, changed =>
    {
        var place = editor.Network.Config.SnapDragged(at.At(at.Ground.Y + lift), SnapObjectType.PathNode);
        if (SmoothLine.Is(changed) && EditedNetwork.PieceOf(changed)!.GetTempPath(0) == changed)
            SmoothLine.Move(changed, point, place);
        else
            changed.Nodes[point].Position = place;
        changed.CreatePath();
    });

    public override void End()
    {
        if (!IsEnd && point != 0 || editor.Network.FindOrNull<Path>(name) is not { } dropped)
            return;
        PathEdits.JoinLane(dropped, atEnd: IsEnd);
    }
}
