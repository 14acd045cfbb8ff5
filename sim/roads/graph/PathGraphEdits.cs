namespace Streethaul.Sim.Roads;

public sealed partial class PathGraphSystem
{
    // Changes of the graph, for the main thread only. To add a street: get indexes, add its paths with their waypoints and lanes, connect
    // them in both directions, then add and sort their crossings.
    public sealed partial class Singleton
    {
        /// <summary>Sorts crossings into the order in which a car on the path reaches them.</summary>
        public readonly struct DistanceComparer(Vector3 referencePoint) : IComparer<IntersectPathInfo>
        {
            public readonly Vector3 referencePoint = referencePoint;

            public int Compare(IntersectPathInfo x, IntersectPathInfo y) =>
                Vector3.DistanceSquared(x.IntersectPosition, referencePoint)
                    .CompareTo(Vector3.DistanceSquared(y.IntersectPosition, referencePoint));
        }

        /// <summary>Reserves memory for this many paths in all.</summary>
        public void EnsureCapacity(int paths)
        {
            allPaths.EnsureCapacity(paths);
            allConnectedPaths.EnsureCapacity(paths);
            allConnectedByPaths.EnsureCapacity(paths);
            allIntersectedPaths.EnsureCapacity(paths);
            allNeighbourPaths.EnsureCapacity(paths);
            allParallelPaths.EnsureCapacity(paths);
            allRouteNodesPath.EnsureCapacity(paths);
        }

        public bool SetPriority(int pathIndex, int priority)
        {
            if (!Exist(pathIndex))
                return false;
            GetPathData(pathIndex).Priority = priority;
            return true;
        }

        public bool SetGroup(int pathIndex, TrafficGroupType trafficGroup)
        {
            if (!Exist(pathIndex))
                return false;
            GetPathData(pathIndex).TrafficGroup = trafficGroup;
            return true;
        }

        public void UpdateAllPathPositions(Vector3 offset)
        {
            for (var path = 0; path < allPaths.Count; path++)
            {
                foreach (ref var node in allRouteNodesPath[path])
                    node.Position += offset;
                foreach (ref var crossing in allIntersectedPaths[path])
                    crossing.IntersectPosition += offset;
            }
        }

        /// <summary>
        /// Returns free global indexes: first those of removed paths, then new ones, whose paths have to be added in this order.
        /// </summary>
        public List<int> GetEmptyPaths(int count)
        {
            var indexes = new List<int>(Math.Max(count, 0));
            while (indexes.Count < count && removedPaths.Count > 0)
            {
                indexes.Add(removedPaths[0]);
                removedPaths[0] = removedPaths[^1];
                removedPaths.RemoveAt(removedPaths.Count - 1);
            }
            for (var next = allPaths.Count; indexes.Count < count; next++)
                indexes.Add(next);
            return indexes;
        }

        public void AddPath(in PathData pathData)
        {
            Changes++;
            if (pathData.PathIndex < allPaths.Count)
                allPaths[pathData.PathIndex] = pathData;
            else
                allPaths.Add(pathData);
        }

        /// <summary>Also needs <see cref="AddConnectedByPath"/>, which stores the same link from the other side.</summary>
        public void AddConnectedPath(int sourcePathIndex, int connectedPathIndex)
        {
            allConnectedPaths.Add(sourcePathIndex, connectedPathIndex);
            GetPathData(sourcePathIndex).ConnectedPathDataCount++;
        }

        public void AddConnectedByPath(int connectedPathIndex, int sourcePathIndex)
        {
            allConnectedByPaths.Add(connectedPathIndex, sourcePathIndex);
            GetPathData(connectedPathIndex).ConnectedPathDataByCount++;
        }

        public void InitRouteNodes(int sourcePathIndex, int initialCapacity) => allRouteNodesPath.Reserve(sourcePathIndex, initialCapacity);

        public void AddRouteNode(int sourcePathIndex, in RouteNodeData routeNodeData) => AddRouteNodes(sourcePathIndex, [routeNodeData]);

        public void AddRouteNodes(int sourcePathIndex, params ReadOnlySpan<RouteNodeData> nodes)
        {
            allRouteNodesPath.Add(sourcePathIndex, nodes);
            GetPathData(sourcePathIndex).NodeCount += nodes.Length;
        }

