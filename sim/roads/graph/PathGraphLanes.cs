namespace Streethaul.Sim.Roads;

// The lanes beside a lane. Lane indexes grow from left to right. Global indexes don't tell the position, because they are used again.
public static partial class PathGraphExtension
{
    /// <summary>True if there is a lane of the same direction on this side.</summary>
    public static bool HasParallelLane(this PathGraphSystem.Singleton graph, int pathIndex, bool isLeft) =>
        graph.LaneBeside(pathIndex, isLeft) != -1;

    /// <summary>Returns the lanes on the left, nearest first, then the path itself if included, then those on the right, nearest first.
    /// Returns nothing if there is no lane on either side.</summary>
    public static List<int> GetAllParallelLanes(this PathGraphSystem.Singleton graph, int currentPath, bool includeCurrent)
    {
        var lanes = new List<int>();
        if (graph.GetPathData(currentPath).ParallelCount == 0)
            return lanes;
        AddSide(isLeft: true);
        if (includeCurrent)
            lanes.Add(currentPath);
        AddSide(isLeft: false);
        return lanes;

        void AddSide(bool isLeft)
        {
            for (var lane = graph.LaneBeside(currentPath, isLeft); lane != -1; lane = graph.LaneBeside(lane, isLeft))
                lanes.Add(lane);
        }
    }

    internal static int LaneBeside(this PathGraphSystem.Singleton graph, int pathIndex, bool isLeft)
    {
        var own = graph.GetPathData(pathIndex).SourceLaneIndex;
        foreach (var lane in graph.GetParallelPaths(pathIndex, includeOpposite: false))
        {
            var other = graph.GetPathData(lane).SourceLaneIndex;
            if (isLeft ? other < own : other > own)
                return lane;
        }
        return -1;
    }
}
