using Streethaul.Sim.Culling;
using Streethaul.Sim.Vehicles;
using Streethaul.Sim.Vehicles.Wheels;
using WheelContact = Streethaul.Sim.Vehicles.Wheels.WheelContact;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// Reactivates the physics of cars that come into view, at the height of their lane and at their
/// speed, and resets the state of their wheels.
/// </summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
public sealed class RevertTrafficCulledPhysicsSystem : EntitySystem
{
    /// <summary>Metres below its lane from which a car doesn't count as being on it.</summary>
    const float MaxSunk = 1;

    /// <summary>Largest slope, in degrees, to which a car is tilted.</summary>
    const float MaxPitch = 40;

    Query cars = null!;

    protected override void OnCreate()
    {
        cars = Entities.Query()
            .All<TrafficTag, CullPhysicsTag, CustomCullPhysicsTag>()
            .All<TrafficPathComponent, InViewOfCameraTag, LocalTransform, PhysicsVelocity>()
            .None<InPermittedRangeTag, CulledEventTag>()
            .Valued(PhysicsWorldIndex.Parked);
        RunsOnlyWith(cars);
    }

    protected override void OnUpdate()
    {
        foreach (var chunk in cars)
        {
            var worlds = chunk.Write<PhysicsWorldIndex>();
            var bodies = chunk.Write<PhysicsVelocity>();
            var transforms = chunk.Write<LocalTransform>();
            var drawnBefore = chunk.Write<PoseBefore>();
            var velocities = chunk.Read<VelocityComponent>();
            var paths = chunk.Read<TrafficPathComponent>();
            var wheels = chunk.Read<DynamicBuffer<VehicleWheel>>();
            foreach (var i in chunk)
            {
                worlds[i] = PhysicsWorldIndex.Simulated;
                if (!velocities.IsEmpty)
                    bodies[i] = new PhysicsVelocity { Linear = velocities[i].Value };
                PutOnLane(ref transforms[i], paths[i]);
                if (!drawnBefore.IsEmpty)
                    drawnBefore[i] = new PoseBefore { Position = transforms[i].Position, Rotation = transforms[i].Rotation };
                if (!wheels.IsEmpty)
                    ResetWheels(wheels[i]);
            }
            WarmUp(chunk);
        }
    }

    static void WarmUp(Chunk chunk)
    {
        if (!chunk.Has<PhysicsWarmupTag>())
            return;
        var gravity = chunk.Write<PhysicsGravityFactor>();
        var tags = chunk.Enabled<PhysicsWarmupTag>();
        foreach (var i in chunk)
        {
            gravity[i].Value = 0;
            tags[i] = true;
        }
    }

    /// <summary>Lifts a car that is a little below its lane, and tilts it along the slope.</summary>
    static void PutOnLane(ref LocalTransform car, in TrafficPathComponent path)
    {
        var lane = (path.DestinationWayPoint - path.PreviousDestination).Normalized();
        var depth = Depth(car, path);
        if (depth <= 0)
            return;
        car.Position.Y += depth;
        var pitch = AngleAbout(car.Right, car.Forward, lane);
        if (Math.Abs(Rotations.Degrees(pitch)) < MaxPitch)
            car.Rotation *= Quaternion.CreateFromAxisAngle(Vector3.UnitX, pitch);
    }

    /// <summary>Metres by which the car is below its lane; 0 if it isn't, or if it isn't on that lane.</summary>
    internal static float Depth(in LocalTransform car, in TrafficPathComponent path)
    {
        var lane = (path.DestinationWayPoint - path.PreviousDestination).Normalized();
        if (lane == Vector3.Zero)
            return 0;
        var depth = path.PreviousDestination.Y + lane.Y * Vector3.Dot(lane, car.Position - path.PreviousDestination) - car.Position.Y;
        return depth is > 0 and < MaxSunk ? depth : 0;
    }

    static float AngleAbout(Vector3 axis, Vector3 from, Vector3 to) =>
        MathF.Atan2(Vector3.Dot(axis, Vector3.Cross(from, to)), Vector3.Dot(from, to - axis * Vector3.Dot(axis, to)));

    /// <summary>Resets the state of simulated wheels.</summary>
    void ResetWheels(DynamicBuffer<VehicleWheel> wheels)
    {
        foreach (var wheel in wheels)
        {
            if (!Entities.Has<WheelContact>(wheel.WheelEntity))
                continue;
            Entities.Write<WheelContact>(wheel.WheelEntity) = default;
            Entities.Write<WheelOutput>(wheel.WheelEntity) = default;
        }
    }
}
