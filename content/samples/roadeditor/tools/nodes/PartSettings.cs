/*
 * Builds the settings for a single node or path, each with a callback that applies the edit. Node
 * edits free the piece, change the node and then refit the piece's paths, while path edits go
 * through PathEdits.Change.
 */
using Streethaul.Sim.Roads;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Content.Samples;

/// <summary>Returns the settings of a single node or path.</summary>
static class PartSettings
{
    public static IReadOnlyList<ToolSettings> Of(TrafficNode node, RoadEditor editor)
    {
        var place = new PlaceSettings(node.Transform);
        var piece = EditedNetwork.PieceOf(node)!;
        return
        [
            new($"Node of {piece.Object.Name}", place, () =>
            {
                FreePieces.MakeFree(piece);
                BentLanes.MoveNode(piece, node, place.Place, place.RotationOf(node.Transform));
                NodeMoves.LetNeighboursFollow(piece);
                Refit(piece);
                editor.MarkChanged<PiecesPart>();
            }),
            new("Lanes", node, () =>
            {
                FreePieces.MakeFree(piece);
                node.ClearEmptyLanes();
                node.Resize();
                Refit(piece);
                editor.MarkChanged<PiecesPart>();
            }),
        ];
    }

    /// <summary>
    /// PathEdits turns the flag off when a path of a free piece is edited. The paths of such a
    /// piece are only updated, since recreating them would lose the edit.
    /// </summary>
    static void Refit(RoadSegmentCreator piece)
    {
        if (piece.autoRecalculateCrossroad)
            FreePieces.RecreatePaths(piece);
        else
            piece.UpdatePaths(includeOuter: false);
    }

    public static IReadOnlyList<ToolSettings> Of(Path path, RoadEditor editor) =>
    [
        new($"Path of {EditedNetwork.PieceOf(path)!.Object.Name}", path, () => PathEdits.Change(path, editor, static changed =>
        {
            changed.CreatePath();
            // Speed limits belong to the waypoints, so they are reset after CreatePath has made
            // these.
            changed.ResetSpeedLimit();
        })),
    ];
}
