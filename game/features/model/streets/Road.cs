using System.Numerics;

namespace Streethaul.Features;

/// <summary>
/// A street that can be driven on, built from one finished line: side lines, the ground it covers, where its name is
/// written, and where things may stand beside it.
/// </summary>
public class Road : Line, IFlatMeshInfo, MeshedObject
{
    public static readonly FeatureSlot Slot = FeatureSlot.Of<Road>(), WithNameSlot = FeatureSlot.Of<Road>("WithName");

    /// <summary>Names repeat along a street at about this distance in metres.</summary>
    public const float maxRoadNameGap = 35;

    readonly RoadFootprint footprint;

    /// <summary>With the ends, which belong to the junctions and have no waypoints.</summary>
    readonly RoadFootprint wholeFootprint;

    /// <summary>Also for a motorway, which has no spline that anybody draws.</summary>
    readonly List<Vector3> spawnSpline;
    RoadLimits? limits;
    RoadSpawns? leftSpawnsMade, rightSpawnsMade, extendedLeftSpawnsMade, extendedRightSpawnsMade;

    /// <summary>The scene objects that show the road; set and cleared by the visualization.</summary>
    public ProceduralMeshObject? meshObject { get; set; }
    ProceduralMeshObject? MeshedObject.MeshObject { get => meshObject; set => meshObject = value; }
    public SimulationObject? ProceduralSplineObject;

    /// <summary>
    /// Vertices of the two side lines. HACK: the "right" points lie on the left and the other way round, as the offset
    /// operation hands them out; the edges below lie where they say.
    /// </summary>
    public readonly List<Vector3> leftPoints, rightPoints;

    /// <summary>The side lines, one edge per centre segment.</summary>
    public readonly List<Edge> rightEdges, leftEdges;

    /// <summary>The lengths along each side up to each of its points.</summary>
    public readonly float[] distanceToSegmentIndexMapRight, distanceToSegmentIndexMapLeft;

    /// <summary>Nothing is put beside an edge that is marked.</summary>
    public readonly bool[] rightEdgeOverlapsLookup, leftEdgeOverlapsLookup;

    /// <summary>Centre, right and left edges.</summary>
    public readonly Edge[] allEdges;

    /// <summary>Two entries per point: 0 at the road's ends and 1 between them, so that the ends can fade.</summary>
    public readonly Vector2[] uvs;
    public readonly Vector3[] normals;
    public readonly float roadWidth;

    /// <summary>Position, yaw in degrees and size of each label; none for a road without a name.</summary>
    public readonly List<(Vector3 Position, float Yaw, float Size)>? roadNamePRS;

    /// <summary>Shares the line's spline and waypoints.</summary>
    public Road(Line line, float roadWidth)
        : base(line.featureWorldPoints, line.featurePoints2d, line.classProperty, line.geometryType, line.subClass, line.lyr,
            line.name, line.id, line.appearanceIndex, line.tileCenter, line.isMultiLineString)
    {
        this.roadWidth = roadWidth;
        splinePoints = spawnSpline = line.splinePoints;
        roadWaypointPoints = line.roadWaypointPoints;

        PolygonExtensions.GetOffsetEdgeList(featureWorldPoints, edges, out rightEdges, out leftEdges, out rightPoints, out leftPoints,
            roadWidth * 0.5f, RoadConstants.maxMiterScale);
        distanceToSegmentIndexMapRight = CumulativeLengths(rightEdges);
        distanceToSegmentIndexMapLeft = CumulativeLengths(leftEdges);
        rightEdgeOverlapsLookup = new bool[rightEdges.Count];
        leftEdgeOverlapsLookup = new bool[leftEdges.Count];
        allEdges = [.. edges, .. rightEdges, .. leftEdges];

        uvs = new Vector2[2 * featureWorldPoints.Length];
        uvs.AsSpan(2, uvs.Length - 4).Fill(Vector2.One);
        normals = new Vector3[uvs.Length];
        Array.Fill(normals, Vector3.UnitY);
        footprint = new RoadFootprint(roadWaypointPoints ?? featureWorldPoints, roadWidth);
        wholeFootprint = new RoadFootprint(featureWorldPoints, roadWidth);
        if (HasName)
            roadNamePRS = RoadLabels.Place(this);
    }

