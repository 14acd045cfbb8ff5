using System.Numerics;

namespace Streethaul.Features;

/// <summary>
/// The strip between a tile's border and an inner square. While the player drives in it, the tiles beyond the nearest border are requested.
/// </summary>
public sealed class Frame
{
    const int Corners = 4;

    readonly Dictionary<SimplePolygon, Vector3> polygonToCornerDirection = [];
    readonly List<SimplePolygon> framePolygons, cornerPolygons;

    public readonly SimplePolygon outerPolygon;
    public readonly List<Vector3> outerBoundaryPoints, innerHolePoints;
    public readonly Vector3 frameCenter;

    /// <summary>
    /// The two squares must run in opposite directions, and the last point of the inner one must be next to the first outer corner.
    /// </summary>
    public Frame(List<Vector3> outerBoundary, List<Vector3> innerHole)
    {
        if (outerBoundary.Count != Corners || innerHole.Count != Corners)
            throw new ArgumentException("A frame has four corners in each ring.");
        outerBoundaryPoints = outerBoundary;
        innerHolePoints = innerHole;
        framePolygons = CreateFramePolygons(outerBoundary, innerHole);
        frameCenter = Rings.Mean(outerBoundary);
        cornerPolygons = [];
        for (var i = 0; i < Corners; i++)
            AddCorner(i);
        outerPolygon = new SimplePolygon(outerBoundary);
    }

    public IReadOnlyList<SimplePolygon> FramePolygons => framePolygons;
    public IReadOnlyList<SimplePolygon> CornerPolygons => cornerPolygons;

    static List<SimplePolygon> CreateFramePolygons(List<Vector3> o, List<Vector3> i) =>
    [
        new([o[0], i[3], i[0], i[1], i[2], o[1], o[2], o[3], o[0]]),
        new([o[0], o[1], i[2], i[3], o[0]]),
    ];

    void AddCorner(int i)
    {
        var corner = outerBoundaryPoints[i];
        var inner = innerHolePoints[Corners - 1 - i];
        var alongNext = Project(inner - corner, outerBoundaryPoints[(i + 1) % Corners] - corner);
        var alongPrevious = Project(inner - corner, outerBoundaryPoints[(i + Corners - 1) % Corners] - corner);
        var polygon = new SimplePolygon([corner, corner + alongNext, inner, corner + alongPrevious, corner]);
        cornerPolygons.Add(polygon);
        polygonToCornerDirection[polygon] = (corner - inner).Normalized();
    }

    static Vector3 Project(Vector3 v, Vector3 onto)
    {
        var squared = Vector3.Dot(onto, onto);
        return squared < float.Epsilon ? Vector3.Zero : onto * (Vector3.Dot(v, onto) / squared);
    }

    public bool IsPointWithinFrame(Vector3 point) =>
        IsPointInHole(point, framePolygons[0].pointArray) || IsPointInHole(point, framePolygons[1].pointArray);

    public bool IsPointWithinCorners(Vector3 point, out Vector3 cornerDirection)
    {
        foreach (var polygon in cornerPolygons)
        {
            if (!IsPointInHole(point, polygon.pointArray))
                continue;
            cornerDirection = polygonToCornerDirection[polygon];
            return true;
        }
        cornerDirection = Vector3.Zero;
        return false;
    }

    public bool IsPointWithinInnerHole(Vector3 point) => IsPointInHole(point, Spans.Of(innerHolePoints));

    /// <summary>True for every point inside the tile's border.</summary>
    public bool IsPointWithinEitherHoles(Vector3 point) => IsPointInHole(point, outerPolygon.pointArray);

    public static bool IsPointInHole(Vector3 point, ReadOnlySpan<Vector3> hole) => Rings.Contains(hole, point);

    /// <summary>Finds an intersection of the edge with the tile's border.</summary>
    public bool GetIntersectionWithFrame(Edge edge, out Vector3 intersectionPoint)
    {
        intersectionPoint = Vector3.Zero;
        foreach (var border in outerPolygon.polygonEdges)
            if (PolygonExtensions.DoEdgesIntersect(edge, border, out intersectionPoint))
                return true;
        return false;
    }

    /// <summary>All points where the edge crosses the tile's border, in the order of the border's sides.</summary>
    internal List<Vector3> Crossings(Edge edge)
    {
        var crossings = new List<Vector3>();
        foreach (var border in outerPolygon.polygonEdges)
            if (PolygonExtensions.DoEdgesIntersect(edge, border, out var crossing))
                crossings.Add(crossing);
        return crossings;
    }

    /// <summary>The direction in which the border nearest to the point is crossed, from inside to outside.</summary>
    public Vector3 GetPrincipalDirection(Vector3 point)
    {
        var nearest = float.MaxValue;
        var result = Vector3.Zero;
        for (var i = 1; i <= Corners; i++)
        {
            var start = outerBoundaryPoints[i - 1];
            var end = outerBoundaryPoints[i % Corners];
            var direction = (end - start).Normalized();
            var along = Math.Clamp(Vector3.Dot(point - start, direction), 0, (end - start).Length());
            var distance = Vector3.Distance(point, start + direction * along);
            if (!(distance < nearest))
                continue;
            nearest = distance;
            var normal = new Vector3(-direction.Z, direction.Y, direction.X);
            result = Vector3.Dot(normal, point - frameCenter) < 0 ? -normal : normal;
        }
        return result;
    }

    public Vector3 GetPrincipalDirectionWithCornerRespect(Vector3 point) =>
        IsPointWithinCorners(point, out var direction) ? direction : GetPrincipalDirection(point);
}
