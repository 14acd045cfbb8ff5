namespace Streethaul.Sim;

/// <summary>The entity is removed when its <see cref="PooledEventTag"/> is enabled, or when it is culled.</summary>
public struct PoolableTag;

/// <summary>An entity on which this is enabled is removed at the start of the next frame.</summary>
public struct PooledEventTag;

/// <summary>Which kind of scene object an entity has. It decides which system removes the entity.</summary>
public record struct WorldEntitySharedType(EntityWorldType EntityWorldType);

public enum EntityWorldType
{
    /// <summary>The entity has no scene object.</summary>
    PureEntity = 0,

    /// <summary>The entity has one scene object, which comes from a pool.</summary>
    HybridEntity = 1,

    /// <summary>The entity's scene object consists of several, such as a truck and its trailer.</summary>
    LinkedHybridEntity = 2,

    /// <summary>The entity was created by its scene object.</summary>
    HybridRuntimeEntity = 3,
}

/// <summary>For a scene object that consists of several objects.</summary>
public interface IHybridLinkEntity
{
    /// <summary>Joins the parts again before the object is returned to its pool.</summary>
    void Destroy();
}
