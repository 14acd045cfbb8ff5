using System.Numerics;

namespace Streethaul.Features;

/// <summary>
/// Creates two polygons around each segment of the route: a narrow one, which selects the features near the route, and a wide one, from
/// which a boundary can be computed.
/// </summary>
public sealed class TileAddFeatureHighlightPolygonsProcessing : TileStep
{
    List<HighlightPolygon> highlightPolygons = [], boundaryPolygons = [];

    public override string StepTitle => "Highlight polygons";

    public override void ProcessTile(Tile tile, TileConfiguration configuration)
    {
        highlightPolygons = [];
        boundaryPolygons = [];
        foreach (var route in (Vector3[][])[RouteInTile.ToPickup, RouteInTile.ToDestination])
        {
            GetAllSegmentsContainedInTile(tile, route, out var pieces);
            foreach (var piece in pieces)
                for (var i = 1; i < piece.Count; i++)
                {
                    highlightPolygons.Add(RouteInTile.Around(piece[i - 1], piece[i], lengthBuffer: 50, widthBuffer: 40));
                    boundaryPolygons.Add(RouteInTile.Around(piece[i - 1], piece[i], lengthBuffer: 200, widthBuffer: 300));
                }
        }
    }

    public static void GetAllSegmentsContainedInTile(Tile tile, Vector3[] route, out List<List<Vector3>> pieces) =>
        pieces = RouteInTile.Pieces(tile, route);

    public override void FinalizeProcessing(Tile tile)
    {
        tile.AddFinalFeatures(HighlightPolygon.Slot, highlightPolygons);
        tile.AddFinalFeatures(HighlightPolygon.BoundaryDefininingPolygonsSlot, boundaryPolygons);
    }

    public override object Clone() => new TileAddFeatureHighlightPolygonsProcessing();
}
