using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// On a trailer, below the object of the car that tows it. For the cars around it, a long trailer can consist of several bodies.
/// </summary>
public sealed class TrafficTrailerAuthoring : SceneComponent
{
    public CarEntityAuthoringBase? carEntityAuthoring;
    public int subEntitiesCount = 1;

    public int SubEntitiesCount { get => subEntitiesCount; set => subEntitiesCount = value; }

    public void Reset() => carEntityAuthoring = Get<CarEntityAuthoringBase>();

    static readonly ComponentType[] bodySet =
    [
        ComponentType.Of<TrailerEntityTag>(),
        ComponentType.Of<TrailerSubEntity>(),
        ComponentType.Of<TrafficTag>(),
        ComponentType.Of<LocalToWorld>(),
        ComponentType.Of<TrafficObstacleComponent>(),
        ComponentType.Of<TrafficStateComponent>(),
        ComponentType.Of<TrafficDestinationComponent>(),
        ComponentType.Of<TrafficPathComponent>(),
        ComponentType.Of<HasDriverTag>(),
        ComponentType.Of<TrafficChangeLaneComponent>(),
        ComponentType.Of<TrafficLightDataComponent>(),
        ComponentType.Of<SpeedComponent>(),
        ComponentType.Of<TrafficSettingsComponent>(),
        ComponentType.Of<TrafficCustomLocomotion>(),
    ];

    /// <summary>Turns an entity into one of several bodies that move with their vehicle.</summary>
    internal static void CreateSubEntity(
        EntityManager entities,
        Entity parentEntity,
        Entity subEntity,
        Bounds vehicle,
        float length,
        float z)
    {
        entities.Add(subEntity, new ReadOnlySpan<ComponentType>(bodySet));
        entities.Add(subEntity, new Parent(parentEntity));
        entities.Add(
            subEntity,
            new BoundsComponent { Extents = vehicle.Extents with { Z = length / 2 }, Center = new Vector3(0, vehicle.Center.Y, 0) });
        entities.Add(subEntity, LocalTransform.At(new Vector3(0, 0, z), Quaternion.Identity));
    }
}

/// <summary>On a vehicle so long that its ends can be on other lanes than its middle.</summary>
public sealed class TrafficLongVehicleAuthoring : SceneComponent
{
    public CarEntityAuthoringBase? carEntityAuthoring;
    public int subEntitiesCount = 1;

    /// <summary>Greatest length of each body, in metres.</summary>
    public float subEntityLength = 3;

    public int SubEntitiesCount { get => subEntitiesCount; set => subEntitiesCount = value; }

    public void Reset() => carEntityAuthoring = Get<CarEntityAuthoringBase>();
}

/// <summary>On a car that tows a trailer.</summary>
public sealed class TrafficTrailerParentAuthoring : SceneComponent
{
    public TrafficTrailerAuthoring? trailer;
}
