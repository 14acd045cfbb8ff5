/*
 * Sorts pedestrian nodes into square cells by X and Z, so that a search visits only the cells
 * around a point. Each cell stores its first node, and NextInHash in the nodes leads to the rest.
 * A node can therefore be in one list at a time, and must not move between Add and Remove, which
 * both find the cell from its position.
 */
using System.Runtime.InteropServices;

namespace Streethaul.Sim.Roads.Runtime;

/// <summary>Finds the pedestrian nodes near a point. The nodes of a cell form a linked list.</summary>
sealed class PedestrianNodeGrid(float cellSize, int capacity)
{
    readonly Dictionary<(int X, int Z), PedestrianNodeData?> cells = new(capacity);

    public void Add(PedestrianNodeData node)
    {
        // The reference points into the dictionary, so nothing may be added to it before the last
        // assignment. A new cell starts with null, which ends the list.
        ref var first = ref CollectionsMarshal.GetValueRefOrAddDefault(cells, GetGridKey(node.Position), out _);
        node.NextInHash = first;
        first = node;
    }

    public void Remove(PedestrianNodeData node)
    {
        var key = GetGridKey(node.Position);
        if (!cells.TryGetValue(key, out var first))
            return;
        if (first == node)
        {
            if (node.NextInHash is null)
                cells.Remove(key);
            else
                cells[key] = node.NextInHash;
        }
        // If the node was the first, no other points to it and this changes nothing.
        for (var other = first; other is not null; other = other.NextInHash)
            if (other.NextInHash == node)
            {
                other.NextInHash = node.NextInHash;
                break;
            }
        node.NextInHash = null;
    }

    public void FindNodesInRadiusNonAlloc(Vector3 position, float radius, List<PedestrianNodeData> results)
    {
        results.Clear();
        // A radius of 5 with cells of 4 gives a reach of 2, so 5 by 5 cells are visited.
        var reach = (int)MathF.Ceiling(radius / cellSize);
        var (cellX, cellZ) = GetGridKey(position);
        // Cells ignore height but the distance includes it, so nodes far above or below drop out.
        // Results aren't sorted by distance.
        for (var x = cellX - reach; x <= cellX + reach; x++)
            for (var z = cellZ - reach; z <= cellZ + reach; z++)
                for (var node = cells.GetValueOrDefault((x, z)); node is not null; node = node.NextInHash)
                    if (Vector3.Distance(node.Position, position) <= radius)
                        results.Add(node);
    }

    (int X, int Z) GetGridKey(Vector3 position) => ((int)MathF.Floor(position.X / cellSize), (int)MathF.Floor(position.Z / cellSize));
}
