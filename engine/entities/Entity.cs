namespace Streethaul.Entities;

/// <summary>
/// The handle of an entity. When an entity is destroyed, its index is used again with a new version, so that an old handle never refers to
/// the new entity. The default value is the null entity.
/// </summary>
public readonly record struct Entity(int Index, int Version)
{
    public static Entity Null => default;
}

/// <summary>
/// Marks a component that remains when its entity is destroyed. A system uses it to clean up and then
/// removes it; only then the entity is gone.
/// </summary>
public interface IOutlivesEntity;

/// <summary>Marks a template. Queries skip it unless they ask for templates, and its copies don't get this component.</summary>
public struct EntityTemplate;

/// <summary>Marks an entity that all queries skip.</summary>
public struct Disabled;

/// <summary>
/// One entity in a template's buffer of the entities that are copied and destroyed together with it. The
/// buffer also contains the template itself.
/// </summary>
public record struct Companion(Entity Value);
