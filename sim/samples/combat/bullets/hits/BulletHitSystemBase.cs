using Streethaul.Sim.Hybrid;

namespace Streethaul.Sim.Samples;

/// <summary>
/// Finds the person or car that each bullet has hit. The bullet is then removed, and its target is hurt early in the next frame.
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
        // A new bullet has no world matrix yet, and matrices don't change between the fixed steps of a frame. So the local transform is
        // read.
        var transforms = chunk.Read<LocalTransform>();
        var shooters = chunk.Read<BulletComponent>();
        var stats = chunk.Read<BulletStatsComponent>();
        var isPooled = chunk.Enabled<PooledEventTag>();
        foreach (var i in chunk)
        {
            var target = FindTarget(transforms[i], shooters[i].FactionType, stats[i].FlySpeed);
            if (target == Entity.Null)
                continue;
            isPooled[i] = true;
            writer.Add(new DamageHitData
            {
                DamagedEntity = target,
                Damage = stats[i].Damage,
                HitDirection = transforms[i].Forward,
                HitPosition = transforms[i].Position,
            });
        }
    }

    /// <summary>Returns Entity.Null if the bullet hits nothing. It is called from several threads.</summary>
    protected abstract Entity FindTarget(in LocalTransform bullet, FactionType shooter, float flySpeed);

    /// <summary>A shooter doesn't hurt his own side, except for the side <see cref="FactionType.All"/>, which fights everybody.</summary>
    protected static bool CanHit(FactionType shooter, FactionType target) => shooter != target || shooter == FactionType.All;
}
