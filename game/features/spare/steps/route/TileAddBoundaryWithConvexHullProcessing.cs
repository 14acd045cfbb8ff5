using System.Numerics;

namespace Streethaul.Features;

/// <summary>
/// Builds the walls that keep the truck near the route. They surround the ground near the route in this tile, and don't follow the boundary
/// that was computed for the whole route.
/// </summary>
public sealed class TileAddBoundaryWithConvexHullProcessing : TileStep
{
    List<RouteBoundaryLine> routeBoundaryLines = [];

    public override string StepTitle => "Route boundary with convex hull";

    public override void ProcessTile(Tile tile, TileConfiguration configuration)
    {
        routeBoundaryLines = [];
        var polygons = tile.GetFeatures<HighlightPolygon>(HighlightPolygon.BoundaryDefininingPolygonsSlot) ?? [];
        var outline = ConvexOutline.Around(polygons.SelectMany(p => p.worldPointVertices));
        foreach (var side in Rings.Edges(Array.ConvertAll(outline, p => new Vector3((float)p.x, 0, (float)p.y))))
            routeBoundaryLines.Add(new RouteBoundaryLine(side.start, side.end));
    }

    public override void FinalizeProcessing(Tile tile) => tile.AddFinalFeatures(RouteBoundaryLine.Slot, routeBoundaryLines);

    public override object Clone() => new TileAddBoundaryWithConvexHullProcessing();
}
