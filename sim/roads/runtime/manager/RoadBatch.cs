namespace Streethaul.Sim.Roads.Runtime;

/// <summary>Where two paths of a junction cross.</summary>
/// <param name="LocalPathIndex1">Index of the first path among those of its junction.</param>
/// <param name="LocalNodeIndex1">Index of the first path's waypoint before the crossing.</param>
readonly record struct PathCrossing(
    RuntimeSegmentCustom Junction,
    int LocalPathIndex1,
    int LocalPathIndex2,
    int LocalNodeIndex1,
    int LocalNodeIndex2,
    Vector3 Position);

/// <summary>Road pieces that are about to be added to the running city, and what a worker thread has calculated for them.</summary>
sealed class RoadBatch(IEnumerable<RuntimeSegmentCustom> segments)
{
    public readonly List<RuntimeSegmentCustom> Segments = [.. segments];

    /// <summary>The road graph's records of all paths, in the order of the pieces.</summary>
    public readonly List<Roads.PathData> Paths = [];
    public readonly List<PathCrossing> Crossings = [];
}
