namespace Streethaul.Sim.Roads.Runtime;

/// <summary>Where two paths of a junction cross: their local indexes, and for each the index of the waypoint before the crossing.</summary>
readonly record struct PathCrossing(int LocalPathIndex1, int LocalPathIndex2, int LocalNodeIndex1, int LocalNodeIndex2, Vector3 Position);

/// <summary>Road pieces that are about to be added to the running city, and what a worker thread has calculated for them.</summary>
sealed class RoadBatch(IEnumerable<RuntimeSegmentCustom> segments)
{
    public readonly List<RuntimeSegmentCustom> Segments = [.. segments];

    /// <summary>The road graph's records of all paths, in the order of the pieces.</summary>
    public readonly List<Roads.PathData> Paths = [];
    public readonly List<(RuntimeSegmentCustom Segment, PathCrossing Crossing)> Crossings = [];
}
