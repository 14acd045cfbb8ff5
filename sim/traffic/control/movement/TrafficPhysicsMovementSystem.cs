/*
 * Hands the movement that TrafficProcessMovementDataSystem has calculated to the physics bodies of
 * driven cars. The system is its own job: OnUpdate passes it to the query, which calls Execute for
 * each chunk. Only velocity and rotation are written, never position, so the physics has to carry
 * the car along.
 */
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>Moves cars that have a physics body but no wheels along their lanes, so that other bodies can collide with them.</summary>
[CreatedOnRequest]
[RunsIn<TrafficFixedUpdateGroup>]
[RunsAfter<TrafficProcessMovementDataSystem>]
public sealed class TrafficPhysicsMovementSystem : EntitySystem, IChunkJob
{
    Query cars = null!;

    protected override void OnCreate()
    {
        // TrafficSimpleMovementSystem skips cars with this world index, so that none is moved
        // twice.
        cars = Entities.Query()
            .All<TrafficTag, HasDriverTag, AliveTag>()
            .All<PhysicsVelocity, LocalTransform, TrafficMovementComponent, TrafficSettingsComponent>()
            .None<TrafficCustomMovementTag>().Absent<TrafficCustomPhysicsTag>().Valued(PhysicsWorldIndex.Simulated);
        RunsOnlyWith(cars);
    }

    protected override void OnUpdate() => cars.RunParallel(this);

    public void Execute(Chunk chunk)
    {
        var bodies = chunk.Write<PhysicsVelocity>();
        var transforms = chunk.Write<LocalTransform>();
        var movements = chunk.Read<TrafficMovementComponent>();
        var settings = chunk.Read<TrafficSettingsComponent>();
        foreach (var i in chunk)
        {
            // Without HasRotationLerp, the rotation is set at once. With it, the inverse rotation
            // turns the angular velocity into the car's own axes.
            bodies[i].Linear = movements[i].LinearVelocity;
            if ((settings[i].AdditionalSettings & TrafficAdditionalSettings.HasRotationLerp) == 0)
                transforms[i].Rotation = movements[i].CurrentCalculatedRotation;
            else
                bodies[i].Angular = Vector3.Transform(movements[i].AngularVelocity, Quaternion.Inverse(transforms[i].Rotation));
        }
    }
}
