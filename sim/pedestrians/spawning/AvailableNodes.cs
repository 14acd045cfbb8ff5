namespace Streethaul.Sim.Pedestrians;

/// <summary>The nodes available in one pass of a spawner, and how many pedestrians still fit in.</summary>
public sealed class AvailableNodes
{
    readonly HashSet<Entity> set = [];

    public List<Entity> All { get; } = [];

    /// <summary>Number of free places at each node that has a limit.</summary>
    public Dictionary<Entity, int> Capacity { get; } = [];

    public bool Contains(Entity node) => set.Contains(node);

    public bool HasCapacity(Entity node) => !Capacity.TryGetValue(node, out var free) || free > 0;

    /// <summary>Whether the node has a limit and free places.</summary>
    public bool HasPlaces(Entity node) => Capacity.TryGetValue(node, out var free) && free > 0;

    public void Take(Entity node) => Capacity[node] = Capacity.GetValueOrDefault(node) - 1;

    public void Add(Entity node)
    {
        if (set.Add(node))
            All.Add(node);
    }

    public void Fill(Query nodes, Query limitedNodes)
    {
        All.Clear();
        set.Clear();
        Capacity.Clear();
        foreach (var chunk in nodes)
            foreach (var i in chunk)
                Add(chunk.Entities[i]);
        foreach (var chunk in limitedNodes)
        {
            var capacities = chunk.Read<NodeCapacityComponent>();
            foreach (var i in chunk)
                Capacity[chunk.Entities[i]] = capacities[i].CurrentCount;
        }
    }
}