    public override Edge[] GetFeatureEdges() => allEdges;

    /// <summary>Made anew: few ask, and those copy it once.</summary>
    public PolygonMeshInfo polygonMeshInfo_flat => RoadRibbon.Build(featureWorldPoints, featureCenter);
    public virtual PolygonMeshInfo? PolygonMeshInfoFlat => polygonMeshInfo_flat;
    public float roadLeftSideTotalDistance => distanceToSegmentIndexMapLeft[^1];
    public float roadRightSideTotalDistance => distanceToSegmentIndexMapRight[^1];

    // ---- lines beyond each side, where things stand; few ask for them ----

    RoadLimits Limits => limits ??= new RoadLimits(this, SideSpacing.Offset);
    public List<Edge> rightLimitEdges => Limits.RightEdges;
    public List<Edge> leftLimitEdges => Limits.LeftEdges;
    public List<Vector3> rightLimitPoints => Limits.RightPoints;
    public List<Vector3> leftLimitPoints => Limits.LeftPoints;

    /// <summary>From the right limit line across the road to the left one.</summary>
    public List<Edge> limitEdges_Perpendiculars => Limits.Perpendiculars;

    // ---- places for objects ----

    MapRandom DrawsFor(bool isLeft, SpawnSpacing spacing) => MapRandom.At(featureCenter2d, (isLeft ? 1 : 2) + (spacing.IsSparse ? 2 : 0));

    RoadSpawns AlongSpline(bool isLeft, SpawnSpacing spacing)
    {
        // The near places are counted from the road's edge like the others, but a metre further out.
        var offset = roadWidth / 2
            + (spacing.IsSparse ? 0 : RoadConstants.splineSpawnPointsPerpendicularOffset - RoadConstants.spawnPointsPerpendicularOffset);
        return RoadSpawnPlaces.AlongSpline(new SplineRuler(spawnSpline), (isLeft ? leftEdges : rightEdges).Count, isLeft, offset, spacing,
            DrawsFor(isLeft, spacing));
    }

    RoadSpawns AlongSide(bool isLeft, SpawnSpacing spacing) =>
        RoadSpawnPlaces.AlongSide(isLeft ? leftEdges : rightEdges, isLeft ? distanceToSegmentIndexMapLeft : distanceToSegmentIndexMapRight,
            isLeft, spacing, DrawsFor(isLeft, spacing));

    // Along the curved centre line, close to the road and further out. Made anew:
    // the steps ask once, and the tile would keep them for good.
    public RoadSpawns spline_leftSpawns => AlongSpline(isLeft: true, SpawnSpacing.Near);
    public RoadSpawns spline_rightSpawns => AlongSpline(isLeft: false, SpawnSpacing.Near);
    public RoadSpawns extended_spline_leftSpawns => AlongSpline(isLeft: true, SpawnSpacing.Extended);
    public RoadSpawns extended_spline_rightSpawns => AlongSpline(isLeft: false, SpawnSpacing.Extended);

    /// <summary>Along the straight side lines; worked out when somebody asks.</summary>
    public RoadSpawns leftSpawns => leftSpawnsMade ??= AlongSide(isLeft: true, SideSpacing);
    public RoadSpawns rightSpawns => rightSpawnsMade ??= AlongSide(isLeft: false, SideSpacing);
    public RoadSpawns extended_leftSpawns => extendedLeftSpawnsMade ??= AlongSide(isLeft: true, SpawnSpacing.Extended);
    public RoadSpawns extended_rightSpawns => extendedRightSpawnsMade ??= AlongSide(isLeft: false, SpawnSpacing.Extended);
    private protected virtual SpawnSpacing SideSpacing => SpawnSpacing.Near;

    // ---- for streets that are put together from pieces; ours are bent as a whole ----

