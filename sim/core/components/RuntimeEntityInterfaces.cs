namespace Streethaul.Sim;

/// <summary>For components of a scene object that creates its own entity: lists the entity components that they need.</summary>
public interface IRuntimeEntityComponentSetProvider
{
    ComponentType[] GetComponentSet();
}

/// <summary>For components of a scene object that creates its own entity: sets the entity's data once its components are added.</summary>
public interface IRuntimeInitEntity
{
    void Initialize(EntityManager entityManager, SceneObject root, Entity entity);
}
