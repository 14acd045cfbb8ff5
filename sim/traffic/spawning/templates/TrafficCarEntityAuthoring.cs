using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>On templates whose vehicles may choose their path in another manner than cars do.</summary>
public interface ICustomTrafficCar
{
    bool CustomHandling { get; }
}

/// <summary>A template for traffic cars. Adds the components that a car needs to drive by itself.</summary>
public class TrafficCarEntityAuthoring : CarEntityAuthoringBase
{
    public TrafficGroupType trafficGroup = TrafficGroupType.Default;

    public TrafficGroupType TrafficGroup { get => trafficGroup; set => trafficGroup = value; }

    static readonly ComponentType[] state =
    [
        ComponentType.Of<TrafficTag>(),
        ComponentType.Of<TrafficTargetDirectionComponent>(),
        ComponentType.Of<TrafficSettingsComponent>(),
        ComponentType.Of<TrafficPathComponent>(),
        ComponentType.Of<TrafficStateComponent>(),
        ComponentType.Of<TrafficLightDataComponent>(),
        ComponentType.Of<VehicleInputReader>(),
        ComponentType.Of<TrafficObstacleComponent>(),
        ComponentType.Of<TrafficMovementComponent>(),
        ComponentType.Of<TrafficDestinationComponent>(),
        ComponentType.Of<TrafficApproachDataComponent>(),
        ComponentType.Of<SpeedComponent>(),
        ComponentType.Of<TrafficRotationSpeedComponent>(),
        ComponentType.Of<TrafficEntityBakingTag>(),
        ComponentType.Of<TrafficEntityEditorBakingTag>(),
    ];

    protected internal override void AddComponents(EntityManager entities, Entity car)
    {
        base.AddComponents(entities, car);
        entities.Add(car, new ReadOnlySpan<ComponentType>(state));
        entities.Add(car, new WorldEntitySharedType(EntityWorldType.PureEntity));
        entities.AddDisabled<TrafficInitTag>(car);
        entities.AddDisabled<TrafficAchievedTag>(car);
        entities.AddDisabled<TrafficBackwardMovementTag>(car);
        entities.AddDisabled<TrafficCustomMovementTag>(car);
        entities.AddDisabled<TrafficCustomRaycastTargetTag>(car);
        entities.AddDisabled<TrafficAtLightNodeTag>(car);
        entities.AddDisabled<TrafficSwitchTargetNodeRequestTag>(car);
        entities.AddDisabled<TrafficNextTrafficNodeRequestTag>(car);
        entities.AddDisabled<TrafficEnteredTriggerNodeTag>(car);
        entities.AddDisabled<TrafficEnteringTriggerNodeTag>(car);
        entities.AddDisabled<TrafficIdleTag>(car);
        entities.Add(car, new TrafficTypeComponent { TrafficGroup = trafficGroup });
        if (Object?.Get<ICustomTrafficCar>() is not { CustomHandling: true })
            entities.Add<TrafficDefaultTag>(car);
    }
}

/// <summary>Marks templates that haven't been converted to their entity type yet.</summary>
[BakingOnly]
public struct TrafficEntityBakingTag;

/// <summary>Marks templates that still need the components that depend on the scene's configs.</summary>
[BakingOnly]
public struct TrafficEntityEditorBakingTag;
