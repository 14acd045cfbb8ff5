/*
 * Each fixed step, this system brakes every car that carries
 * TrafficAccurateAligmentCustomMovementTag and blends its pose towards that of its node, until
 * what is left lies within the configured tolerances. OnUpdate finds the node and asks IsInPlace
 * to do one step of the blend. Once that reports arrival, HandOver removes the tag, which takes
 * the car out of the query. Changes to a car's tags go through the command buffer, while its pose
 * and speeds are written directly to the chunk.
 */
using Streethaul.Sim.Culling;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>Slides cars that have reached a parking place or a stop exactly onto it.</summary>
[CreatedOnRequest]
[RunsIn<TrafficFixedUpdateGroup>(OrderLast = true)]
public sealed class TrafficAlignmentAtNodeSystem : EndSimulationSystemBase
{
    Query cars = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        cars = Entities.Query()
            .All<TrafficAccurateAligmentCustomMovementTag, TrafficMovementComponent, SpeedComponent, VehicleInputReader>()
            .All<LocalTransform, TrafficDestinationComponent>();
        RunsOnlyWith(cars);
        // OnUpdate reads both configs without checking that they exist, so the system must not run
        // before they do.
        RunsOnlyWith<TrafficParkingConfigReference>();
        RunsOnlyWith<TrafficRoadConfigReference>();
    }

    protected override void OnUpdate()
    {
        var config = Entities.Singleton<TrafficParkingConfigReference>().Config;
        var linkedNodes = Entities.Singleton<TrafficRoadConfigReference>().Config.LinkedNodeFlags;
        foreach (var chunk in cars)
        {
            var destinations = chunk.Read<TrafficDestinationComponent>();
            foreach (var i in chunk)
            {
                // The current node counts if it has settings, else the destination. If neither has
                // any, the car keeps its tag and is looked at again in the next step.
                var node = destinations[i].CurrentNode;
                if (!Entities.Has<TrafficNodeSettingsComponent>(node))
                    node = destinations[i].DestinationNode;
                if (!Entities.TryRead(node, out TrafficNodeSettingsComponent settings))
                    continue;
                var hasPlace = (settings.TrafficNodeTypeFlag & linkedNodes) != 0;
                // The order matters: for a node type outside LinkedNodeFlags, IsInPlace isn't
                // called, so the car is handed over at once, wherever it stands.
                if (!hasPlace || IsInPlace(chunk, i, Entities.Read<LocalToWorld>(node), config))
                    HandOver(chunk.Entities[i], settings.TrafficNodeType);
            }
        }
    }

    /// <summary>
    /// Stops the car, turns it a little towards its place's direction, and may also move it closer. Returns whether it has arrived.
    /// </summary>
    bool IsInPlace(Chunk chunk, int i, LocalToWorld place, TrafficParkingConfig config)
    {
        ref var transform = ref chunk.Write<LocalTransform>()[i];
        ref var movement = ref chunk.Write<TrafficMovementComponent>()[i];
        ref var speed = ref chunk.Write<SpeedComponent>()[i].Value;
        chunk.Write<VehicleInputReader>()[i] = VehicleInputReader.GetBrake();
        movement.LinearVelocity = Vector3.Zero;
        movement.AngularVelocity = Vector3.Zero;
        speed = 0;
        // The movement systems skip the car now, so its physics body would roll on.
        if (chunk.Has<PhysicsVelocity>())
            chunk.Write<PhysicsVelocity>()[i] = default;
        // Each step covers a share of the angle that is left, not a fixed angle. With a
        // RotationSpeed of 5 and a step of 0.02 s, that is a tenth: 10 degrees become 9, then 8.1.
        // The rest shrinks but doesn't reach zero, hence the tolerances below.
        transform.Rotation = Quaternion.Slerp(transform.Rotation, place.Rotation, config.RotationSpeed * World.Time.DeltaTime);
        movement.CurrentCalculatedRotation = transform.Rotation;
        // Without PrecisePosition, the car stays where it stopped, and the angle alone decides.
        var isThere = true;
        if (config.PrecisePosition)
        {
            var share = config.MovementSpeed * World.Time.DeltaTime;
            transform.Position = Vector3.Lerp(transform.Position, place.Position, share);
            isThere = Vector3.DistanceSquared(transform.Position, place.Position) <= config.AchieveDistanceSQ;
            if (!isThere)
                speed = share;
        }
        return isThere && Rotations.Angle(place.Rotation, transform.Rotation) < config.CompleteAngle;
    }

    /// <summary>
    /// Passes the car on to the system that handles this type of node. A driver who is in view and parks stops the engine first.
    /// </summary>
    void HandOver(Entity car, TrafficNodeType type)
    {
        GetCommandBuffer().Remove<TrafficAccurateAligmentCustomMovementTag>(car);
        var stopsEngine = type == TrafficNodeType.Parking
            && Entities.Has<InViewOfCameraTag>(car)
            && Entities.IsEnabled<InViewOfCameraTag>(car)
            && Entities.Has<CarIgnitionRequestData>(car)
            && Entities.TryGetSingleton(out CarStopEngineConfigReference stop)
            && stop.Config.HasStopEngine;
        if (stopsEngine)
            InteractCarUtils.StopEngine(GetCommandBuffer(), car, removeDriverAfter: false);
        else
            GetCommandBuffer().SetEnabled<TrafficEnteredTriggerNodeTag>(car, true);
        // If the node has no place, IsInPlace hasn't stopped the car, so its velocities are
        // cleared here too.
        if (Entities.Has<VelocityComponent>(car))
            GetCommandBuffer().Set(car, new VelocityComponent());
        if (Entities.Has<PhysicsVelocity>(car))
            GetCommandBuffer().Set(car, new PhysicsVelocity());
    }
}
