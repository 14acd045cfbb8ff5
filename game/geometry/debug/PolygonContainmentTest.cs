using System.Numerics;

namespace Streethaul.Geometry;

/// <summary>Tells whether an object stands in a ring of others. The ring closes only when it ends with its first object.</summary>
public sealed class PolygonContainmentTest : SceneComponent
{
    public SceneObject[] polygonPoints = [];
    public SceneObject? point;
    public bool isContained;

    /// <summary>Goes on counting from test to test; set it back for a fresh answer.</summary>
    public int intersectionCount;
    public Edge raycastEdge;
    readonly List<Edge> polygonEdges = [];

    public void Test()
    {
        polygonEdges.Clear();
        for (var i = 1; i < polygonPoints.Length; i++)
            polygonEdges.Add(new Edge(polygonPoints[i - 1].Transform.Position, polygonPoints[i].Transform.Position));
        if (point is not null)
            isContained = PolygonExtensions.PolygonContainsPointBoundedRaycast(Spans.Of(polygonEdges), point.Transform.Position,
                MappingConstants.HalfTileSize, out raycastEdge, ref intersectionCount);
    }

    protected override void EachFrame()
    {
        if (polygonPoints.Length == 0 || point is null)
            return;
        foreach (var edge in polygonEdges)
            DebugDraw.Line(edge.start, edge.end, Color.White);
        DebugDraw.Line(point.Transform.Position, point.Transform.Position + Vector3.UnitY * 150, Color.White);
        DebugDraw.Line(raycastEdge.start, raycastEdge.end, Color.White);
    }
}
