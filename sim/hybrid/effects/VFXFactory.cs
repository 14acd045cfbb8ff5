namespace Streethaul.Sim.Hybrid;

public enum VFXType
{
    DefaultCarExplosion = 0,
    DefaultCarSmoke = 1,
    DefaultBulletSparks = 2,
    HydrantWater = 3,
}

public sealed class VfxTemplateDataDictionary : AbstractSerializableDictionary<VFXType, Template>;

/// <summary>Takes effects from pools. The caller places the effect, and returns it to the pool when it is over.</summary>
public sealed class VFXFactory : SingletonSceneComponent<VFXFactory>
{
    readonly Dictionary<VFXType, ObjectPool> vfxPools = [];

    /// <summary>How many objects of each effect are created in advance.</summary>
    public int poolSize = 15;
    public VfxTemplateDataDictionary vfxTemplateData = [];

    protected override void Wake()
    {
        base.Wake();
        foreach (var (type, template) in vfxTemplateData)
        {
            var pool = PoolManager.Instance!.PoolForObject(template);
            pool.preInstantiateCount = poolSize;
            vfxPools.Add(type, pool);
        }
    }

    public SceneObject GetVFX(VFXType vfxType) => vfxPools.TryGetValue(vfxType, out var pool) && pool.Pop() is { } effect ? effect
        : throw new InvalidOperationException($"The effect factory has no {vfxType}.");
}
