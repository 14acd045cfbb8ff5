namespace Streethaul.Sim.Traffic;

/// <summary>Enabled while a body that has just been reactivated takes its first steps without gravity.</summary>
public struct PhysicsWarmupTag;

/// <summary>Turns the gravity of reactivated bodies on again, one frame after their start.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>(OrderFirst = true)]
public sealed class PhysicsWarmupCleanupSystem : EntitySystem
{
    Query bodies = null!;

    protected override void OnCreate()
    {
        bodies = Entities.Query().All<PhysicsGravityFactor, PhysicsWarmupTag>();
        RunsOnlyWith(bodies);
    }

    protected override void OnUpdate()
    {
        foreach (var chunk in bodies)
        {
            var gravity = chunk.Write<PhysicsGravityFactor>();
            var tags = chunk.Enabled<PhysicsWarmupTag>();
            foreach (var i in chunk)
            {
                gravity[i].Value = 1;
                tags[i] = false;
            }
        }
    }
}
