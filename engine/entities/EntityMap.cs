namespace Streethaul.Entities;

/// <summary>Which copies stand for which entities, while some are copied: references among them must name the copies.</summary>
sealed class EntityMap
{
    readonly Dictionary<Entity, Entity> copies = [];

    /// <summary>Where the copied entities are of another world, references to anything but them would name strangers in this one.</summary>
    internal bool DropsStrangers;

    /// <summary>Further copies that may be named, made earlier.</summary>
    internal IReadOnlyDictionary<Entity, Entity>? Known;

    internal Dictionary<Entity, Entity> Copies => copies;

    internal void Clear()
    {
        copies.Clear();
        DropsStrangers = false;
        Known = null;
    }

    internal Entity Translate(Entity entity)
    {
        if (copies.TryGetValue(entity, out var copy) || Known is not null && Known.TryGetValue(entity, out copy))
            return copy;
        return DropsStrangers ? Entity.Null : entity;
    }
}
