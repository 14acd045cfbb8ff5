namespace Streethaul.Sim;

/// <summary>A component of a scene object that creates its own entity. It lists the entity components that it needs.</summary>
public interface IRuntimeEntityComponentSetProvider
{
    ComponentType[] GetComponentSet();
}

/// <summary>A component of a scene object that creates its own entity. It sets the data of the new entity.</summary>
public interface IRuntimeInitEntity
{
    void Initialize(EntityManager entityManager, SceneObject root, Entity entity);
}
