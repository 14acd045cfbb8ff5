using System.Numerics;

namespace Streethaul.Features;

/// <summary>Lines a little outside a road's sides, and edges across the whole road from one to the other.</summary>
sealed class RoadLimits
{
    public readonly List<Edge> RightEdges, LeftEdges, Perpendiculars;
    public readonly List<Vector3> RightPoints, LeftPoints;

    public RoadLimits(Road road, float beyondSide)
    {
        var offset = road.roadWidth * 0.5f + beyondSide;
        PolygonExtensions.GetOffsetEdgeList(
            road.featureWorldPoints,
            road.edges,
            out RightEdges,
            out LeftEdges,
            out RightPoints,
            out LeftPoints,
            offset,
            RoadConstants.maxMiterScale);
        PolygonExtensions.GetEdgeListPerpendiculars(RightEdges, clockwise: false, 2 * offset, out Perpendiculars);
    }
}
