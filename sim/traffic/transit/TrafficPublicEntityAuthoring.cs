using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>How a vehicle of public transport stops. Times in seconds.</summary>
public sealed record PublicTransportStopping
{
    public Vector2 MinMaxIdleTime { get; init; } = new(5, 10);

    /// <summary>Time between standing still and opening the doors.</summary>
    public float IdleTimeAfterStop { get; init; } = 1;

    /// <summary>
    /// How many seats become free at a stop: the smallest number, and the largest plus one. One pedestrian fewer gets out.
    /// </summary>
    public (int Min, int Max) PedestrianExitCount { get; init; } = (1, 15);

    /// <summary>Shortest and longest time between two pedestrians.</summary>
    public Vector2 EnterExitDelayDuration { get; init; } = new(0.7f, 1.2f);

    internal TrafficPublicIdleSettingsComponent Idle => new()
    {
        MinIdleTime = MinMaxIdleTime.X,
        MaxIdleTime = MinMaxIdleTime.Y,
        IdleTimeAfterStop = IdleTimeAfterStop,
    };

    internal TrafficPublicExitSettingsComponent Exit => new()
    {
        MinPedestrianExitCount = PedestrianExitCount.Min,
        MaxPedestrianExitCount = PedestrianExitCount.Max,
        EnterExitDelayDuration = EnterExitDelayDuration,
    };
}

/// <summary>Turns a vehicle template into one for public transport. It also needs seats and doors.</summary>
public sealed class TrafficPublicEntityAuthoring : SceneComponent, ICustomTrafficCar
{
    /// <summary>Whether the vehicles always follow a route.</summary>
    public bool PredefinedRoad { get; set; }
    public PublicTransportStopping Stopping { get; set; } = new();
    public bool CustomHandling => PredefinedRoad;
}

sealed class TrafficPublicEntityAuthoringBaker : Baker<TrafficPublicEntityAuthoring>
{
    protected override void Bake(TrafficPublicEntityAuthoring authored)
    {
        var vehicle = GetEntity();
        AddComponent<TrafficPublicTag>(vehicle);
        if (authored.PredefinedRoad)
            AddComponent<TrafficFixedRouteTag>(vehicle);
        AddComponent(vehicle, authored.Stopping.Idle);
        AddComponent(vehicle, authored.Stopping.Exit);
        Entities.AddDisabled<TrafficPublicExitCompleteTag>(vehicle);
        Entities.AddDisabled<TrafficPublicProccessExitTag>(vehicle);
    }
}

/// <summary>Like <see cref="TrafficPublicEntityAuthoring"/>, for vehicles whose entity is created while the game runs.</summary>
public sealed class TrafficPublicRuntimeEntityAuthoring : SceneComponent, IRuntimeEntityComponentSetProvider, IRuntimeInitEntity
{
    public PublicTransportStopping Stopping { get; set; } = new();

    public ComponentType[] GetComponentSet() =>
    [
        ComponentType.Of<TrafficPublicTag>(),
        ComponentType.Of<TrafficPublicIdleSettingsComponent>(),
        ComponentType.Of<TrafficPublicExitSettingsComponent>(),
        ComponentType.Of<TrafficPublicExitCompleteTag>(),
        ComponentType.Of<TrafficPublicProccessExitTag>(),
    ];

    public void Initialize(EntityManager entityManager, SceneObject root, Entity entity)
    {
        entityManager.Write<TrafficPublicIdleSettingsComponent>(entity) = Stopping.Idle;
        entityManager.Write<TrafficPublicExitSettingsComponent>(entity) = Stopping.Exit;
        entityManager.SetEnabled<TrafficPublicExitCompleteTag>(entity, false);
        entityManager.SetEnabled<TrafficPublicProccessExitTag>(entity, false);
    }
}
