/*
 * Compares each entity's time stamp with the world's clock, chunk by chunk in parallel, and
 * records the expired ones for destruction in a command buffer.
 */
namespace Streethaul.Sim;

/// <summary>Destroys entities whose lifetime is over. They aren't returned to a pool.</summary>
[CreatedOnRequest]
[RunsIn<DestroyGroup>]
public sealed class LifeTimeEntitySystem : BeginInitSystemBase, IChunkJob
{
    Query temporaryEntities = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        temporaryEntities = Entities.Query().All<LifeTimeComponent>();
        RunsOnlyWith(temporaryEntities);
    }

    protected override void OnUpdate() => temporaryEntities.RunParallel(this);

    public void Execute(Chunk chunk)
    {
        var now = (float)World.Time.ElapsedTime;
        var times = chunk.Read<LifeTimeComponent>();
        // An entity stamped 12.5 goes in the first update at 12.5 seconds or later.
        foreach (var i in chunk)
            if (now >= times[i].DestroyTimeStamp)
                GetCommandBuffer().Destroy(chunk.Entities[i]);
    }
}
