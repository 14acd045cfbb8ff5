namespace Streethaul.Entities;

/// <summary>The copy for each entity, while entities are copied. References among them have to refer to the copies.</summary>
sealed class EntityMap
{
    readonly Dictionary<Entity, Entity> copies = [];

    /// <summary>
    /// Whether references to entities that aren't copied become null. It is set if the originals belong to another world.
    /// </summary>
    internal bool DropsUnknown;

    /// <summary>Copies from earlier calls, to which references are also translated.</summary>
    internal IReadOnlyDictionary<Entity, Entity>? Known;

    internal Dictionary<Entity, Entity> Copies => copies;

    internal void Clear()
    {
        copies.Clear();
        DropsUnknown = false;
        Known = null;
    }

    internal Entity Translate(Entity entity)
    {
        if (copies.TryGetValue(entity, out var copy) || Known is not null && Known.TryGetValue(entity, out copy))
            return copy;
        return DropsUnknown ? Entity.Null : entity;
    }
}
