using Streethaul.Sim.Culling;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// Keeps vehicles whose physics is always on, such as cars with trailers, out of the cars around them that have none out of view. In the
/// physics, nothing is there that would stop a vehicle after an accident. So it stops here as if it had hit a heavy body.
/// </summary>
[CreatedOnRequest]
[RunsIn<PhysicsSimGroup>(OrderLast = true)]
public sealed class TrafficTrailerCollisionSystem : EntitySystem
{
    /// <summary>Metres per second below which a vehicle rests. At any higher speed, it would creep into the other one.</summary>
    const float Standing = 0.01f;

    Query vehicles = null!;

    protected override void OnCreate()
    {
        vehicles = Entities.Query()
            .All<TrafficTag, IgnoreCullPhysicsTag, LocalTransform, BoundsComponent>()
            .None<InViewOfCameraTag>()
            .Absent<TrainTag>();
        RunsOnlyWith(vehicles);
        RunsOnlyWith<CarHashMapSystem.Singleton>();
    }

    protected override void OnUpdate()
    {
        var step = new CollisionFreeStep(Entities, World.Time.DeltaTime);
        foreach (var chunk in vehicles)
        {
            var poses = chunk.Read<LocalTransform>();
            var bounds = chunk.Read<BoundsComponent>();
            var bodies = chunk.Write<PhysicsVelocity>();
            var hulls = chunk.Read<CarEntityAdapterRef>();
            foreach (var i in chunk)
            {
                var vehicle = chunk.Entities[i];
                if (!bodies.IsEmpty)
                    bodies[i].Linear -= IntoAnother(step, vehicle, poses[i], bounds[i], bodies[i].Linear);
                if (hulls.IsEmpty || hulls[i].GetValue()?.rb is not { } hull)
                    continue;
                var into = IntoAnother(step, vehicle, LocalTransform.At(hull.Position, hull.Rotation), bounds[i], hull.Velocity);
                if (into != Vector3.Zero) // Setting the velocity of a body that rests would wake it.
                    hull.Velocity -= into;
            }
        }
    }

    /// <summary>Returns the part of the velocity that leads into another vehicle.</summary>
    static Vector3 IntoAnother(
        in CollisionFreeStep step,
        Entity vehicle,
        in LocalTransform pose,
        in BoundsComponent bounds,
        Vector3 velocity) =>
        velocity.Flat().LengthSquared() > Standing * Standing
        && step.FindTouched(vehicle, pose, bounds, velocity, out var side) != Entity.Null
            ? side * MathF.Max(Vector3.Dot(velocity, side), 0)
            : Vector3.Zero;
}
