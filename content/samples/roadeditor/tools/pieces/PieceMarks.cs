using Streethaul.Sim.Roads;

namespace Streethaul.Content.Samples;

/// <summary>Shows of all pieces what the placer says: their names, a handle in their middle, and the groups of their lights.</summary>
static class PieceMarks
{
    public static IReadOnlyList<ToolButton> Buttons(RoadSegmentPlacer placer) =>
    [
        new("Whole names", () => placer.onlyShortNames = !placer.onlyShortNames, IsOn: () => !placer.onlyShortNames, BeginsGroup: true),
        new("Handles", () => placer.showMovementHandlers = !placer.showMovementHandlers, IsOn: () => placer.showMovementHandlers),
        new("Lights", () => placer.showLightInfo = !placer.showLightInfo, IsOn: () => placer.showLightInfo),
    ];

    public static void Draw(RoadEditor editor)
    {
        var placer = editor.Network.Placer;
        foreach (var piece in editor.Network.Pieces)
        {
            var middle = RoadJunction.CanPart(piece) ? RoadJunction.PlaceOn(piece, piece.GetCenterPoint()).Place : piece.GetCenterPoint();
            editor.Label(middle, placer.onlyShortNames ? piece.RoadSegment!.ShortTitleName : piece.Object.Name);
            if (placer.showMovementHandlers)
                EditorMarks.Point(middle, isSelected: false);
            if (placer.showLightInfo && LightSelection.IsLit(piece))
                LightMarks.DrawGroups(piece, editor);
        }
    }
}
