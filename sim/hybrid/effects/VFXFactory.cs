namespace Streethaul.Sim.Hybrid;

public enum VFXType
{
    DefaultCarExplosion = 0,
    DefaultCarSmoke = 1,
    DefaultBulletSparks = 2,
    HydrantWater = 3,
}

public sealed class VfxTemplateDataDictionary : AbstractSerializableDictionary<VFXType, Template>;

/// <summary>Hands out effects from pools. Whoever takes one puts it in its place, and returns it when it is over.</summary>
public sealed class VFXFactory : SingletonSceneComponent<VFXFactory>
{
    readonly Dictionary<VFXType, ObjectPool> vfxPools = [];

    /// <summary>How many of each effect are made at first.</summary>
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
