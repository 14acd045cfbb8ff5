using Streethaul.Sim.Vehicles;
using WheelContact = Streethaul.Sim.Vehicles.Wheels.WheelContact;

namespace Streethaul.Sim.Traffic;

/// <summary>Moves the physics bodies of rail vehicles along their rails.</summary>
[CreatedOnRequest]
[RunsIn<TrafficFixedUpdateGroup>]
[RunsAfter<TrafficProcessMovementDataSystem>]
public sealed class RailSimplePhysicsMovementSystem : EntitySystem
{
    Query vehicles = null!;

    protected override void OnCreate()
    {
        vehicles = RailMovement.Vehicles(Entities).All<PhysicsVelocity>().Valued(PhysicsWorldIndex.Simulated);
        RunsOnlyWith(vehicles);
        RunsOnlyWith<TrafficRailConfigReference>();
    }

    protected override void OnUpdate()
    {
        var config = Entities.Singleton<TrafficRailConfigReference>().Config;
        var freeStep = new CollisionFreeStep(Entities, World.Time.DeltaTime);
        foreach (var chunk in vehicles)
        {
            var transforms = chunk.Write<LocalTransform>();
            var bodies = chunk.Write<PhysicsVelocity>();
            foreach (var i in chunk)
            {
                var (velocity, rotation) = RailMovement.Step(chunk, i, config, freeStep, World.Time.DeltaTime);
                // The height of a vehicle on wheels follows from its suspension.
                if (StandsOnWheels(chunk, i))
                    velocity.Y += bodies[i].Linear.Y;
                bodies[i].Linear = velocity;
                transforms[i].Rotation = rotation;
            }
        }
    }

    bool StandsOnWheels(Chunk chunk, int i)
    {
        if (!chunk.Has<DynamicBuffer<VehicleWheel>>())
            return false;
        foreach (var wheel in chunk.Read<DynamicBuffer<VehicleWheel>>()[i])
            if (Entities.TryRead(wheel.WheelEntity, out WheelContact contact) && contact.IsInContact)
                return true;
        return false;
    }
}
