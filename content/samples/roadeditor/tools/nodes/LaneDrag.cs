using Streethaul.Sim.Roads;

namespace Streethaul.Content.Samples;

/// <summary>Pulls lanes out of a node as a road of their own, which ends where the pointer is let go.</summary>
sealed class LaneDrag(RoadEditor editor, TrafficNode node, Vector3 start) : NodeDrag
{
    Vector3? last;

    public override void To(PointerPlace at)
    {
        last = at.Ground;
        GroundMarks.Stretch(start, at.Ground, TownPieces.LaneWidth, TownPieces.LaneWidth, Look.Accent.WithAlpha(0.5f));
    }

    public override void End()
    {
        if (last is not { } end)
            return;
        var piece = EditedNetwork.PieceOf(node)!;
        editor.Remake(() =>
        {
            FreePieces.MakeFree(piece);
            piece.autoRecalculateCrossroad = false;
            var (lane, isExternal) = node.GetClosestLane(start);
            LaneExtrude.StartLaneExtrude(piece, node, lane, isExternal).CreateLaneExtrude(end, Rotations.Look((end - start).OnGround()));
            piece.UpdateCrosswalk(includeConnection: true);
            FreePieces.PutUpLights(piece);
        });
    }
}
