/*
 * Advances each bullet along its own forward axis by speed times step: 50 m/s in a step of 0.02 s
 * makes 1 m. BulletRaycastSystem casts a ray of this same length, so both formulas must agree.
 */
namespace Streethaul.Sim.Samples;

/// <summary>Moves bullets straight on.</summary>
[CreatedOnRequest]
[RunsIn<FixedStepGroup>]
public sealed class BulletMovementSystem : EntitySystem, IChunkJob
{
    Query bullets = null!;

    protected override void OnCreate() =>
        RunsOnlyWith(bullets = Entities.Query().All<LocalTransform, BulletComponent, BulletStatsComponent>());

    protected override void OnUpdate() => bullets.RunParallel(this);

    public void Execute(Chunk chunk)
    {
        var transforms = chunk.Write<LocalTransform>();
        var stats = chunk.Read<BulletStatsComponent>();
        foreach (var i in chunk)
            transforms[i].Position += transforms[i].Forward * (stats[i].FlySpeed * World.Time.DeltaTime);
    }
}
