namespace Streethaul.Sim.Roads;

public static class PathGraphFactory
{
    /// <summary>Logs roughly how much memory the paths of all authored roads take.</summary>
    public static void CalcMemorySize(PathBlobDataGraph graph)
    {
        var bytes = graph.Paths.Sum(static path =>
            35
            + 4 * (path.NextConnectedPathsIndexes.Length + path.NeighbourPathsIndexes.Length + path.ParallelPathsIndexes.Length)
            + 17 * path.IntersectedPaths.Length
            + 21 * path.RouteNodes.Length);
        Log.Info($"Graph memory consumption {bytes * 0.000001m} mb");
    }
}
