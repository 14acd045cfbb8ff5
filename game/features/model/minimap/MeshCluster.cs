using System.Numerics;

namespace Streethaul.Features;

/// <summary>A mesh for the minimap that contains the flat shapes of many features.</summary>
public sealed class MeshCluster : Feature, IProximityActor, ILODActor, MeshedObject, IDisposable
{
    public static readonly FeatureSlot
        RoadSlot = FeatureSlot.Of<MeshCluster>("Road"),
        BuildingSlot = FeatureSlot.Of<MeshCluster>("Building"),
        WaterSlot = FeatureSlot.Of<MeshCluster>("Water"),
        LandcoverSlot = FeatureSlot.Of<MeshCluster>("Landcover");

    /// <summary>The scene object that shows the cluster. The visualization sets it.</summary>
    public ProceduralMeshObject? ProceduralMeshObject { get; set; }
    ProceduralMeshObject? MeshedObject.MeshObject { get => ProceduralMeshObject; set => ProceduralMeshObject = value; }

    /// <summary>Positions in scene space.</summary>
    public Vector3[] vertices;

    /// <summary>Three indexes of vertices for each triangle.</summary>
    public ushort[] indices;

    /// <summary>One colour for each vertex, as four bytes from <see cref="Color.ToBytes"/>.</summary>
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

    public float ProximityCheck(Vector3 referencePosition) => MeshBounds.SquaredDistanceTo(referencePosition);

    public void CalculateBounds() { }
    public bool IsInProximity { get; set; }

    public void Dispose()
    {
        vertices = [];
        indices = [];
        colors = [];
    }
}
