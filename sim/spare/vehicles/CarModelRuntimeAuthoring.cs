namespace Streethaul.Sim.Vehicles;

/// <summary>Gives the entity its car model.</summary>
public sealed class CarModelRuntimeAuthoring : SceneComponent, IRuntimeEntityComponentSetProvider, IRuntimeInitEntity
{
    /// <summary>The collection in which the model has its number. If none is set, the scene's own is used.</summary>
    public VehicleDataCollection? vehicleDataCollection;
    public int carModel;

    public int CarModel { get => carModel; set => carModel = value; }

    public ComponentType[] GetComponentSet() => [ComponentType.Of<CarModelComponent>()];

    public void Initialize(EntityManager entityManager, SceneObject root, Entity entity)
    {
        vehicleDataCollection ??= ObjectUtils.FindObjectOfType<VehicleDataHolder>()?.VehicleDataCollection;
        entityManager.Write<CarModelComponent>(entity) = new CarModelComponent { Value = carModel };
    }
}
