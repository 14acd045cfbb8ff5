using System.Numerics;

namespace Streethaul.Geometry;

/// <summary>Tests and measurements of edges, rings and areas on the ground. Most methods call a class that does the calculation.</summary>
public static class PolygonExtensions
{
    public static readonly Vector3 raycastDirection = BoundedRay.Direction;

    public static bool DoEdgesIntersect(Vector3 p1, Vector3 p2, Vector3 p3, Vector3 p4) => SegmentCrossing.Find(p1, p2, p3, p4, out _);

    public static bool DoEdgesIntersect(in Edge edgeA, in Edge edgeB) => SegmentCrossing.Exists(edgeA, edgeB);

    public static bool DoEdgesIntersect(Vector3 p1, Vector3 p2, in Edge edgeB) =>
        SegmentCrossing.Find(p1, p2, edgeB.start, edgeB.end, out _);

    /// <summary>The intersection point is returned at height 0.</summary>
    public static bool DoEdgesIntersect(in Edge edgeA, in Edge edgeB, out Vector3 intersectionPoint)
    {
        var crosses = SegmentCrossing.Find(edgeA.start, edgeA.end, edgeB.start, edgeB.end, out var along);
        intersectionPoint = crosses ? (edgeA.start + (edgeA.end - edgeA.start) * along).OnGround() : Vector3.Zero;
        return crosses;
    }

    public static bool EdgesIntersect(List<Edge> l1, List<Edge> l2) => DoEdgeArraysIntersect(Spans.Of(l1), Spans.Of(l2));

    public static bool DoEdgeListsIntersect(List<Edge> thisEdgeList, List<Edge> thatEdgeList) => EdgesIntersect(thisEdgeList, thatEdgeList);

    public static bool DoEdgeArraysIntersect(ReadOnlySpan<Edge> thisEdgeArray, ReadOnlySpan<Edge> thatEdgeArray) =>
        SegmentCrossing.FindPair(thisEdgeArray, thatEdgeArray).First != -1;

    public static bool DoEdgeArraysIntersect(ReadOnlySpan<Edge> thisEdgeArray, ReadOnlySpan<Edge> thatEdgeArray,
        out int thisEdgeArrayEdgeIndex, out int thatEdgeArrayEdgeIndex)
    {
        (thisEdgeArrayEdgeIndex, thatEdgeArrayEdgeIndex) = SegmentCrossing.FindPair(thisEdgeArray, thatEdgeArray);
        return thisEdgeArrayEdgeIndex != -1;
    }

    /// <summary>
    /// Sets the entries of those edges of the first list that cross an edge of the second. Entries that are true already stay true.
    /// </summary>
    public static void EdgeListCrossCheck(List<Edge> thisEdgeList, List<Edge> thatEdgeList, ref bool[] thisEdgeListOverlap)
    {
        for (var i = 0; i < thisEdgeList.Count; i++)
            thisEdgeListOverlap[i] |= SegmentCrossing.FindAny(thisEdgeList[i], Spans.Of(thatEdgeList)) != -1;
    }

    /// <summary>The angle in degrees. It is positive if the other edge is turned counter-clockwise from the main one.</summary>
    public static float GetIntersectionAngle(in Edge mainEdge, in Edge otherEdge) => EdgeAngles.Between(mainEdge, otherEdge);

    /// <summary>The angle in degrees, from 0 to 90.</summary>
    public static float GetIntersectionAngleAcute(in Edge mainEdge, in Edge otherEdge)
    {
        var angle = MathF.Abs(EdgeAngles.Between(mainEdge, otherEdge));
        return angle > 90 ? 180 - angle : angle;
    }

    public static float EdgesDominantAngle(List<Edge> edges) => EdgeAngles.Dominant(Spans.Of(edges));

    public static bool DoesLineIntersectCircle(Vector2 p1, Vector2 p2, Vector2 circleCenter, float radius,
        out Vector2 intersection1, out Vector2 intersection2) =>
        CircleCrossing.Find(p1, p2, circleCenter, radius, out intersection1, out intersection2);

