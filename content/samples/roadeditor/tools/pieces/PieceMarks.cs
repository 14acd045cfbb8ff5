using Streethaul.Sim.Roads;

namespace Streethaul.Content.Samples;

/// <summary>Draws the marks that the editor's settings ask for: names of pieces, handles in their middle, and light groups.</summary>
static class PieceMarks
{
    const float HandleSize = 1.8f; // metres

    static readonly Color handle = Look.Dark.WithAlpha(0.8f);

    public static void Draw(RoadEditor editor)
    {
        var placer = editor.Network.Placer;
        foreach (var piece in editor.Network.Pieces)
        {
            if (placer.showMovementHandlers)
                GroundGizmos.Dot(HandleOf(piece), HandleSize, handle);
            editor.Label(HandleOf(piece), placer.onlyShortNames ? piece.RoadSegment!.ShortTitleName : piece.Object.Name);
            if (placer.showLightInfo && piece.trafficLightCrossroad!.HasLights)
                LightMarks.DrawGroups(piece, editor);
        }
    }

    /// <summary>Returns the piece whose handle is at the pointer.</summary>
    public static RoadSegmentCreator? PieceAt(PointerPlace at, EditedNetwork network) => !network.Placer.showMovementHandlers ? null
        : network.Pieces.FirstOrDefault(piece => at.IsNear(HandleOf(piece), HandleSize));

    static Vector3 HandleOf(RoadSegmentCreator piece) =>
        RoadJunction.CanSplit(piece) ? RoadJunction.PlaceOn(piece, piece.GetCenterPoint()).Place : piece.GetCenterPoint();
}
