using Streethaul.Sim.Culling;
using Streethaul.Sim.Npc;
using Streethaul.Sim.Sound;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Samples.Demos;

/// <summary>Removes the components by which the traffic drives a car.</summary>
[RunsIn<PostBakingSystemGroup>(OrderLast = true)]
public sealed class VehicleComponentCleanerBakingSystem : BakingSystem
{
    static readonly ComponentType[] trafficComponents =
    [
        ComponentType.Of<TrafficTag>(),
        ComponentType.Of<TrafficDefaultTag>(),
        ComponentType.Of<TrafficTargetDirectionComponent>(),
        ComponentType.Of<TrafficSettingsComponent>(),
        ComponentType.Of<TrafficPathComponent>(),
        ComponentType.Of<TrafficStateComponent>(),
        ComponentType.Of<TrafficLightDataComponent>(),
        ComponentType.Of<TrafficObstacleComponent>(),
        ComponentType.Of<TrafficMovementComponent>(),
        ComponentType.Of<TrafficDestinationComponent>(),
        ComponentType.Of<TrafficApproachDataComponent>(),
        ComponentType.Of<TrafficRotationSpeedComponent>(),
        ComponentType.Of<TrafficTypeComponent>(),
        ComponentType.Of<TrafficSwitchTargetNodeRequestTag>(),
        ComponentType.Of<TrafficNextTrafficNodeRequestTag>(),
        ComponentType.Of<TrafficEnteredTriggerNodeTag>(),
        ComponentType.Of<TrafficEnteringTriggerNodeTag>(),
        ComponentType.Of<CarTag>(),
        ComponentType.Of<ObstacleTag>(),
        ComponentType.Of<CarCollisionComponent>(),
        ComponentType.Of<FactionTypeComponent>(),
        ComponentType.Of<CarTypeComponent>(),
        ComponentType.Of<TrafficEntityBakingTag>(),
        ComponentType.Of<CullStateComponent>(),
        ComponentType.Of<InPermittedRangeTag>(),
        ComponentType.Of<CulledEventTag>(),
        ComponentType.Of<CarRelatedHullComponent>(),
        ComponentType.Of<BoundsComponent>(),
        ComponentType.Of<CarIgnitionData>(),
        ComponentType.Of<HealthComponent>(),
        ComponentType.Of<WorldEntitySharedType>(),
        ComponentType.Of<NavMeshObstacleData>(),
    ];

    static readonly ComponentType[] soundComponents =
    [
        ComponentType.Of<CarModelComponent>(), ComponentType.Of<InViewOfCameraTag>(), ComponentType.Of<HasSoundTag>(),
        ComponentType.Of<CarSoundData>(), ComponentType.Of<CarUpdateSound>(), ComponentType.Of<CarHornComponent>(),
    ];

    Query templates = null!;

    protected override void OnCreate() => RunsOnlyWith(templates = Entities.Query().All<TrafficComponentCleanerTag>().WithTemplates());

    protected override void OnUpdate()
    {
        foreach (var car in templates.ToArray())
        {
            var options = Entities.Read<TrafficComponentCleanerTag>(car);
            foreach (var type in trafficComponents)
                Entities.Remove(car, type);
            if (options.CleanSound)
                foreach (var type in soundComponents)
                    Entities.Remove(car, type);
            if (options.AddPoolable)
                PoolEntityUtils.AddPoolComponents(Entities, car, EntityWorldType.PureEntity);
        }
    }
}
