namespace Streethaul.Sim;

/// <summary>The entity goes when <see cref="PooledEventTag"/> asks for it, or when it is culled.</summary>
public struct PoolableTag;

/// <summary>Enabled, it asks for the entity's removal at the start of the next frame.</summary>
public struct PooledEventTag;

/// <summary>How an entity lives in the world, and so which system removes it.</summary>
public record struct WorldEntitySharedType(EntityWorldType EntityWorldType);

public enum EntityWorldType
{
    /// <summary>Has no scene object.</summary>
    PureEntity = 0,

    /// <summary>Has one scene object, which comes from a pool.</summary>
    HybridEntity = 1,

    /// <summary>Its scene object is put together from several, as a truck and its trailer.</summary>
    LinkedHybridEntity = 2,

    /// <summary>Its scene object made the entity.</summary>
    HybridRuntimeEntity = 3,
}

/// <summary>On a scene object that consists of several.</summary>
public interface IHybridLinkEntity
{
    /// <summary>Takes the parts back, so that the object is whole when it goes into its pool.</summary>
    void Destroy();
}
