using System.Runtime.InteropServices;

namespace Streethaul.Sim.Roads;

public sealed partial class PathGraphSystem
{
    public enum RelationType
    {
        Neighbour = 0,
        Connected = 1,
        ConnectedBy = 2,
        Parallel = 3,
        Intersected = 4,
    }

    /// <summary>
    /// The road graph: all paths of the city by their global index. Everything shares this one object: jobs read it, and only the main
    /// thread changes it, between the jobs. The methods expect indexes of existing paths.
    /// </summary>
    public sealed partial class Singleton
    {
        /// <summary>A path's place in the list is its global index. Removed paths stay until their index is used again.</summary>
        public readonly List<PathData> allPaths = new(HashMapCapacity);

        /// <summary>The paths that follow a path.</summary>
        public readonly PathLists<int> allConnectedPaths = new();

        /// <summary>The paths that lead into a path.</summary>
        public readonly PathLists<int> allConnectedByPaths = new();
        public readonly PathLists<IntersectPathInfo> allIntersectedPaths = new();

        /// <summary>Other paths that start on the same lane of the same node.</summary>
        public readonly PathLists<int> allNeighbourPaths = new();

        /// <summary>The lanes beside a path. If there is an oncoming one, it comes first.</summary>
        public readonly PathLists<int> allParallelPaths = new();
        public readonly PathLists<RouteNodeData> allRouteNodesPath = new();

        /// <summary>Global indexes that can be used again.</summary>
        public readonly List<int> removedPaths = new(RemoveContainerCapacity);

        /// <summary>Grows whenever a path is added or removed. Paths that were searched for before may be out of date then.</summary>
        public int Changes { get; private set; }

        public bool Exist(int pathIndex) => (uint)pathIndex < (uint)allPaths.Count && allPaths[pathIndex].PathIndex != -1;

        internal void Prefetch(int path) => ProcessorCache.Prefetch<PathData>(CollectionsMarshal.AsSpan(allPaths), path);

        /// <summary>Fetches the list of the paths that follow a path.</summary>
        internal void PrefetchConnected(int path) => ProcessorCache.Prefetch<int>(allConnectedPaths[path], 0);

        public ref PathData GetPathData(int pathIndex) => ref CollectionsMarshal.AsSpan(allPaths)[pathIndex];

        public ref RouteNodeData GetPathNodeData(int pathIndex, int pathNodeIndex) => ref allRouteNodesPath[pathIndex][pathNodeIndex];

        public ref RouteNodeData GetPathNodeData(in PathData pathData, int pathNodeIndex) =>
            ref GetPathNodeData(pathData.PathIndex, pathNodeIndex);

        public ReadOnlySpan<int> GetConnectedPaths(int pathIndex) => allConnectedPaths[pathIndex];
        public ReadOnlySpan<int> GetConnectedPaths(in PathData pathData) => GetConnectedPaths(pathData.PathIndex);

        public ReadOnlySpan<int> GetConnectedByPaths(int pathIndex) => allConnectedByPaths[pathIndex];
        public ReadOnlySpan<int> GetConnectedByPaths(in PathData pathData) => GetConnectedByPaths(pathData.PathIndex);

        public ReadOnlySpan<IntersectPathInfo> GetIntersectedPaths(int pathIndex) => allIntersectedPaths[pathIndex];
        public ReadOnlySpan<IntersectPathInfo> GetIntersectedPaths(in PathData pathData) => GetIntersectedPaths(pathData.PathIndex);

        public ReadOnlySpan<int> GetNeighbourPaths(int pathIndex) => allNeighbourPaths[pathIndex];
        public ReadOnlySpan<int> GetNeighbourPaths(in PathData pathData) => GetNeighbourPaths(pathData.PathIndex);

        public ReadOnlySpan<int> GetParallelPaths(int pathIndex, bool includeOpposite) =>
            GetParallelPaths(GetPathData(pathIndex), includeOpposite);

        public ReadOnlySpan<int> GetParallelPaths(in PathData pathData, bool includeOpposite)
        {
            ReadOnlySpan<int> lanes = allParallelPaths[pathData.PathIndex];
            return pathData.HasOppositeLane && !includeOpposite && lanes.Length > 0 ? lanes[1..] : lanes;
        }

        /// <summary>The nearest oncoming lane, or -1.</summary>
        public int GetOppositePath(int pathIndex) => GetOppositePath(GetPathData(pathIndex));
        public int GetOppositePath(in PathData pathData) =>
            pathData.HasOppositeLane && allParallelPaths[pathData.PathIndex] is [var opposite, ..] ? opposite : -1;

        public ReadOnlySpan<RouteNodeData> GetRouteNodes(int pathIndex) => allRouteNodesPath[pathIndex];
        public ReadOnlySpan<RouteNodeData> GetRouteNodes(in PathData pathData) => GetRouteNodes(pathData.PathIndex);

        public Vector3 GetStartPosition(int pathIndex) => GetRouteNodes(pathIndex)[0].Position;
        public Vector3 GetStartPosition(in PathData pathData) => GetStartPosition(pathData.PathIndex);

        public Vector3 GetEndPosition(int pathIndex) => GetRouteNodes(pathIndex)[^1].Position;
        public Vector3 GetEndPosition(in PathData pathData) => GetEndPosition(pathData.PathIndex);

        public bool HasRelatedPath(int sourcePathIndex, int relatedPathIndex, RelationType relationType) => relationType switch
        {
            RelationType.Neighbour => GetNeighbourPaths(sourcePathIndex).Contains(relatedPathIndex),
            RelationType.Connected => GetConnectedPaths(sourcePathIndex).Contains(relatedPathIndex),
            RelationType.ConnectedBy => GetConnectedByPaths(sourcePathIndex).Contains(relatedPathIndex),
            RelationType.Parallel => GetParallelPaths(sourcePathIndex, includeOpposite: false).Contains(relatedPathIndex),
            RelationType.Intersected => Crosses(sourcePathIndex, relatedPathIndex),
            _ => false,
        };

        bool Crosses(int pathIndex, int otherIndex)
        {
            foreach (ref readonly var crossing in GetIntersectedPaths(pathIndex))
                if (crossing.IntersectedPathIndex == otherIndex)
                    return true;
            return false;
        }
    }
}