        public void InitNeighbourPaths(int sourcePathIndex, int initialCapacity) =>
            allNeighbourPaths.Reserve(sourcePathIndex, initialCapacity);

        public void AddNeighbourPath(int sourcePathIndex, int neighbourPathIndex) =>
            AddNeighbourPaths(sourcePathIndex, [neighbourPathIndex]);

        public void AddNeighbourPaths(int sourcePathIndex, params ReadOnlySpan<int> neighbours)
        {
            allNeighbourPaths.Add(sourcePathIndex, neighbours);
            GetPathData(sourcePathIndex).NeighbourCount += neighbours.Length;
        }

        public void InitParallelPaths(int sourcePathIndex, int initialCapacity) =>
            allParallelPaths.Reserve(sourcePathIndex, initialCapacity);

        public void AddParallelPath(int sourcePathIndex, int parallelPathIndex) =>
            AddParallelPaths(sourcePathIndex, [parallelPathIndex], hasOppositeLane: false);

        /// <summary>The oncoming lane, if there is one, has to come first.</summary>
        public void AddParallelPaths(int sourcePathIndex, ReadOnlySpan<int> parallels, bool hasOppositeLane)
        {
            allParallelPaths.Add(sourcePathIndex, parallels);
            GetPathData(sourcePathIndex).ParallelCount += parallels.Length - (hasOppositeLane ? 1 : 0);
        }

        public void InitIntersection(int sourcePathIndex, int initialCapacity) =>
            allIntersectedPaths.Reserve(sourcePathIndex, initialCapacity);

        public void AddIntersection(int sourcePathIndex, in IntersectPathInfo intersectPathInfo)
        {
            allIntersectedPaths.Add(sourcePathIndex, intersectPathInfo);
            GetPathData(sourcePathIndex).IntersectedCount++;
        }

        /// <summary>
        /// Sorts a path's crossings in driving order. PERF: there are only a few, and the library's sort would allocate memory at each
        /// call.
        /// </summary>
        public void SortIntersection(int pathIndex)
        {
            var comparer = new DistanceComparer(GetStartPosition(pathIndex));
            var crossings = allIntersectedPaths[pathIndex];
            for (var i = 1; i < crossings.Length; i++)
                for (var j = i; j > 0 && comparer.Compare(crossings[j - 1], crossings[j]) > 0; j--)
                    (crossings[j - 1], crossings[j]) = (crossings[j], crossings[j - 1]);
        }

        /// <summary>Removes a path and its links to the paths before and after it. Parallel and crossing paths still refer to it, so all
        /// paths of a street have to be removed together.</summary>
        public bool RemovePath(int pathIndex)
        {
            if (!Exist(pathIndex))
                return false;
            foreach (var next in allConnectedPaths[pathIndex])
                if (allConnectedByPaths.Remove(next, pathIndex))
                    GetPathData(next).ConnectedPathDataByCount--;
            allConnectedPaths.Clear(pathIndex);
            foreach (var previous in allConnectedByPaths[pathIndex])
                if (allConnectedPaths.Remove(previous, pathIndex))
                    GetPathData(previous).ConnectedPathDataCount--;
            RemoveLists(pathIndex);
            GetPathData(pathIndex).PathIndex = -1;
            removedPaths.Add(pathIndex);
            return true;
        }

        public void RemovePaths(IEnumerable<int> removePaths)
        {
            foreach (var path in removePaths)
                RemovePath(path);
        }

        public void ClearGraph()
        {
            for (var path = 0; path < allPaths.Count; path++)
                RemoveLists(path);
            allPaths.Clear();
            removedPaths.Clear();
        }

        void RemoveLists(int pathIndex)
        {
            Changes++;
            allConnectedPaths.Clear(pathIndex);
            allConnectedByPaths.Clear(pathIndex);
            allParallelPaths.Clear(pathIndex);
            allIntersectedPaths.Clear(pathIndex);
            allNeighbourPaths.Clear(pathIndex);
            allRouteNodesPath.Clear(pathIndex);
        }
    }
}