    public SidePieces CalculatePavement_Left() => SidePieces.Pavement(leftEdges, facesBack: false);
    public SidePieces CalculatePavement_Right() => SidePieces.Pavement(rightEdges, facesBack: true);
    public SidePieces CalculateRoadMiddleLaneSeparatorPoints() => SidePieces.LaneMarks(this);

    // ---- name labels; only for a road with a name ----

    public int DisplayPositions => roadNamePRS!.Count;
    public Vector3[] GetRoadDisplayPositions() => [.. roadNamePRS!.Select(l => l.Position)];
    public float[] GetRoadDisplayRotations() => [.. roadNamePRS!.Select(l => l.Yaw)];
    public float[] GetRoadDisplaySizes() => [.. roadNamePRS!.Select(l => l.Size)];

    // ---- what stands on the road ----

    public List<Vector3[]> footprintSegments => footprint.Rectangles();
    public Vector2 footprintMin => footprint.Min;
    public Vector2 footprintMax => footprint.Max;
    public bool FootprintContainsPoint(Vector3 point) => footprint.Contains(point) || wholeFootprint.Contains(point);
    public bool FootprintContainsAnyPoint(Vector3[] points) => Array.Exists(points, FootprintContainsPoint);

    public bool EdgesIntersectRoad(Edge[]? otherEdges) =>
        otherEdges is not null && PolygonExtensions.DoEdgeArraysIntersect(otherEdges, allEdges);

    public static bool EdgeIntersectsAny(in Edge edge, List<Edge> others) => RoadWalk.FirstCrossing(edge, others).Crosses;

    public (bool Crosses, Vector3 Point, int Index) EdgeIntersectsAnyRoadLeftSide(in Edge edge) => RoadWalk.FirstCrossing(edge, leftEdges);

    public (bool Crosses, Vector3 Point, int Index) EdgeIntersectsAnyRoadRightSide(in Edge edge) =>
        RoadWalk.FirstCrossing(edge, rightEdges);

    public (bool Crosses, Vector3 Point, int Index) EdgeIntersectsAnyRoadMiddle(in Edge edge) => RoadWalk.FirstCrossing(edge, edges);

    // ---- along and across ----

    public (int Index, float Surplus) GetIndexAtDistance_Left(float distance) =>
        GetIndexAtDistance(distanceToSegmentIndexMapLeft, distance);

    public (int Index, float Surplus) GetIndexAtDistance_Right(float distance) =>
        GetIndexAtDistance(distanceToSegmentIndexMapRight, distance);

    public Vector3 GetMirrorPointOnRightSide(Vector3 leftPoint, int leftIndex) =>
        RoadWalk.Mirror(leftPoint, leftEdges[leftIndex], leftEdges[leftIndex].directionRight, rightEdges, leftIndex, roadWidth);

    public Vector3 GetMirrorPointOnLeftSide(Vector3 rightPoint, int rightIndex) =>
        RoadWalk.Mirror(rightPoint, rightEdges[rightIndex], rightEdges[rightIndex].directionLeft, leftEdges, rightIndex, roadWidth);

    public (Vector3 Point, int Index) GetRoadLeftSidePointFromPoint(int index, float t, float distance, bool forward) =>
        GetRoadPointFromPoint(index, t, distance, leftEdges, forward);

    public (Vector3 Point, int Index) GetRoadRightSidePointFromPoint(int index, float t, float distance, bool forward) =>
        GetRoadPointFromPoint(index, t, distance, rightEdges, forward);

    public static (Vector3 Point, int Index) GetRoadPointFromPoint(int index, float t, float distance, List<Edge> edges, bool forward) =>
        RoadWalk.From(index, t, distance, edges, forward);

    public (List<Vector3> Before, List<Vector3> After) SplitRoadOnDistance(float at, bool includeSplitPoint) =>
        RoadWalk.Split(featureWorldPoints, at, distance, includeSplitPoint);

    public (List<Vector3> Before, List<Vector3> After) SplitRoadOnDistanceBackwards(float at, bool includeSplitPoint) =>
        RoadWalk.Split([.. featureWorldPoints.Reverse()], at, distance, includeSplitPoint);
}
