using Streethaul.Sim.Culling;
using Streethaul.Sim.Traffic;

namespace Streethaul.Sim.Vehicles;

/// <summary>On the scene body of a vehicle that stands for an entity.</summary>
public interface IVehicleEntityRef
{
    /// <param name="cullPhysics">The body's physics is off out of view.</param>
    void Initialize(Entity entity, Vector3 position, Quaternion rotation, CullState cullState, bool cullPhysics);

    /// <summary>Writes onto the entity what it must know of its body.</summary>
    void InitializeEntity(Entity entity, EntityCommandBuffer commands);
}

public interface ICarLight
{
    void UpdateState(VehicleLightComponent light);
}

/// <summary>Shows a car's lamps.</summary>
public abstract class CarLightBase : SceneComponent, ICarLight
{
    public abstract void UpdateState(VehicleLightComponent light);
}

/// <summary>Makes another kind of car from one that already drives.</summary>
public interface ICarConverter
{
    SceneObject? ConvertCar(EntityCommandBuffer commands, Entity oldEntity, CarType newType) => null;

    Entity Convert(EntityCommandBuffer commands, Entity oldEntity, CarType newType) =>
        throw new InvalidOperationException("Should be used ConvertCar method instead. Make sure Demo is updated");
}
