/*
 * Gives an entity the components of a traffic car and puts it on a road. CreateTemplate makes a
 * new template through AddTo, while WheeledStreets calls AddTo on a car it has baked with a body.
 * TrafficWorld instantiates the template and then calls Place, which fills in the position, path
 * and destination that AddTo leaves open.
 */
using System.Numerics;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Common;

/// <summary>An ordinary car, 4.4 m long.</summary>
static class TestCar
{
    public const float Length = 4.4f;

    /// <summary>A driver who pulls away at once, and keeps the usual distances and speeds.</summary>
    public static readonly TrafficBehaviorComponent Driver =
        new() { TailgateRate = 1, SpeedingRate = 1, ApproachDistanceRate = 1, ApproachDistanceRateSoft = 1 };

    /// <summary>
    /// TrafficWorld may still add or remove driver components on the returned entity, so that has
    /// to happen before cars are instantiated from it.
    /// </summary>
    public static Entity CreateTemplate(EntityManager entities)
    {
        var car = entities.Create(ComponentType.Of<EntityTemplate>());
        AddTo(entities, car);
        return car;
    }

    /// <summary>
    /// The components listed by type alone get no values here. Those that depend on the road, such
    /// as LocalTransform and TrafficPathComponent, are written by Place.
    /// </summary>
    public static void AddTo(EntityManager entities, Entity car)
    {
        entities.Add(
            car,
            ComponentType.Of<TrafficTag>(),
            ComponentType.Of<CarTag>(),
            ComponentType.Of<AliveTag>(),
            ComponentType.Of<CarModelComponent>(),
            ComponentType.Of<HasDriverTag>(),
            ComponentType.Of<CarEngineStartedTag>(),
            ComponentType.Of<TrafficDefaultTag>(),
            ComponentType.Of<LocalTransform>(),
            ComponentType.Of<LocalToWorld>(),
            ComponentType.Of<VelocityComponent>(),
            ComponentType.Of<SpeedComponent>(),
            ComponentType.Of<VehicleInputReader>(),
            ComponentType.Of<TrafficDestinationComponent>(),
            ComponentType.Of<TrafficPathComponent>(),
            ComponentType.Of<TrafficStateComponent>(),
            ComponentType.Of<TrafficTargetDirectionComponent>(),
            ComponentType.Of<TrafficLightDataComponent>(),
            ComponentType.Of<TrafficApproachDataComponent>(),
            ComponentType.Of<TrafficMovementComponent>(),
            ComponentType.Of<TrafficRotationSpeedComponent>(),
            ComponentType.Of<TrafficAvoidanceComponent>(),
            ComponentType.Of<RightToGoComponent>(),
            ComponentType.Of<TrafficAtLightData>(),
            ComponentType.Of<TrafficStuckInfoComponent>());
        // The length lies along Z, the axis that Place turns into the driving direction. The
        // centre is at half the height of 1.5 m, so the box stands on the entity's position and
        // reaches from 0 to 1.5 m above it.
        entities.Add(car, new BoundsComponent { Size = new Vector3(1.8f, 1.5f, Length), Center = new Vector3(0, 0.75f, 0) });
        entities.Add(car, new TrafficTypeComponent { TrafficGroup = TrafficGroupType.Default });
        entities.Add(car, TrafficObstacleComponent.GetDefault());
        entities.Add(car, Driver);
        // Speed is converted to metres per second and both angles to radians, while the other
        // values are copied unchanged. They come from UsualDriving even if the world was given
        // another Driving.
        var driving = TestTrafficValues.UsualDriving;
        entities.Add(car, new TrafficSettingsComponent
        {
            MaxSpeed = SpeedComponent.ToMeterPerSecond(driving.MaxSpeed),
            Acceleration = driving.Acceleration,
            BackwardAcceleration = driving.BackwardAcceleration,
            BrakePower = driving.BrakePower,
            MaxSteerAngle = float.DegreesToRadians(driving.MaxSteerAngle),
            MaxSteerDirectionAngle = float.DegreesToRadians(driving.MaxSteerDirectionAngle),
            SteeringDamping = driving.SteeringDamping,
            AdditionalSettings = TrafficAdditionalSettings.HasRotationLerp,
        });
        // These tags are present but off, so systems and tests can switch them without changing
        // the car's set of components. PooledEventTag has to start off, or
        // TrafficWorld.ReplaceCars would take a new car for one to be removed.
        AddDisabled<TrafficSwitchTargetNodeRequestTag>(entities, car);
        AddDisabled<TrafficNextTrafficNodeRequestTag>(entities, car);
        AddDisabled<TrafficAchievedTag>(entities, car);
        AddDisabled<TrafficEnteringTriggerNodeTag>(entities, car);
        AddDisabled<TrafficEnteredTriggerNodeTag>(entities, car);
        AddDisabled<TrafficIdleTag>(entities, car);
        AddDisabled<TrafficAtLightNodeTag>(entities, car);
        AddDisabled<TrafficBackwardMovementTag>(entities, car);
        AddDisabled<TrafficCustomMovementTag>(entities, car);
        AddDisabled<TrafficInitTag>(entities, car);
        AddDisabled<PooledEventTag>(entities, car);
    }

