namespace Streethaul.Sim.Culling;

/// <summary>Switches the physics of culled bodies on again when their entities come into view.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
public sealed class RevertCulledPhysicsSystem : EntitySystem
{
    Query seen = null!;

    protected override void OnCreate()
    {
        seen = Entities.Query().All<CullPhysicsTag>().Absent<CustomCullPhysicsTag>()
            .Any<InViewOfCameraTag, PreInitInCameraTag>().None<InPermittedRangeTag, CulledEventTag>()
            .Valued(PhysicsWorldIndex.Parked);
        RunsOnlyWith(seen);
    }

    protected override void OnUpdate() => RevertPhysicsJob.Run(seen);
}

/// <summary>Switches the physics of bodies on again, with the velocities of their entities.</summary>
public static class RevertPhysicsJob
{
    public static void Run(Query parked)
    {
        foreach (var chunk in parked)
        {
            var worlds = chunk.Write<PhysicsWorldIndex>();
            var bodies = chunk.Has<Static>() ? default : chunk.Write<PhysicsVelocity>();
            var velocities = chunk.Read<VelocityComponent>();
            foreach (var i in chunk)
            {
                worlds[i] = PhysicsWorldIndex.Simulated;
                if (!bodies.IsEmpty)
                    bodies[i] = new PhysicsVelocity { Linear = velocities.IsEmpty ? Vector3.Zero : velocities[i].Value };
            }
        }
    }
}
