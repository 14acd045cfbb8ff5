namespace Streethaul.Sim.Hybrid;

/// <summary>A component that tells which entity its scene object represents.</summary>
public interface IHybridEntityRef
{
    /// <summary>The null entity if there is none.</summary>
    Entity RelatedEntity { get; }
    bool HasEntity { get; }
    event Action<Entity>? OnEntityInitialized;

    /// <summary>Requests the entity's removal.</summary>
    void DestroyEntity();
}

/// <summary>A component of a scene object that works only while the object has an entity.</summary>
public interface IHybridComponent
{
    bool Enabled { get; set; }
}
