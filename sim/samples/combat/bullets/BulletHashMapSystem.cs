/*
 * Gives other code a lookup of bullets by place, so that it needn't search all of them. Each
 * update refills the one map from the bullet query, with Execute adding an entry for each bullet
 * of a chunk. The entries are copies: a bullet that moves or changes afterwards keeps its old
 * entry until the next refill.
 */
namespace Streethaul.Sim.Samples;

/// <summary>Stores every bullet by the square of ground over which it flies, once a frame.</summary>
[CreatedOnRequest]
[RunsIn<HashMapGroup>]
public sealed class BulletHashMapSystem : SimpleSystemBase, IChunkJob
{
    public struct BulletEntityData
    {
        public Entity Entity;
        public Vector3 Position;
        public Vector3 Forward;
        public FactionType FactionType;
        public int Damage;
    }

    Query bullets = null!;

    /// <summary>The bullets by square. <see cref="HashMapHelper"/> calculates a square's key from a position.</summary>
    public MultiMap<int, BulletEntityData> BulletHashMap { get; } = new();

    protected override void OnCreate()
    {
        base.OnCreate();
        RunsOnlyWith(bullets = Entities.Query().All<LocalTransform, BulletComponent, BulletStatsComponent>());
    }

    protected override void OnUpdate()
    {
        BulletHashMap.Refill(bullets, this);
    }

    public void Execute(Chunk chunk)
    {
        var transforms = chunk.Read<LocalTransform>();
        var shooters = chunk.Read<BulletComponent>();
        var stats = chunk.Read<BulletStatsComponent>();
        // The key comes from the flattened position, so bullets 1 m and 5 m above the same point
        // share a square. Position keeps the height for closer tests.
        foreach (var i in chunk)
            BulletHashMap.Add(HashMapHelper.GetHashMapPosition(transforms[i].Position.Flat()), new BulletEntityData
            {
                Entity = chunk.Entities[i],
                Position = transforms[i].Position,
                Forward = transforms[i].Forward,
                FactionType = shooters[i].FactionType,
                Damage = stats[i].Damage,
            });
    }
}
