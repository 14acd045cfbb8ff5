using Streethaul.Sim.Culling;
using Streethaul.Sim.Hybrid;

namespace Streethaul.Sim.Vehicles;

/// <summary>Links a vehicle's entity, which has the physics, to the scene object that only shows the vehicle.</summary>
public sealed class CarReferences : SceneComponent, IVehicleEntityRef, IHybridEntityRef
{
    public Entity RelatedEntity { get; private set; }
    public bool HasEntity => RelatedEntity != Entity.Null;

    public event Action<Entity>? OnEntityInitialized;

    public void Initialize(Entity entity, Vector3 position, Quaternion rotation, CullState cullState, bool cullPhysics)
    {
        RelatedEntity = entity;
        OnEntityInitialized?.Invoke(entity);
    }

    public void InitializeEntity(Entity entity, EntityCommandBuffer commands) { }
    public void DestroyEntity() { }
}
