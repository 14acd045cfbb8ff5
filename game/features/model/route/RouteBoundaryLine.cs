using System.Numerics;

namespace Streethaul.Features;

/// <summary>One straight piece of the wall that keeps the truck inside the area of a mission's route.</summary>
public sealed class RouteBoundaryLine : Feature, IProximityActor, ILODActor
{
    public static readonly FeatureSlot Slot = FeatureSlot.Of<RouteBoundaryLine>();
    public static readonly Vector3 boundaryHeight = new(0, 15, 0);

    public readonly Edge[] edges;
    public readonly Vector3 lineDirection, normalDirection;
    public readonly float lineLength;

    /// <summary>The mesh of the wall. It extends along the x axis, with its middle at the origin.</summary>
    public readonly PolygonMeshInfo meshInfo;
    public Vector2[] uvs = new Vector2[4];

    public RouteBoundaryLine(Vector3 start, Vector3 end) : base([start, end])
    {
        edges = [new Edge(start, end)];
        normalDirection = (end - start).RotateClockwise().Normalized();
        lineDirection = (end - start).Normalized();
        lineLength = Vector3.Distance(start, end);
        CalculateUVs();
        CalculateBounds();
        var half = new Vector3(lineLength / 2, 0, 0);
        meshInfo = Meshing.WallQuadMeshInfo(-half, half, normalDirection, boundaryHeight, uvs);
    }

    public Vector3 start => featureWorldPoints[0];
    public Vector3 end => featureWorldPoints[1];
    public PolygonMeshInfo MeshInfo => meshInfo;

    /// <summary>The scene object that shows the wall. The visualization sets it.</summary>
    public ProceduralBoxCollisionObject? MeshObject { get; set; }
    public Bounds MeshBounds { get; set; }
    public bool IsInProximity { get; set; }

    public override FeatureType GetFeatureType => FeatureType.Line;
    public override Edge[] GetFeatureEdges() => edges;

    public void CalculateUVs() => uvs = [new(0, 0), new(lineLength, 0), new(0, boundaryHeight.Y), new(lineLength, boundaryHeight.Y)];

    public void CalculateBounds()
    {
        var (low, high) = (Vector3.Min(start, end), Vector3.Max(start, end) + boundaryHeight);
        MeshBounds = new Bounds((low + high) / 2, high - low);
    }

    public void OffsetPosition(Vector3 offset) { }

    public float ProximityCheck(Vector3 referencePosition) =>
        Vector3.DistanceSquared(MeshBounds.ClosestPoint(referencePosition), referencePosition);
}
