using System.Numerics;

namespace Streethaul.Features;

/// <summary>The flat shapes of many features in one mesh, as the minimap draws them.</summary>
public sealed class MeshCluster : Feature, IProximityActor, ILODActor, MeshedObject, IDisposable
{
    public static readonly FeatureSlot
        RoadSlot = FeatureSlot.Of<MeshCluster>("Road"),
        BuildingSlot = FeatureSlot.Of<MeshCluster>("Building"),
        WaterSlot = FeatureSlot.Of<MeshCluster>("Water"),
        LandcoverSlot = FeatureSlot.Of<MeshCluster>("Landcover");

    /// <summary>The scene object that shows the cluster; set and cleared by the visualization.</summary>
    public ProceduralMeshObject? ProceduralMeshObject { get; set; }
    ProceduralMeshObject? MeshedObject.MeshObject { get => ProceduralMeshObject; set => ProceduralMeshObject = value; }

    /// <summary>In scene space.</summary>
    public Vector3[] vertices;

    /// <summary>Triangles.</summary>
    public ushort[] indices;

    /// <summary>Four bytes each, as <see cref="Color.ToBytes"/> gives them.</summary>
    public uint[] colors;

    public MeshCluster(Vector3 centroid, Vector3[] vertices, ushort[] indices, uint[] colors) : base(centroid)
    {
        this.vertices = vertices;
        this.indices = indices;
        this.colors = colors;
    }

    public int vertexCount => vertices.Length;
    public int indexCount => indices.Length;
    public bool IsEmpty => vertices.Length == 0 || indices.Length == 0;

    public override FeatureType GetFeatureType => FeatureType.MultiPolygon;
    public override Edge[]? GetFeatureEdges() => null;
    public Bounds MeshBounds { get; set; }
    public void OffsetPosition(Vector3 offset) { }

    public float ProximityCheck(Vector3 referencePosition) =>
        Vector3.DistanceSquared(referencePosition, MeshBounds.ClosestPoint(referencePosition));

    public void CalculateBounds() { }
    public bool IsInProximity { get; set; }

    public void Dispose()
    {
        vertices = [];
        indices = [];
        colors = [];
    }
}
