using System.Numerics;

namespace Streethaul.Features;

/// <summary>A street that can be driven on, built from one finished line.</summary>
public class Road : Line, IFlatMeshInfo
{
    public static readonly FeatureSlot Slot = FeatureSlot.Of<Road>(), WithNameSlot = FeatureSlot.Of<Road>("WithName");

    /// <summary>The scene objects that show the road; set and cleared by the visualization.</summary>
    public EngineObject? meshObject, ProceduralSplineObject;

    /// <summary>Vertices of the two side lines.</summary>
    public List<Vector3> leftPoints = [], rightPoints = [];
    public List<Vector3> leftLimitPoints = [], rightLimitPoints = [];

    /// <summary>The side lines, one edge per centre segment.</summary>
    public List<Edge> rightEdges = [], leftEdges = [];

    /// <summary>Centre, right and left edges.</summary>
    public Edge[] allEdges = [];

    /// <summary>Lines 2 m beyond each side.</summary>
    public List<Edge> rightLimitEdges = [], leftLimitEdges = [];

    /// <summary>Two entries per point: 0 at the road's ends and 1 between them, so that the ends can fade.</summary>
    public Vector2[] uvs = [];
    public Vector3[] normals = [];
    public PolygonMeshInfo? polygonMeshInfo_flat;
    public readonly float roadWidth;

    /// <summary>Shares the line's spline and waypoints.</summary>
    public Road(Line line, float roadWidth)
        : base(line.featureWorldPoints, line.featurePoints2d, line.classProperty, line.geometryType, line.subClass, line.lyr,
            line.name, line.id, line.appearanceIndex, line.tileCenter, line.isMultiLineString)
    {
        this.roadWidth = roadWidth;
        splinePoints = line.splinePoints;
        roadWaypointPoints = line.roadWaypointPoints;
    }

    public override Edge[] GetFeatureEdges() => allEdges;
    public virtual PolygonMeshInfo? PolygonMeshInfoFlat => polygonMeshInfo_flat;
}
