using System.Numerics;

namespace Streethaul.Features;

/// <summary>
/// Merges the flat shapes of the features of some slots into a few meshes for the minimap. Features that don't fit into them are left out.
/// </summary>
public sealed class TileClustersProcessing<T>(
    FeatureSlot[] consumedSlots,
    FeatureSlot producedSlot,
    Color clusterColor,
    int vertexAttributeCount)
    : IProcessing where T : Feature, IFlatMeshInfo
{
    const int maxNumberOfClusters = 4;

    /// <summary>
    /// The most vertices in a cluster, because their indexes have 16 bits. It is also the limit for the number of indexes.
    /// </summary>
    const int indexBufferMaxSize = 65536;

    readonly List<MeshCluster> clusters = [];

    public bool loggingStatus { get; set; }
    public string StepTitle => $"{producedSlot} clusters";

    public void ProcessTile(Tile tile, TileConfiguration configuration)
    {
        clusters.Clear();
        var meshes = new List<PolygonMeshInfo>();
        foreach (var feature in tile.GetFeatures<T>(consumedSlots))
            if (feature.PolygonMeshInfoFlat is { success: true } mesh && mesh.triangles!.Length <= indexBufferMaxSize)
                meshes.Add(mesh);
        for (var next = 0; next < meshes.Count && clusters.Count < maxNumberOfClusters;)
        {
            var count = CountThatFit(meshes, next, out var vertices, out var indices);
            if (vertices == 0)
                break;
            clusters.Add(Merge(meshes.GetRange(next, count), vertices, indices));
            next += count;
        }
    }

    static int CountThatFit(List<PolygonMeshInfo> meshes, int start, out int vertices, out int indices)
    {
        vertices = 0;
        indices = 0;
        for (var i = start; i < meshes.Count; i++)
        {
            var vertexCount = meshes[i].vertices!.Length;
            var indexCount = meshes[i].triangles!.Length;
            if (vertices + vertexCount > indexBufferMaxSize || indices + indexCount > indexBufferMaxSize)
                return i - start;
            vertices += vertexCount;
            indices += indexCount;
        }
        return meshes.Count - start;
    }

    MeshCluster Merge(List<PolygonMeshInfo> meshes, int vertexCount, int indexCount)
    {
        var vertices = new Vector3[vertexCount];
        var indices = new ushort[indexCount];
        var colors = new uint[vertexCount];
        var vertex = 0;
        var index = 0;
        var center = Vector3.Zero;
        foreach (var mesh in meshes)
        {
            foreach (var corner in mesh.triangles!)
                indices[index++] = (ushort)(vertex + corner);
            foreach (var position in mesh.vertices!)
                vertices[vertex++] = mesh.centroid + position;
            center += mesh.centroid / vertexCount;
        }
        Array.Fill(colors, clusterColor.ToBytes());
        return new MeshCluster(center, vertices, indices, colors) { MeshBounds = Bounds.Around(vertices) };
    }

    /// <summary>Clears the list, so that <see cref="Dispose"/> doesn't free clusters that belong to the tile now.</summary>
    public void FinalizeProcessing(Tile tile)
    {
        tile.AddFinalFeatures(producedSlot, [.. clusters]);
        clusters.Clear();
    }

    public void Dispose()
    {
        foreach (var cluster in clusters)
            cluster.Dispose();
        clusters.Clear();
    }

    public object Clone() => new TileClustersProcessing<T>(consumedSlots, producedSlot, clusterColor, vertexAttributeCount);
}
