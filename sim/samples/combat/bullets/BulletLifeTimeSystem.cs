/*
 * Counts down each bullet's own LifeTime and marks the bullet as pooled once the time is used up;
 * the query leaves out bullets already marked.
 */
namespace Streethaul.Sim.Samples;

/// <summary>Removes bullets that have hit nothing during their lifetime.</summary>
[CreatedOnRequest]
[RunsIn<SimulationGroup>]
public sealed class BulletLifeTimeSystem : EntitySystem, IChunkJob
{
    Query updateGroup = null!;

    protected override void OnCreate() => RunsOnlyWith(updateGroup = Entities.Query().All<BulletStatsComponent>().Off<PooledEventTag>());

    protected override void OnUpdate() => updateGroup.RunParallel(this);

    public void Execute(Chunk chunk)
    {
        var stats = chunk.Write<BulletStatsComponent>();
        var isPooled = chunk.Enabled<PooledEventTag>();
        foreach (var i in chunk)
        {
            stats[i].LifeTime -= World.Time.DeltaTime;
            // With 0.01 s left, a frame of 0.02 s gives -0.01, so the test can't be for exactly
            // zero.
            if (stats[i].LifeTime <= 0)
                isPooled[i] = true;
        }
    }
}
