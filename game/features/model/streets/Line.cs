using System.Numerics;

namespace Streethaul.Features;

/// <summary>
/// A line of points: a street of the map, a piece between two junctions into which it was cut, or a route. Base of <see cref="Road"/>.
/// </summary>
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

    /// <summary>
    /// Both ends of a line are extended by this many metres in the search for crossings. So streets that just miss each other are joined.
    /// </summary>
    internal const float EndBuffer = 4;

    public string classProperty = "", geometryType = "", subClass = "", lyr = "";
    public string? name;

    /// <summary>The lower 32 bits of the map's id. It hides the 64-bit id of the base class, which isn't set for lines.</summary>
    public new int id;

    /// <summary>The points at which the line is cut. The step that splits lines adds them.</summary>
    public readonly List<LineSplit> lineSplits = [];

    /// <summary>True for a line that became part of a junction. It must not be built as a road.</summary>
    public bool removeFlag;
    public int appearanceIndex;

    /// <summary>Length in metres.</summary>
    public float distance;
    public bool isMultiLineString, twoPointLine;

    /// <summary>The segments between neighbouring points.</summary>
    public Edge[] edges = [];
    public Edge bufferedStartEdge, bufferedEndEdge;
    public Vector3 lineMiddle;

    /// <summary>The length of the line up to each point, beginning with 0.</summary>
    public float[] distanceToSegmentIndexMapMiddle = [];

    /// <summary>
    /// For each point there are three entries: the point itself, its forward and its backward Bezier handle. Empty for a street that wasn't
    /// cut yet.
    /// </summary>
    public List<Vector3> splinePoints = [];

    /// <summary>The centre line in few points. It is computed after the junctions have changed the spline's ends.</summary>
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

    /// <summary>Creates a piece of another line. It keeps the map coordinates of the whole line.</summary>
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

    /// <summary>Always false, because nothing sets <see cref="twoPointLine"/>.</summary>
    public bool IsTwoPointLine => twoPointLine;
    public bool HasName => !string.IsNullOrEmpty(name);
    public Vector3 startPoint => featureWorldPoints[0];
    public Vector3 endPoint => featureWorldPoints[^1];

    /// <summary>True if an end of the line lies on the tile's border, so that the street continues in the next tile.</summary>
    public bool IsCutByTileBorder => IsAtBorder(tileSpacePoints[0]) || IsAtBorder(tileSpacePoints[^1]);
    static bool IsAtBorder(Vector3 point) => MathF.Max(MathF.Abs(point.X), MathF.Abs(point.Z)) > MappingConstants.HalfTileSize - 1;

    public Edge roadStartEdge => edges[0];
    public Edge roadEndEdge => edges[^1];

    /// <summary>The direction from the first point into the line.</summary>
    public Vector3 lineStartDirection => (featureWorldPoints[1] - featureWorldPoints[0]).Normalized();

    /// <summary>The direction from the last point back into the line.</summary>
    public Vector3 lineEndDirection => (featureWorldPoints[^2] - featureWorldPoints[^1]).Normalized();

    public virtual void OffsetPosition(Vector3 offset) { }

    public virtual float ProximityCheck(Vector3 referencePosition) => MeshBounds.SquaredDistanceTo(referencePosition);

    public virtual bool IsInProximity { get; set; }
    public Bounds MeshBounds { get; set; }

    public virtual void CalculateBounds() => MeshBounds = Bounds.Around(featureWorldPoints);

    public void CalculateDistance() => distance = Helpers.CalculateDistance(featureWorldPoints);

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

    /// <summary>
    /// Finds the segment at a distance from the line's start, and the distance from the segment's start. Beyond the end, it returns the
    /// last segment and 0.
    /// </summary>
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

    /// <summary>The segment. The first and the last one are extended by <see cref="EndBuffer"/>.</summary>
    public Edge GetEdgeWithEndBuffer(int index) =>
        index == 0 ? bufferedStartEdge : index == edges.Length - 1 ? bufferedEndEdge : edges[index];

    // ---- other lines ----

    public readonly record struct LineIntersection(
        Vector3 intersectionPoint,
        int thisLineIntersectedSegmentIndex,
        int otherLineIntersectedSegmentIndex);

    /// <summary>Adds all crossings of the two lines, whose ends are extended by <see cref="EndBuffer"/>.</summary>
    public void CalculateIntersections(Line other, List<LineIntersection> crossings) => MapLineCrossings.Collect(this, other, crossings);

    public (bool Crosses, Vector3 Point, int Index, int OtherIndex) IntersectsLine(Line other) => MapLineCrossings.First(this, other);

    public (bool Touch, Vector3 Point, RoadJunctionConnection Own, RoadJunctionConnection Others) DoLineEndsTouch(
        Line other,
        float squaredDistance) =>
        MapLineCrossings.EndsTouch(this, other, squaredDistance);

    public List<Line> SplitLine(List<LineSplit> splits) => LineCutter.Cut(this, splits);
    public static bool CheckSplitLinePoints(List<Vector3> points) => LineCutter.RemoveRepeatedPoints(points);

    public void CalculateRoadWaypointPoints() => roadWaypointPoints = LineWaypoints.Build(featureWorldPoints, splinePoints);
    public void EnsureOriginalEndPoints(List<Vector3> points) => LineWaypoints.EnsureEnds(points, startPoint, endPoint);
}
