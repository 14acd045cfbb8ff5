using Streethaul.Sim.Hybrid;

namespace Streethaul.Sim.Samples;

/// <summary>
/// Looks for each live bullet whether it has hit somebody. A hit spends the bullet and hurts its target early in the next frame.
/// </summary>
public abstract class BulletHitSystemBase : EntityDamageEventSystemBase, IChunkJob
{
    Query bulletQuery = null!;
    ParallelList<DamageHitData> writer = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        RunsOnlyWith(bulletQuery = Entities.Query().All<BulletComponent, BulletStatsComponent, LocalTransform>().Off<PooledEventTag>());
    }

    protected override void OnUpdate()
    {
        writer = EntityDamageEventConsumerSystem.CreateConsumerWriter();
        bulletQuery.RunParallel(this);
    }

    public void Execute(Chunk chunk)
    {
        // The matrix of a new bullet isn't made yet, and doesn't change between the fixed steps of a frame.
        var transforms = chunk.Read<LocalTransform>();
        var shooters = chunk.Read<BulletComponent>();
        var stats = chunk.Read<BulletStatsComponent>();
        var isSpent = chunk.Enabled<PooledEventTag>();
        foreach (int i in chunk)
        {
            var target = FindTarget(transforms[i], shooters[i].FactionType, stats[i].FlySpeed);
            if (target == Entity.Null)
                continue;
            isSpent[i] = true;
            writer.Add(new DamageHitData
            {
                DamagedEntity = target,
                Damage = stats[i].Damage,
                HitDirection = transforms[i].Forward,
                HitPosition = transforms[i].Position,
            });
        }
    }

    /// <summary>Null if the bullet hits nobody. Called from several threads.</summary>
    protected abstract Entity FindTarget(in LocalTransform bullet, FactionType shooter, float flySpeed);

    /// <summary>Nobody hurts his own side, but some fight everybody.</summary>
    protected static bool CanHit(FactionType shooter, FactionType target) => shooter != target || shooter == FactionType.All;
}
