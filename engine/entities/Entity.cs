namespace Streethaul.Entities;

/// <summary>
/// Handle of one entity. An index is used again after its entity is gone, then with a new version,
/// so an old handle never names the new entity. The default value is the null entity.
/// </summary>
public readonly record struct Entity(int Index, int Version)
{
    public static Entity Null => default;
}

/// <summary>Marks a component that stays behind when its entity is destroyed, until a system has
/// cleaned up after the entity and removed it; only then is the entity gone.</summary>
public interface IOutlivesEntity;

/// <summary>Marks a template: queries skip it unless asked, and its instances do not carry it.</summary>
public struct EntityTemplate;

/// <summary>Marks an entity that queries skip unless asked.</summary>
public struct Disabled;

/// <summary>Element of the buffer on a template that names the entities instantiated and destroyed with it.
/// The buffer holds the template itself as well.</summary>
public record struct Companion(Entity Value);
