namespace Streethaul.Sim.Pedestrians;

/// <summary>Ends contacts of people who have bodies. These are only told of when they happen.</summary>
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
        float now = (float)World.Time.ElapsedTime;
        foreach (var chunk in touched)
        {
            var collisions = chunk.Write<CollisionComponent>();
            var hasCollision = chunk.Enabled<HasCollisionTag>();
            foreach (int i in chunk)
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