    public static bool DoesLineIntersectCircle(Vector2 p1, Vector2 p2, Vector2 circleCenter, float radius) =>
        CircleCrossing.Find(p1, p2, circleCenter, radius, out _, out _);

    /// <summary>
    /// Returns the lines at a distance on both sides of a line. HACK: the names of the point lists are swapped: "left" points lie on the
    /// right, and the right edges connect them. <see cref="Road"/> has the same swapped names, so they must be corrected there too.
    /// </summary>
    public static void GetOffsetEdgeList(
        IReadOnlyList<Vector3> points,
        Edge[] edges,
        out List<Edge> rightEdgeList,
        out List<Edge> leftEdgeList,
        out List<Vector3> rightSidePoints,
        out List<Vector3> leftSidePoints,
        float offset,
        float maxMiterScale) =>
        SideLines.Build(points, edges, offset, maxMiterScale, out leftSidePoints, out rightSidePoints, out rightEdgeList, out leftEdgeList);

    public static void GetEdgeListPerpendiculars(List<Edge> edges, bool clockwise, float distance, out List<Edge> perpendiculars) =>
        perpendiculars = SideLines.Perpendiculars(edges, clockwise, distance);

    public static void GeneratePolygonPointsFromSegment(Vector3 start, Vector3 end, out Vector3 segmentDirection, out Vector3[] points,
        float segmentWidth, float lengthBuffer, float widthBuffer) =>
        points = SegmentRectangle.OnGround(start, end, segmentWidth, lengthBuffer, widthBuffer, out segmentDirection);

    /// <summary>Points are latitude and longitude.</summary>
    public static void GeneratePolygonPointsFromSegmentCoordinateSpace(Vector2d start, Vector2d end, out Vector2d[] points,
        double segmentWidth, double lengthBuffer, double widthBuffer) =>
        points = SegmentRectangle.OnMap(start, end, segmentWidth, lengthBuffer, widthBuffer);

    public static Vector2d RotateClockwiseCoordinateSpace(Vector2d vector) => new(vector.y, -vector.x);

    public static Vector2d RotateCounterClockwiseCoordinateSpace(Vector2d vector) => new(-vector.y, vector.x);

    public static bool PointsContainPoint(List<Vector3> pointList, Vector3 point) => Rings.Contains(Spans.Of(pointList), point);

    public static bool PointsContainPoint(ReadOnlySpan<Vector3> pointArray, Vector3 point) => Rings.Contains(pointArray, point);

    public static bool PointsContainPoints(List<Vector3> outer, List<Vector3> inner) => Rings.ContainsAll(Spans.Of(outer), Spans.Of(inner));

    public static bool PointsContainPoints(ReadOnlySpan<Vector3> outer, ReadOnlySpan<Vector3> inner) => Rings.ContainsAll(outer, inner);

    public static bool PointsContainPolygon(ReadOnlySpan<Vector3> points, SimplePolygon polygon) =>
        Rings.ContainsAll(points, polygon.pointArray);

    public static bool PolygonEdgesIntersect(SimplePolygon p1, SimplePolygon p2) => DoEdgeArraysIntersect(p1.polygonEdges, p2.polygonEdges);

    public static bool PolygonContainsPoint(SimplePolygon polygon, Vector3 point) => Rings.Contains(polygon.pointArray, point);

    public static bool PolygonContainsPoint(HighlightPolygon polygon, Vector3 point) => Rings.Contains(polygon.WorldPointArray, point);

    /// <summary>The point must be relative to the polygon's centre. Holes are ignored.</summary>
    public static bool PolygonContainsPoint(Polygon polygon, Vector3 point) => Rings.Contains(polygon.polygonLocalPoints, point);

    public static bool PolygonContainsPoints(Polygon polygon, ReadOnlySpan<Vector3> points) =>
        Rings.ContainsAll(polygon.polygonLocalPoints, points);

    public static bool PolygonContainsAtLeastOnePoint(SimplePolygon polygon, ReadOnlySpan<Vector3> points) =>
        Rings.ContainsAny(polygon.pointArray, points);

