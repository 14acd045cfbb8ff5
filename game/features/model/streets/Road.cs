using System.Numerics;

namespace Streethaul.Features;

/// <summary>
/// A road on which vehicles drive. Mostly it is the piece of a street between two junctions. It has side lines, the ground that it covers,
/// the positions of its name, and the positions of objects beside it.
/// </summary>
public class Road : Line, IFlatMeshInfo, MeshedObject
{
    public static readonly FeatureSlot Slot = FeatureSlot.Of<Road>(), WithNameSlot = FeatureSlot.Of<Road>("WithName");

    /// <summary>Distance between repetitions of the name along a road, in metres.</summary>
    public const float maxRoadNameGap = 35;

    readonly RoadFootprint footprint;

    /// <summary>
    /// Follows the line's own points. <see cref="footprint"/> follows the waypoints, which differ from them in curves and near junctions.
    /// </summary>
    readonly RoadFootprint wholeFootprint;

    /// <summary>The spline along which objects are placed. A motorway has one too, although its <c>splinePoints</c> are empty.</summary>
    readonly List<Vector3> spawnSpline;
    RoadLimits? limits;
    RoadSpawns? leftSpawnsMade, rightSpawnsMade, extendedLeftSpawnsMade, extendedRightSpawnsMade;

    /// <summary>The scene objects that show the road. The visualization sets them.</summary>
    public ProceduralMeshObject? meshObject { get; set; }
    ProceduralMeshObject? MeshedObject.MeshObject { get => meshObject; set => meshObject = value; }
    public SimulationObject? ProceduralSplineObject;

    /// <summary>
    /// The points of the two side lines. HACK: the names are swapped, "right" points lie on the left, because the method that offsets lines
    /// returns them so. The names of the edges below are correct.
    /// </summary>
    public readonly List<Vector3> leftPoints, rightPoints;

    // ---- the side lines have one edge for each segment of the centre line ----

    public readonly List<Edge> rightEdges, leftEdges;

    // The length of the side line up to each of its points.
    public readonly float[] distanceToSegmentIndexMapRight;
    public readonly float[] distanceToSegmentIndexMapLeft;

    // True for edges beside which no objects are placed.
    public readonly bool[] rightEdgeOverlapsLookup;
    public readonly bool[] leftEdgeOverlapsLookup;

    /// <summary>The edges of the centre line, then those of the right and the left side.</summary>
    public readonly Edge[] allEdges;

    /// <summary>The mesh's second texture coordinates, two for each point: 0 at the road's ends and 1 between them.</summary>
    public readonly Vector2[] uvs;
    public readonly Vector3[] normals;
    public readonly float roadWidth;

    /// <summary>Where the road's name is written on it. Null if the road has no name.</summary>
    public readonly List<RoadLabel>? roadNamePRS;

    /// <summary>Uses the line's own spline and waypoints, not copies.</summary>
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

    /// <summary>Computed at each call, because it is rarely needed.</summary>
    public PolygonMeshInfo polygonMeshInfo_flat => RoadRibbon.Build(featureWorldPoints, featureCenter);
    public virtual PolygonMeshInfo? PolygonMeshInfoFlat => polygonMeshInfo_flat;
    public float roadLeftSideTotalDistance => distanceToSegmentIndexMapLeft[^1];
    public float roadRightSideTotalDistance => distanceToSegmentIndexMapRight[^1];

    // ---- lines farther outside on each side, along which objects stand; computed at the first call ----

    RoadLimits Limits => limits ??= new RoadLimits(this, SideSpacing.Offset);
    public List<Edge> rightLimitEdges => Limits.RightEdges;
    public List<Edge> leftLimitEdges => Limits.LeftEdges;

    // HACK: the names of the next two are swapped, as those of rightPoints and leftPoints: the "right" points lie on the left.
    public List<Vector3> rightLimitPoints => Limits.RightPoints;
    public List<Vector3> leftLimitPoints => Limits.LeftPoints;