    public static Vector3 PlaceOf(TrafficWorld town, Entity car) => town.Entities.Read<LocalTransform>(car).Position;

    /// <summary>
    /// Needs a car with the components of AddTo and an existing path. The path and destination
    /// components are replaced as a whole, so nothing of an earlier route remains in them.
    /// </summary>
    public static void Place(TrafficWorld town, Entity car, int path, float metres)
    {
        town.Graph.GetPositionOnRoad(path, metres, out var position, out var direction, out var waypoint);
        var nodes = town.Graph.GetRouteNodes(path);
        // The car heads for the node after its waypoint. With five nodes, waypoint 2 gives 3, and
        // waypoint 4 stays at 4 instead of running past the end.
        var next = Math.Min(waypoint + 1, nodes.Length - 1);
        // Turns +Z into the road's direction: for (1, 0, 0) the angle is Atan2(1, 0), a quarter
        // turn. The slope is ignored, so the car starts level.
        var transform = LocalTransform.At(position, Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.Atan2(direction.X, direction.Z)));
        town.Entities.Write<LocalTransform>(car) = transform;
        // The matrix and the calculated rotation are set along with the transform, so that all
        // three agree before the first step.
        town.Entities.Write<LocalToWorld>(car).Value = transform.ToMatrix();
        town.Entities.Write<TrafficMovementComponent>(car).CurrentCalculatedRotation = transform.Rotation;
        town.Entities.Write<SpeedComponent>(car).LaneLimit = nodes[waypoint].SpeedLimit;
        town.Entities.Write<TrafficPathComponent>(car) = new TrafficPathComponent
        {
            CurrentGlobalPathIndex = path,
            LocalPathNodeIndex = next,
            DestinationWayPoint = nodes[next].Position,
            PreviousDestination = nodes[waypoint].Position,
            Priority = town.Graph.GetPathData(path).Priority,
        };
        // The car drives to the last node of its path. Both following paths are -1, as none has
        // been chosen yet.
        town.Entities.Write<TrafficDestinationComponent>(car) = new TrafficDestinationComponent
        {
            Destination = nodes[^1].Position,
            DestinationNode = town.NodesOfPaths.TryToGetConnectedNode(path),
            PreviousNode = town.NodesOfPaths.TryToGetSourceNode(path),
            NextGlobalPathIndex = -1,
            NextChangeLanePathIndex = -1,
        };
        // AddTo left this request off. It is switched on because the car has no next path yet.
        town.Entities.SetEnabled<TrafficNextTrafficNodeRequestTag>(car, true);
    }

    static void AddDisabled<T>(EntityManager entities, Entity car) where T : struct
    {
        entities.Add<T>(car);
        entities.SetEnabled<T>(car, false);
    }
}