    public static bool PolygonContainsAtLeastOnePoint(HighlightPolygon polygon, ReadOnlySpan<Vector3> points) =>
        Rings.ContainsAny(polygon.WorldPointArray, points);

    public static bool PolygonContainsAtLeastOnePoint(Polygon polygon, ReadOnlySpan<Vector3> points) =>
        Rings.ContainsAny(polygon.polygonLocalPoints, points);

    /// <summary>The point is in scene space. A point in a hole isn't in the polygon.</summary>
    public static bool PolygonContainsPointBoundedRaycast(Polygon polygon, Vector3 point, float tileExtends) =>
        BoundedRay.CountCrossings(BoundedRay.From(point, tileExtends), polygon.GetFeatureEdges()) % 2 == 1;

    public static bool PolygonContainsAtLeastOnePoint(Polygon polygon, Vector3[] points, float tileExtends) =>
        Array.Exists(points, p => PolygonContainsPointBoundedRaycast(polygon, p, tileExtends));

    /// <summary>Also returns the ray of the last tested point, and adds all crossings to <paramref name="intersectionCount"/>.</summary>
    public static bool PolygonContainsAtLeastOnePoint(
        Polygon polygon,
        Vector3[] points,
        float tileExtends,
        out Edge raycastEdge,
        ref int intersectionCount)
    {
        raycastEdge = default;
        foreach (var point in points)
            if (PolygonContainsPointBoundedRaycast(polygon.GetFeatureEdges(), point, tileExtends, out raycastEdge, ref intersectionCount))
                return true;
        return false;
    }

    /// <summary>True if the object overlaps the neighbour, or if both have nearly the same centre.</summary>
    public static bool IsFeatureClipping(
        Feature neighbor,
        Edge[] edges,
        PolygonalSpawnPositionFeature roadsideFeature,
        ref bool isFeatureClipping)
    {
        const float samePlaceSquared = 0.1f;
        if (neighbor.featureCenter.IsCloseToSqrMagnitude(roadsideFeature.featureCenter, samePlaceSquared))
            return true;
        var clips = neighbor is Road road
            ? road.EdgesIntersectRoad(edges) || road.FootprintContainsAnyPoint(roadsideFeature.Footprint)
            : DoEdgeArraysIntersect(edges, neighbor.GetFeatureEdges())
                || (neighbor.IsPolygonType() && Rings.ContainsAll(neighbor.featureWorldPoints, roadsideFeature.Footprint));
        isFeatureClipping |= clips;
        return clips;
    }

    /// <summary>
    /// Counts how many edges are crossed by the ray that <see cref="BoundedRay"/> returns. The point is inside if the number is odd. The
    /// crossings are added to <paramref name="intersectionCount"/>, which should be 0 before.
    /// </summary>
    public static bool PolygonContainsPointBoundedRaycast(ReadOnlySpan<Edge> edges, Vector3 point, float tileExtends,
        out Edge raycastEdge, ref int intersectionCount)
    {
        raycastEdge = BoundedRay.From(point, tileExtends);
        intersectionCount += BoundedRay.CountCrossings(raycastEdge, edges);
        return intersectionCount % 2 == 1;
    }

    /// <summary>The area is positive if the ring runs counter-clockwise, as seen from above.</summary>
    public static float SignedAreaXZ(List<Vector3> pts) => Rings.SignedArea(Spans.Of(pts));

    public static float SignedAreaXZ(ReadOnlySpan<Vector3> pts) => Rings.SignedArea(pts);

    public static bool IsClockwise(List<Vector3> pts) => SignedAreaXZ(pts) < 0;

    public static bool IsClockwise(ReadOnlySpan<Vector3> pts) => SignedAreaXZ(pts) < 0;

    public static bool IsCounterClockwise(List<Vector3> pts) => SignedAreaXZ(pts) > 0;

    public static bool IsCounterClockwise(ReadOnlySpan<Vector3> pts) => SignedAreaXZ(pts) > 0;
}
