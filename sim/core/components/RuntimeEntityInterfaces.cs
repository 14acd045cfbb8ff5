namespace Streethaul.Sim;

/// <summary>A component of a scene object that makes its own entity: names what the entity must have.</summary>
public interface IRuntimeEntityComponentSetProvider
{
    ComponentType[] GetComponentSet();
}

/// <summary>A component of a scene object that makes its own entity: fills in the entity's data once it has all its components.</summary>
public interface IRuntimeInitEntity
{
    void Initialize(EntityManager entityManager, SceneObject root, Entity entity);
}