    /// <summary>Edges across the road, from the right limit line to the left one.</summary>
    public List<Edge> limitEdges_Perpendiculars => Limits.Perpendiculars;

    // ---- positions for objects ----

    MapRandom DrawsFor(bool isLeft, SpawnSpacing spacing) => MapRandom.At(featureCenter2d, (isLeft ? 1 : 2) + (spacing.IsSparse ? 2 : 0));

    RoadSpawns AlongSpline(bool isLeft, SpawnSpacing spacing)
    {
        // The spacing adds the distance from the road's edge. Objects near the road stand a metre farther out here than along the straight
        // side lines.
        var offset = roadWidth / 2
            + (spacing.IsSparse ? 0 : RoadConstants.splineSpawnPointsPerpendicularOffset - RoadConstants.spawnPointsPerpendicularOffset);
        return RoadSpawnPlaces.AlongSpline(new SplineRuler(spawnSpline), (isLeft ? leftEdges : rightEdges).Count, isLeft, offset, spacing,
            DrawsFor(isLeft, spacing));
    }

    RoadSpawns AlongSide(bool isLeft, SpawnSpacing spacing) =>
        RoadSpawnPlaces.AlongSide(isLeft ? leftEdges : rightEdges, isLeft ? distanceToSegmentIndexMapLeft : distanceToSegmentIndexMapRight,
            isLeft, spacing, DrawsFor(isLeft, spacing));

    // Positions along the curved centre line, near the road and farther out. They are computed at each call: each is needed once, and
    // storing them would take memory as long as the tile exists.
    public RoadSpawns spline_leftSpawns => AlongSpline(isLeft: true, SpawnSpacing.Near);
    public RoadSpawns spline_rightSpawns => AlongSpline(isLeft: false, SpawnSpacing.Near);
    public RoadSpawns extended_spline_leftSpawns => AlongSpline(isLeft: true, SpawnSpacing.Extended);
    public RoadSpawns extended_spline_rightSpawns => AlongSpline(isLeft: false, SpawnSpacing.Extended);

    /// <summary>Positions along the straight side lines, computed at the first call.</summary>
    public RoadSpawns leftSpawns => leftSpawnsMade ??= AlongSide(isLeft: true, SideSpacing);
    public RoadSpawns rightSpawns => rightSpawnsMade ??= AlongSide(isLeft: false, SideSpacing);
    public RoadSpawns extended_leftSpawns => extendedLeftSpawnsMade ??= AlongSide(isLeft: true, SpawnSpacing.Extended);
    public RoadSpawns extended_rightSpawns => extendedRightSpawnsMade ??= AlongSide(isLeft: false, SpawnSpacing.Extended);
    private protected virtual SpawnSpacing SideSpacing => SpawnSpacing.Near;

    // ---- for roads that are built from equal pieces; the game's own roads are one mesh that is bent along the spline ----

    /// <summary>Whether a side of this length in metres has room for pavement between its ends.</summary>
    public static bool CanSideHavePavement(float sideLength) => sideLength > 2 * RoadConstants.roadPavementLength;

    public SidePieces CalculatePavement_Left() => SidePieces.Pavement(leftEdges, facesBack: false);
    public SidePieces CalculatePavement_Right() => SidePieces.Pavement(rightEdges, facesBack: true);
    public SidePieces CalculateRoadMiddleLaneSeparatorPoints() => SidePieces.LaneMarks(this);

    // ---- name labels; only for a road with a name ----

    public int DisplayPositions => roadNamePRS!.Count;
    public Vector3[] GetRoadDisplayPositions() => [.. roadNamePRS!.Select(l => l.Position)];
    public float[] GetRoadDisplayRotations() => [.. roadNamePRS!.Select(l => l.Yaw)];
    public float[] GetRoadDisplaySizes() => [.. roadNamePRS!.Select(l => l.SegmentLength)];

    // ---- tests whether something stands on the road ----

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

    // ---- points along and across the road ----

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
