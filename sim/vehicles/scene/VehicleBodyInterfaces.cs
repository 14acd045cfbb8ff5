using Streethaul.Sim.Culling;
using Streethaul.Sim.Traffic;

namespace Streethaul.Sim.Vehicles;

/// <summary>On the scene object of a vehicle entity.</summary>
public interface IVehicleEntityRef
{
    /// <param name="cullPhysics">Whether the object's physics is switched off while it is out of view.</param>
    void Initialize(Entity entity, Vector3 position, Quaternion rotation, CullState cullState, bool cullPhysics);

    /// <summary>Adds references to the scene object to its entity.</summary>
    void InitializeEntity(Entity entity, EntityCommandBuffer commands);
}

public interface ICarLight
{
    void UpdateState(VehicleLightComponent light);
}

/// <summary>Switches a car's lamps.</summary>
public abstract class CarLightBase : SceneComponent, ICarLight
{
    public abstract void UpdateState(VehicleLightComponent light);
}

/// <summary>Converts an existing car to another type.</summary>
public interface ICarConverter
{
    SceneObject? ConvertCar(EntityCommandBuffer commands, Entity oldEntity, CarType newType) => null;

    Entity Convert(EntityCommandBuffer commands, Entity oldEntity, CarType newType) =>
        throw new InvalidOperationException("Should be used ConvertCar method instead. Make sure Demo is updated");
}
