namespace Streethaul.Sim.Roads;

/// <summary>
/// Finds nodes at the borders of sections by the hash of their position, and remembers which nodes lead to them. Sections are loaded in any
/// order, so a link is kept even while its target isn't loaded.
/// </summary>
sealed class BorderNodes
{
    readonly Dictionary<int, Entity> nodes = [];
    readonly Dictionary<int, List<Entity>> linkedFrom = [];

    /// <summary>The node with this hash, or none while it isn't loaded.</summary>
    public Entity this[int hash] => nodes.GetValueOrDefault(hash);

    public void Add(int hash, Entity node) => nodes[hash] = node;

    public void Remove(int hash, Entity node)
    {
        if (this[hash] == node)
            nodes.Remove(hash);
    }

    /// <summary>Stores that the entity leads to the node with this hash.</summary>
    public void AddLink(int hash, Entity source)
    {
        if (!linkedFrom.TryGetValue(hash, out var found))
            linkedFrom[hash] = found = [];
        if (!found.Contains(source))
            found.Add(source);
    }

    public void RemoveLink(int hash, Entity source)
    {
        if (linkedFrom.TryGetValue(hash, out var found) && found.Remove(source) && found.Count == 0)
            linkedFrom.Remove(hash);
    }

    public bool HasLink(int hash, Entity source) => linkedFrom.TryGetValue(hash, out var found) && found.Contains(source);

    public IReadOnlyList<Entity> LinkedTo(int hash) => linkedFrom.GetValueOrDefault(hash) ?? [];
}
