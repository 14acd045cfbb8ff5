namespace Streethaul.Sim.Roads.Runtime;

/// <summary>Two paths of a crossroad that cross, by their places in it, with the stretch of each on which they do.</summary>
readonly record struct PathCrossing(int LocalPathIndex1, int LocalPathIndex2, int LocalNodeIndex1, int LocalNodeIndex2, Vector3 Position);

/// <summary>Segments on their way into the world, with what a worker has found out about them.</summary>
sealed class RoadBatch(IEnumerable<RuntimeSegmentCustom> segments)
{
    public readonly List<RuntimeSegmentCustom> Segments = [.. segments];

    /// <summary>The graph's records of all paths, segment after segment.</summary>
    public readonly List<Roads.PathData> Paths = [];
    public readonly List<(RuntimeSegmentCustom Segment, PathCrossing Crossing)> Crossings = [];
}
