/*
 * Two struct iterators do the walking, and the callback methods are built on them. LaneIterator
 * counts through the lanes that the node's lane count calls for, whether or not the lists hold
 * them; PathIterator goes through the lists themselves. Lane indices start at 0 again on the
 * external side, so an index means something only together with the external flag. Code that
 * removes paths while it walks should use the callback methods for paths, which work on copies,
 * and not a foreach over GetPaths.
 */
namespace Streethaul.Sim.Roads;

/// <summary>
/// Iterates over the lanes that a node should have, or over the paths that it has. Inner lanes come first.
/// </summary>
public static class LaneIteration
{
    /// <summary>Returns each lane's index, its side, and its paths if there are any.</summary>
    public static LaneIterator GetLanes(this TrafficNode node, bool includeExternal, bool checkForExist) =>
        new(node, includeExternal, checkForExist);

    public static PathIterator GetPaths(this TrafficNode node, bool includeExternal) => new(node, includeExternal);

    public static void IterateAllLanes(this TrafficNode node, Action<int, bool> callback, bool includeExternal, bool checkForExist)
    {
        foreach (var (laneIndex, external, _) in node.GetLanes(includeExternal, checkForExist))
            callback(laneIndex, external);
    }

    public static void IterateAllLanes(
        this TrafficNode node,
        Action<LaneArray?, int, bool> callback,
        bool includeExternal,
        bool includeNull)
    {
        // A missing lane reaches the callback as null only if includeNull is set; checkForExist is
        // its opposite, here and in the overloads below.
        foreach (var (laneIndex, external, lane) in node.GetLanes(includeExternal, checkForExist: !includeNull))
            callback(lane, laneIndex, external);
    }

    public static void IterateExternalLanes(this TrafficNode node, Action<int, bool> callback, bool checkForExist) =>
        node.IterateExternalLanes((_, laneIndex, external) => callback(laneIndex, external), includeNull: !checkForExist);

    public static void IterateExternalLanes(this TrafficNode node, Action<LaneArray?, int, bool> callback, bool includeNull)
    {
        foreach (var (laneIndex, external, lane) in node.GetLanes(includeExternal: true, checkForExist: !includeNull))
            if (external)
                callback(lane, laneIndex, external);
    }

    public static void IterateAllPaths(this TrafficNode node, Action<Path> callback, bool includeExternal) =>
        node.IterateAllPaths((path, _) => callback(path), includeExternal);

    public static void IterateAllPaths(this TrafficNode node, Action<Path, int> callback, bool includeExternal)
    {
        foreach (var (path, laneIndex, _) in node.ListPaths(includeExternal))
            callback(path, laneIndex);
    }

    public static void IterateExternalPaths(this TrafficNode node, Action<Path> callback) =>
        node.IterateExternalPaths((path, _) => callback(path));

    public static void IterateExternalPaths(this TrafficNode node, Action<Path, int> callback)
    {
        foreach (var (path, laneIndex, external) in node.ListPaths(includeExternal: true))
            if (external)
                callback(path, laneIndex);
    }

    /// <summary>For callbacks, which may remove paths.</summary>
    static IEnumerable<(Path Path, int LaneIndex, bool External)> ListPaths(this TrafficNode node, bool includeExternal)
    {
        // The whole walk is finished before the first callback runs. Over the live lists, removing
        // path 0 of three would move path 1 into its place, and the iterator would go on with
        // index 1 and miss it.
        List<(Path Path, int, bool)> paths = [];
        foreach (var path in node.GetPaths(includeExternal))
            paths.Add(path);
        // Where is evaluated lazily, so existence is tested just before each callback, and a path
        // that an earlier callback destroyed is dropped.
        return paths.Where(static found => found.Path.Exists());
    }

    public static void IterateAllPathsOnLane(this TrafficNode node, int laneIndex, Action<Path> callback, bool includeExternal)
    {
        if (node.HasRightLanes)
            IteratePaths(node.TryToGetLaneData(laneIndex, externalDirection: false), callback);
        if (includeExternal)
            node.IterateExternalPathsOnLane(laneIndex, callback);
    }

    public static void IterateExternalPathsOnLane(this TrafficNode node, int laneIndex, Action<Path> callback)
    {
        if (node.HasLeftLanes)
            IteratePaths(node.TryToGetLaneData(laneIndex, externalDirection: true), callback);
    }

    static void IteratePaths(LaneArray? lane, Action<Path> callback)
    {
        // The copy lets the callback change the lane's list. A lane that is null counts as empty.
        foreach (var path in lane?.paths.ToArray() ?? [])
            if (path.Exists())
                callback(path);
    }

    public struct LaneIterator(TrafficNode node, bool includeExternal, bool checkForExist)
    {
        readonly int innerCount = node.GetLaneCount(externalLanes: false);
        /// <summary>
        /// Both sides share one running position. With 2 inner lanes and 1 external lane, count is
        /// 3, and position 2 stands for external lane 0. The counts are taken once, when the
        /// iterator is made.
        /// </summary>
        readonly int count = node.GetLaneCount(externalLanes: false) + (includeExternal ? node.GetLaneCount(externalLanes: true) : 0);
        int position = -1;

        public readonly (int LaneIndex, bool External, LaneArray? Lane) Current =>
            (Index, IsExternal, node.TryToGetLaneData(Index, IsExternal));

        readonly bool IsExternal => position >= innerCount;
        readonly int Index => IsExternal ? position - innerCount : position;

        public readonly LaneIterator GetEnumerator() => this;

        public bool MoveNext()
        {
            // With checkForEmptyPaths off, a lane that exists without paths is returned too.
            while (++position < count)
                if (!checkForExist || node.LaneExist(Index, IsExternal, checkForEmptyPaths: false))
                    return true;
            return false;
        }
    }

    /// <summary>Skips destroyed paths. Includes lanes beyond the node's lane count.</summary>
    public struct PathIterator(TrafficNode node, bool includeExternal)
    {
        int laneIndex, pathIndex = -1;
        bool external;

        public readonly (Path Path, int LaneIndex, bool External) Current => (Lanes[laneIndex].paths[pathIndex], laneIndex, external);
        readonly List<LaneArray> Lanes => node.GetLaneList(external);

        public readonly PathIterator GetEnumerator() => this;

        public bool MoveNext()
        {
            while (true)
            {
                // Returning from inside leaves both indices in place, so the next call goes on
                // with the following path. The path index is reset to -1 only on the step to
                // another lane.
                for (; laneIndex < Lanes.Count; laneIndex++, pathIndex = -1)
                    while (++pathIndex < Lanes[laneIndex].paths.Count)
                        if (Lanes[laneIndex].paths[pathIndex].Exists())
                            return true;
                if (external || !includeExternal)
                    return false;
                // From here on, Lanes gives the external list. The path index is already -1, from
                // the last step of the loop or from the start if the inner list was empty.
                external = true;
                laneIndex = 0;
            }
        }
    }
}
