using System.Numerics;

namespace Streethaul.Features;

/// <summary>A garden with a fence around it.</summary>
public sealed class GardenPolygon : LandcoverPolygon
{
    public static readonly FeatureSlot
        Slot = FeatureSlot.Of<GardenPolygon>(),
        HighlightSlot = FeatureSlot.Of<GardenPolygon>("Highlight"),
        WithinBoundsSlot = FeatureSlot.Of<GardenPolygon>("WithinBounds"),
        OutOfBoundsSlot = FeatureSlot.Of<GardenPolygon>("OutOfBounds");

    const float FenceLength = 4, ShortestBorder = 8;

    public readonly GardenFences gardenFences = new();

    /// <summary>The distance along the border from its first point to each point, in metres.</summary>
    public float[] distancePerVertex = [];

    public GardenPolygon(MapArea source, float renderHeight, float poissonSamplingRadius, SoftBorder border)
        : base(source, renderHeight, poissonSamplingRadius, border)
    {
        CalculateDistances();
        CalculateFences();
    }

    public void CalculateDistances()
    {
        rawPolygon.calculateAccumulatedLengths();
        distancePerVertex = rawPolygon.componentStart.Length == 0
            ? []
            : [.. rawPolygon.pointsInComponent(0).Select(p => rawPolygon.accumulatedLengths[p])];
    }

    public bool CanPolygonHaveContourObjects() => distancePerVertex is [.., > ShortestBorder];

    /// <summary>Places as many whole fence pieces on each edge as fit, centred on the edge.</summary>
    public void CalculateFences()
    {
        if (!CanPolygonHaveContourObjects())
            return;
        for (var i = 0; i < polygonWorldEdges.Length; i++)
        {
            ref readonly var edge = ref polygonWorldEdges[i];
            var first = edge.magnitude % FenceLength / 2 + FenceLength / 2;
            for (var j = 0; j < (int)(edge.magnitude / FenceLength); j++)
                gardenFences.Add(i, edge.GetPointOnEdge(first + FenceLength * j), -edge.directionNormalized);
        }
    }
}

/// <summary>
/// Fence pieces of 4 m. For each there are the index of the garden's edge, the position of its middle, and its direction.
/// </summary>
public sealed class GardenFences
{
    public readonly List<int> spawnToEdge = [];
    public readonly List<Vector3> spawnPositions = [], spawnDirections = [];

    internal void Add(int edge, Vector3 position, Vector3 direction)
    {
        spawnToEdge.Add(edge);
        spawnPositions.Add(position);
        spawnDirections.Add(direction);
    }
}
