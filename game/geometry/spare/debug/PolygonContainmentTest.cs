using System.Numerics;

namespace Streethaul.Geometry;

/// <summary>
/// A debugging tool that tells whether an object stands inside a ring of other objects. The last object must be the first one again,
/// otherwise the ring isn't closed.
/// </summary>
public sealed class PolygonContainmentTest : SceneComponent
{
    public SceneObject[] polygonPoints = [];
    public SceneObject? point;
    public bool isContained;

    /// <summary>Each test adds to this number. Set it to 0 before a new test, otherwise the result is wrong.</summary>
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
        for (var i = 1; i < polygonPoints.Length; i++)
            DebugDraw.Line(polygonPoints[i - 1].Transform.Position, polygonPoints[i].Transform.Position, Color.White);
        DebugDraw.Line(point.Transform.Position, point.Transform.Position + Vector3.UnitY * 150, Color.White);
        DebugDraw.Line(raycastEdge.start, raycastEdge.end, Color.White);
    }
}
