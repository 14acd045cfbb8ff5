namespace Streethaul.Sim.Hybrid;

/// <summary>On a scene object: tells which entity it stands for.</summary>
public interface IHybridEntityRef
{
    /// <summary>The null entity while there is none.</summary>
    Entity RelatedEntity { get; }
    bool HasEntity { get; }
    event Action<Entity>? OnEntityInitialized;

    /// <summary>Gives the entity up.</summary>
    void DestroyEntity();
}

/// <summary>A part of a scene object that works only while its entity lives.</summary>
public interface IHybridComponent
{
    bool Enabled { get; set; }
}
