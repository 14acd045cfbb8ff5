namespace Streethaul.Sim.Hybrid;

/// <summary>The id by which scene objects refer to the entity.</summary>
public struct EntityID
{
    public int Value;
}

/// <summary>Enabled until the binding service knows the entity.</summary>
public struct EntityIDInitTag;

/// <summary>Stays when a bound entity is destroyed, so that those who refer to it can be told.</summary>
public struct EntityBindingCleanup : IOutlivesEntity
{
    public int Value;
}
