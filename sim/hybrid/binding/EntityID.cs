namespace Streethaul.Sim.Hybrid;

/// <summary>The id by which scene objects refer to the entity.</summary>
public struct EntityID
{
    public int Value;
}

/// <summary>Enabled until the entity is registered with the binding service.</summary>
public struct EntityIDInitTag;

/// <summary>Remains when a bound entity is destroyed, so that references to the entity can be cleared.</summary>
public struct EntityBindingCleanup : IOutlivesEntity
{
    public int Value;
}
