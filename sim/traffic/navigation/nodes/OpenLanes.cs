using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

static class OpenLanes
{
    /// <summary>Returns the first lane beside a path that the vehicle may use, or -1.</summary>
    internal static int FindOpenLane(this PathGraphSystem.Singleton graph, in PathData path, TrafficTypeComponent type)
    {
        if (path.ParallelCount < 1)
            return -1;
        foreach (var lane in graph.GetParallelPaths(path, includeOpposite: false))
            if (graph.IsAvailable(lane, type))
                return lane;
        return -1;
    }
}
