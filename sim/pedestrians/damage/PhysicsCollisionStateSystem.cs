namespace Streethaul.Sim.Pedestrians;

/// <summary>
/// Ends the contacts of pedestrians with a physics body. The physics reports who touches whom, but not when a contact ends.
/// </summary>
[CreatedOnRequest]
[RunsIn<SimulationGroup>]
public sealed class PhysicsCollisionStateSystem : EntitySystem
{
    const float MinCollisionTime = 0.3f; // seconds

    Query touched = null!;

    protected override void OnCreate()
    {
        touched = Entities.Query().All<HasCollisionTag>().Present<CollisionComponent>();
        RunsOnlyWith(touched);
    }

    protected override void OnUpdate()
    {
        var now = (float)World.Time.ElapsedTime;
        foreach (var chunk in touched)
        {
            var collisions = chunk.Write<CollisionComponent>();
            var hasCollision = chunk.Enabled<HasCollisionTag>();
            foreach (var i in chunk)
            {
                if (collisions[i].LastCollisionTimestamp == 0 || now - collisions[i].LastCollisionTimestamp < MinCollisionTime)
                    continue;
                collisions[i].LastCollisionTimestamp = 0;
                collisions[i].FirstCollisionTime = 0;
                hasCollision[i] = false;
            }
        }
    }
}
