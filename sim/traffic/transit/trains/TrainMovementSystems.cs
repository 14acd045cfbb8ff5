/*
 * Applies the step computed by CarriageMovementSystem in two ways, both after TrainSpeedSystem has
 * run. TrainMovementSystem writes the new position and rotation straight into the transform, while
 * TrainPhysicsMovementSystem sets a velocity that leads the body there. With physics in use,
 * PhysicsWorldIndex decides between them: Parked for the first, Simulated for the second.
 */
namespace Streethaul.Sim.Traffic;

/// <summary>Moves the carriages that have no active physics body.</summary>
[CreatedOnRequest]
[RunsIn<TrafficFixedUpdateGroup>]
[RunsAfter<TrainSpeedSystem>]
public sealed class TrainMovementSystem : CarriageMovementSystem
{
    protected override void OnCreate()
    {
        base.OnCreate();
        RunsOnlyWith<TrafficRuntimeConfig>();
    }

    /// <summary>
    /// The query depends on the configured entity type, so it is built only once the singleton
    /// required in OnCreate exists.
    /// </summary>
    protected override void OnStartRunning()
    {
        Carriages = AllCarriages();
        var type = Entities.Singleton<TrafficRuntimeConfig>().EntityType;
        if (type.IsScene())
            Carriages.All<TrafficSceneMovementDisabled>();
        else if (!type.IsNoPhysics())
            Carriages.Valued(PhysicsWorldIndex.Parked);
    }

    protected override void Move(Chunk chunk)
    {
        var transforms = chunk.Write<LocalTransform>();
        foreach (var i in chunk)
            (transforms[i].Position, transforms[i].Rotation) = Step(chunk, i, transforms[i]);
    }
}

/// <summary>Moves the physics bodies of carriages along the rails.</summary>
[CreatedOnRequest]
[RunsIn<TrafficFixedUpdateGroup>]
[RunsAfter<TrainSpeedSystem>]
public sealed class TrainPhysicsMovementSystem : CarriageMovementSystem
{
    protected override void OnCreate()
    {
        base.OnCreate();
        RunsOnlyWith(Carriages = AllCarriages().All<PhysicsVelocity>().Valued(PhysicsWorldIndex.Simulated));
    }

    protected override void Move(Chunk chunk)
    {
        var transforms = chunk.Write<LocalTransform>();
        var velocities = chunk.Write<PhysicsVelocity>();
        foreach (var i in chunk)
        {
            var (position, rotation) = Step(chunk, i, transforms[i]);
            // The position itself isn't written: a step of 0.2 m in 0.02 s becomes 10 m/s. The
            // rotation is set directly.
            velocities[i].Linear = (position - transforms[i].Position) / World.Time.DeltaTime;
            transforms[i].Rotation = rotation;
        }
    }
}
