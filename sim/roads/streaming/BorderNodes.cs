namespace Streethaul.Sim.Roads;

/// <summary>
/// The nodes at the borders of sections by their position hashes, and the nodes in other
/// sections that lead to them. Sections are loaded and unloaded in any order.
/// </summary>
sealed class BorderNodes
{
    readonly Dictionary<int, Entity> nodes = [];
    readonly Dictionary<int, List<Entity>> seekers = [];

    /// <summary>The node with this hash, or none while it isn't loaded.</summary>
    public Entity this[int hash] => nodes.GetValueOrDefault(hash);

    public void Add(int hash, Entity node) => nodes[hash] = node;

    public void Remove(int hash, Entity node)
    {
        if (this[hash] == node)
            nodes.Remove(hash);
    }

    /// <summary>Stores that the entity leads to the node with this hash.</summary>
    public void Seek(int hash, Entity seeker)
    {
        if (!seekers.TryGetValue(hash, out List<Entity>? found))
            seekers[hash] = found = [];
        if (!found.Contains(seeker))
            found.Add(seeker);
    }

    public void StopSeeking(int hash, Entity seeker)
    {
        if (seekers.TryGetValue(hash, out List<Entity>? found) && found.Remove(seeker) && found.Count == 0)
            seekers.Remove(hash);
    }

    public bool IsSought(int hash, Entity seeker) => seekers.TryGetValue(hash, out List<Entity>? found) && found.Contains(seeker);

    public IReadOnlyList<Entity> SeekersOf(int hash) => seekers.GetValueOrDefault(hash) ?? [];
}
