using System.Numerics;

namespace Streethaul.Features;

/// <summary>A street, path or route as a row of points, and each piece that a street is cut into. Base of <see cref="Road"/>.</summary>
public class Line : Feature, IProximityActor, ILODActor
{
    public static readonly FeatureSlot
        RawSlot = FeatureSlot.Of<Line>("Raw"),
        HighlightSlot = FeatureSlot.Of<Line>("Highlight"),
        FinalizedSlot = FeatureSlot.Of<Line>("Finalized"),
        WithinBoundsSlot = FeatureSlot.Of<Line>("WithinBounds"),
        OutOfBoundsSlot = FeatureSlot.Of<Line>("OutOfBounds"),
        RawRoadNameSlot = FeatureSlot.Of<Line>("RawRoadName"),
        FilteredRoadNameSlot = FeatureSlot.Of<Line>("FilteredRoadName"),
        WithinBoundsRoadNameSlot = FeatureSlot.Of<Line>("WithinBoundsRoadName"),
        OutOfBoundsRoadNameSlot = FeatureSlot.Of<Line>("OutOfBoundsRoadName");

    /// <summary>A crossing test then also sees a line that ends this far short of another.</summary>
    internal const float EndBuffer = 4;

    public string classProperty = "", geometryType = "", subClass = "", lyr = "";
    public string? name;

    /// <summary>The line's own number, apart from the 64-bit one of every feature.</summary>
    public new int id;

    /// <summary>Filled by the step that splits the lines.</summary>
    public readonly List<LineSplit> lineSplits = [];

    /// <summary>The junction step sets it on lines that a junction has swallowed.</summary>
    public bool removeFlag;
    public int appearanceIndex;

    /// <summary>Length in metres.</summary>
    public float distance;
    public bool isMultiLineString;

    /// <summary>One per pair of neighbouring points.</summary>
    public Edge[] edges = [];
    public Edge bufferedStartEdge, bufferedEndEdge;
    public Vector3 lineMiddle;

    /// <summary>The length up to each point, starting with 0.</summary>
    public float[] distanceToSegmentIndexMapMiddle = [];

    /// <summary>Per point: the anchor, its handle forwards and its handle backwards. Empty for a line that was never cut.</summary>
    public List<Vector3> splinePoints = [];

    /// <summary>The centre line in few points; computed once the junctions have bent the spline's ends.</summary>
    public Vector3[]? roadWaypointPoints;

    public Line(IReadOnlyList<Vector3> points, Vector2d[]? coordinates, Vector3 tileCenter) : base(points, coordinates, tileCenter) =>
        Measure();

    public Line(
        IReadOnlyList<Vector3> points,
        Vector2d[]? coordinates,
        string classProperty,
        string geometryType,
        string subClass,
        string lyr,
        string? name,
        int id,
        int appearanceIndex,
        Vector3 tileCenter,
        bool isMultiLineString) : base(points, coordinates, tileCenter)
    {
        this.classProperty = classProperty;
        this.geometryType = geometryType;
        this.subClass = subClass;
        this.lyr = lyr;
        this.name = name;
        this.id = id;
        this.appearanceIndex = appearanceIndex;
        this.isMultiLineString = isMultiLineString;
        Measure();
    }

    /// <summary>A piece of another line, with all of that line's map coordinates.</summary>
    public Line(Line source, IReadOnlyList<Vector3> points)
        : this(points, source.featurePoints2d, source.classProperty, source.geometryType, source.subClass, source.lyr,
            source.name, source.id, source.appearanceIndex, source.tileCenter, source.isMultiLineString) =>
        CalculateSpline();

    void Measure()
    {
        if (featureWorldPoints.Length < 2)
            throw new ArgumentException("A line has at least two points.");
        CalculateDistance();
        CalculateBounds();
        CalculateEdges();
    }

    public override FeatureType GetFeatureType => FeatureType.Line;
    public override Edge[] GetFeatureEdges() => edges;
    public bool HasName => !string.IsNullOrEmpty(name);
    public Vector3 startPoint => featureWorldPoints[0];
    public Vector3 endPoint => featureWorldPoints[^1];

    /// <summary>It goes on in the next tile, however little of it lies in this one.</summary>
    public bool IsCutByTileBorder => IsAtBorder(tileSpacePoints[0]) || IsAtBorder(tileSpacePoints[^1]);
    static bool IsAtBorder(Vector3 point) => MathF.Max(MathF.Abs(point.X), MathF.Abs(point.Z)) > MappingConstants.HalfTileSize - 1;

    public Edge roadStartEdge => edges[0];
    public Edge roadEndEdge => edges[^1];

    /// <summary>From the first point into the line.</summary>
    public Vector3 lineStartDirection => (featureWorldPoints[1] - featureWorldPoints[0]).Normalized();

