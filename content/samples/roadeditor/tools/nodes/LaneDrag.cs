/*
 * Turns one lane of a node into a road of its own. The constructor picks the lane closest to the
 * start point, To moves the loose end of the extrusion over the ground, and Draw shows the strip.
 * End reads the same extrusion and builds the road from it.
 */
using Streethaul.Sim.Roads;

namespace Streethaul.Content.Samples;

/// <summary>Drags a lane out of a node. It becomes a road that ends where the mouse button is released.</summary>
sealed class LaneDrag : NodeDrag
{
    readonly RoadEditor editor;
    readonly RoadSegmentCreator piece;
    readonly LaneExtrude lane;

    public LaneDrag(RoadEditor editor, TrafficNode node, Vector3 start)
    {
        this.editor = editor;
        piece = EditedNetwork.PieceOf(node)!;
        var (index, isExternal) = node.GetClosestLane(start);
        lane = LaneExtrude.StartLaneExtrude(piece, node, index, isExternal);
    }

    public override void To(PointerPlace at) => lane.DragTo(at.Ground);

    public override void Draw()
    {
        if (lane.CurrentExtrudeState == ExtrudeState.IsDrag)
        {
            GroundGizmos.Strip(
                lane.StartDragPosition,
                lane.CurrentDragPosition,
                TownPieces.LaneWidth,
                TownPieces.LaneWidth,
                Look.Accent.WithAlpha(0.5f));
        }
    }

    public override void End()
    {
        // An extrusion that isn't in the drag state leaves the piece as it is, so it isn't made
        // free either.
        if (lane.CurrentExtrudeState != ExtrudeState.IsDrag)
            return;
        FreePieces.MakeFree(piece);
        // While this is off, WholeNodeDrag only updates the crosswalk when the piece is moved,
        // instead of creating its paths again.
        piece.autoRecalculateCrossroad = false;
        var offset = lane.CurrentDragPosition - lane.StartDragPosition;
        lane.CreateLaneExtrude(lane.CurrentDragPosition, Rotations.Look(offset.OnGround()));
        piece.UpdateCrosswalk(includeConnection: true);
        FreePieces.AddLightPosts(piece);
        editor.MarkChanged<PiecesPart>();
    }
}
