using System.Numerics;

namespace Streethaul.Features;

/// <summary>A road as the minimap draws it: a strip of constant width.</summary>
public sealed class SimpleBakedRoadLine : Feature, IProximityActor, ILODActor, MeshedObject
{
    public static readonly FeatureSlot Slot = FeatureSlot.Of<SimpleBakedRoadLine>();

    /// <summary>The points of the road, relative to <see cref="centroid"/>.</summary>
    public readonly Vector3[] points;

    /// <summary>The scene object that shows the strip. The visualization sets it.</summary>
    public ProceduralMeshObject? ProceduralMeshObject { get; set; }
    ProceduralMeshObject? MeshedObject.MeshObject { get => ProceduralMeshObject; set => ProceduralMeshObject = value; }
    public readonly Vector3 centroid;
    public readonly float roadWidth;

    public SimpleBakedRoadLine(Vector3[] worldPoints, Vector3 centroid, float roadWidth) : base(worldPoints)
    {
        points = Array.ConvertAll(worldPoints, p => p - centroid);
        this.centroid = centroid;
        this.roadWidth = roadWidth;
        CalculateBounds();
    }

    public override FeatureType GetFeatureType => FeatureType.Line;
    public override Edge[]? GetFeatureEdges() => null;
    public Bounds MeshBounds { get; set; }
    public void OffsetPosition(Vector3 offset) { }

    public float ProximityCheck(Vector3 referencePosition) => MeshBounds.SquaredDistanceTo(referencePosition);

    public void CalculateBounds() => MeshBounds = Bounds.Around(featureWorldPoints);
    public bool IsInProximity { get; set; }
}