    /// <summary>From the last point back into the line.</summary>
    public Vector3 lineEndDirection => (featureWorldPoints[^2] - featureWorldPoints[^1]).Normalized();

    public virtual void OffsetPosition(Vector3 offset) { }

    public virtual float ProximityCheck(Vector3 referencePosition) =>
        Vector3.DistanceSquared(referencePosition, MeshBounds.ClosestPoint(referencePosition));

    public virtual bool IsInProximity { get; set; }
    public Bounds MeshBounds { get; set; }

    public virtual void CalculateBounds() => MeshBounds = Bounds.Around(featureWorldPoints);

    public void CalculateDistance()
    {
        distance = 0;
        for (var i = 1; i < featureWorldPoints.Length; i++)
            distance += Vector3.Distance(featureWorldPoints[i - 1], featureWorldPoints[i]);
    }

    public void CalculateEdges()
    {
        var points = featureWorldPoints;
        edges = new Edge[points.Length - 1];
        for (var i = 0; i < edges.Length; i++)
            edges[i] = new Edge(points[i], points[i + 1]);
        bufferedStartEdge = new Edge(edges[0].start - edges[0].directionNormalized * EndBuffer, edges[0].end);
        bufferedEndEdge = new Edge(edges[^1].start, edges[^1].end + edges[^1].directionNormalized * EndBuffer);
        distanceToSegmentIndexMapMiddle = CumulativeLengths(edges);
        var (index, surplus) = GetIndexAtDistance_Middle(distance * 0.5f);
        lineMiddle = edges[index].GetPointOnEdge(surplus);
    }

    public void CalculateSpline() => LineSpline.Append(featureWorldPoints, splinePoints);

    internal static float[] CumulativeLengths(IReadOnlyList<Edge> edges)
    {
        var lengths = new float[edges.Count + 1];
        for (var i = 0; i < edges.Count; i++)
            lengths[i + 1] = lengths[i] + edges[i].magnitude;
        return lengths;
    }

    /// <summary>The segment that holds the point at a distance, and how far into it; beyond the end, the last segment and 0.</summary>
    public static (int Index, float Surplus) GetIndexAtDistance(float[] cumulativeLengths, float distance)
    {
        for (var i = 0; i < cumulativeLengths.Length - 1; i++)
            if (distance <= cumulativeLengths[i + 1])
                return (i, distance - cumulativeLengths[i]);
        return (cumulativeLengths.Length - 2, 0);
    }

    public (int Index, float Surplus) GetIndexAtDistance_Middle(float distance) =>
        GetIndexAtDistance(distanceToSegmentIndexMapMiddle, distance);

    public (Edge Segment, Vector3 Point) GetSegmentAtLinePercentage(float fraction)
    {
        var target = distance * fraction;
        var sum = 0f;
        foreach (var edge in edges)
        {
            sum += edge.magnitude;
            if (target <= sum && edge.magnitude > 0)
                return (edge, edge.GetPointOnEdgePercentage((target - (sum - edge.magnitude)) / edge.magnitude));
        }
        return (edges[0], edges[0].midPoint);
    }

    /// <summary>The edge, lengthened by 4 m where the line begins or ends.</summary>
    public Edge GetEdgeWithEndBuffer(int index) =>
        index == 0 ? bufferedStartEdge : index == edges.Length - 1 ? bufferedEndEdge : edges[index];

    // ---- other lines ----

    public readonly record struct LineIntersection(
        Vector3 intersectionPoint,
        int thisLineIntersectedSegmentIndex,
        int otherLineIntersectedSegmentIndex);

    /// <summary>Adds every crossing, also with a line that stops up to 4 m short of this one.</summary>
    public void CalculateIntersections(Line other, List<LineIntersection> crossings) => LineCrossings.Collect(this, other, crossings);

    public (bool Crosses, Vector3 Point, int Index, int OtherIndex) IntersectsLine(Line other) => LineCrossings.First(this, other);

    public (bool Touch, Vector3 Point, RoadJunctionConnection Own, RoadJunctionConnection Others) DoLineEndsTouch(
        Line other,
        float squaredDistance) =>
        LineCrossings.EndsTouch(this, other, squaredDistance);

    public List<Line> SplitLine(List<LineSplit> splits) => LineCutter.Cut(this, splits);
    public static bool CheckSplitLinePoints(List<Vector3> points) => LineCutter.DropDoubles(points);

    public void CalculateRoadWaypointPoints() => roadWaypointPoints = LineWaypoints.Build(featureWorldPoints, splinePoints);
    public void EnsureOriginalEndPoints(List<Vector3> points) => LineWaypoints.KeepEnds(points, startPoint, endPoint);
}
