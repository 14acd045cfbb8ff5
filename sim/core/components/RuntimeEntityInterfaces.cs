namespace Streethaul.Sim;

/// <summary>
/// For scene objects that create their own entities: a component of such an object that lists which entity components it needs.
/// </summary>
public interface IRuntimeEntityComponentSetProvider
{
    /// <summary>Null if the entity needs none.</summary>
    ComponentType[]? GetComponentSet();
}

/// <summary>For scene objects that create their own entities: a component of such an object that sets data of the new entity.</summary>
public interface IRuntimeInitEntity
{
    void Initialize(EntityManager entityManager, SceneObject root, Entity entity);
}
