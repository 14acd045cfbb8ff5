using System.Numerics;
using System.Runtime.InteropServices;

namespace Streethaul.Features;

/// <summary>
/// All polygons of a tile, with their points in common lists, one polygon after another. For each polygon, <c>indexToPoint</c> holds the
/// number of its entries in <c>pointsFlatArray</c>; the other lists "indexTo…" do the same.
/// </summary>
public sealed class TilePolygons(int featureCount)
{
    public readonly List<int> ids = new(featureCount), appearanceIndices = new(featureCount), clusterIndices = new(featureCount);
    public readonly List<Vector3> centroids = new(featureCount);
    public readonly List<float> renderHeights = new(featureCount), minRenderHeights = new(featureCount);
    public readonly List<int> indexToPoint = new(featureCount), indexToPolygonEdges = new(featureCount);
    public readonly List<int> indexToSidewalkPoint = new(4 * featureCount), indexToExternalSpawnPoint = new(15 * featureCount);
    public readonly List<Vector3> pointsFlatArray = new(featureCount), sidewalkPointsFlatArray = new(4 * featureCount);
    public readonly List<Vector3> externalSpawnPointsFlatArray = new(15 * featureCount);
    public readonly List<Edge> polygonEdgesFlatArray = new(25 * featureCount);

    public void CreateEdges() => IteratePolygonPoints(CalculateEdges);

    /// <summary>Calls the function for each polygon that has points.</summary>
    public void IteratePolygonPoints(Action<int, ReadOnlySpan<Vector3>> callback)
    {
        var first = 0;
        for (var i = 0; i < indexToPoint.Count; i++)
        {
            if (indexToPoint[i] != 0)
                callback(i, CollectionsMarshal.AsSpan(pointsFlatArray).Slice(first, indexToPoint[i]));
            first += indexToPoint[i];
        }
    }

    public void CalculateEdges(int index, ReadOnlySpan<Vector3> ring) => polygonEdgesFlatArray.AddRange(Rings.Edges(ring.ToArray()));
}
