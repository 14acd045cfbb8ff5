namespace Streethaul.Sim.Roads;

public sealed partial class PathHashMapSystem
{
    /// <summary>The grid with points of all paths. It exists once it is filled. For the main thread only.</summary>
    public sealed class Singleton(float cellSize, float offset)
    {
        /// <summary>The points in each cell.</summary>
        public readonly Dictionary<int, List<PathNodeComponent>> HashMap = [];

        /// <summary>The cells of each path that was added later. All other paths are never removed.</summary>
        public readonly Dictionary<int, List<int>> PathToHash = [];
        public readonly float CellSize = cellSize;
        public readonly float Offset = offset;

        public void AddPath(int pathIndex, ReadOnlySpan<RouteNodeData> pathNodes)
        {
            var cells = new List<int>();
            PathToHash.Add(pathIndex, cells);
            StoreAlong(pathIndex, pathNodes, cells);
        }

        /// <summary>Stores one more point of a path that was added.</summary>
        public void AddPath(int pathIndex, Vector3 position) => Store(pathIndex, position, PathToHash[pathIndex]);

        public void RemovePath(int pathIndex)
        {
            if (!PathToHash.Remove(pathIndex, out var cells))
                return;
            foreach (var cell in cells)
                if (HashMap.TryGetValue(cell, out var nodes) && nodes.RemoveAll(node => node.Path == pathIndex) > 0 && nodes.Count == 0)
                    HashMap.Remove(cell);
        }

        public void Clear()
        {
            HashMap.Clear();
            PathToHash.Clear();
        }

        public int GetClosestPath(Vector3 position, bool iterateAllOnFail)
        {
            var closest = -1;
            var closestDistance = float.MaxValue;
            for (var x = -1; x <= 1; x++)
                for (var z = -1; z <= 1; z++)
                    if (HashMap.TryGetValue(Cell(position + new Vector3(x, 0, z) * CellSize), out var nodes))
                        Search(nodes);
            if (closest == -1 && iterateAllOnFail)
                foreach (var nodes in HashMap.Values)
                    Search(nodes);
            return closest;

            void Search(List<PathNodeComponent> nodes)
            {
                foreach (var node in nodes)
                {
                    var distance = Vector3.DistanceSquared(node.Position, position);
                    if (distance >= closestDistance)
                        continue;
                    closest = node.Path;
                    closestDistance = distance;
                }
            }
        }

        internal void AddLastingPath(int pathIndex, ReadOnlySpan<RouteNodeData> pathNodes) => StoreAlong(pathIndex, pathNodes, null);

        /// <summary>
        /// Stores both ends and, if there is an <see cref="Offset"/>, points between them. The last point of a segment may lie a little
        /// beyond its end.
        /// </summary>
        void StoreAlong(int pathIndex, ReadOnlySpan<RouteNodeData> nodes, List<int>? cells)
        {
            Store(pathIndex, nodes[0].Position, cells);
            Store(pathIndex, nodes[^1].Position, cells);
            if (Offset <= 0)
                return;
            float due = 0;
            for (var i = 0; i + 1 < nodes.Length; i++)
            {
                var point = nodes[i].Position;
                var segment = nodes[i + 1].Position - point;
                var length = segment.Length();
                for (due += length; due >= Offset; due -= Offset)
                {
                    point += segment / length * Offset;
                    Store(pathIndex, point, cells);
                }
            }
        }

        void Store(int pathIndex, Vector3 position, List<int>? cells)
        {
            var cell = Cell(position);
            if (!HashMap.TryGetValue(cell, out var nodes))
                HashMap.Add(cell, nodes = []);
            nodes.Add(new PathNodeComponent { Path = pathIndex, Position = position });
            cells?.Add(cell);
        }

        int Cell(Vector3 position) => HashMapHelper.GetHashMapPosition(position with { Y = 0 }, CellSize);
    }
}
