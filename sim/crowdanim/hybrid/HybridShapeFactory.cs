namespace Streethaul.Sim.CrowdAnim;

/// <summary>A template used for a single skin.</summary>
public sealed record CustomShapeData(int SkinIndex, Template Template);

/// <summary>Provides plain scene objects that accompany pedestrians, for collisions.</summary>
public sealed class HybridShapeFactory : SceneComponent, IHybridSkinFactory
{
    const int Others = -1;

    readonly Dictionary<int, ObjectPool> pools = [];

    /// <summary>Parent of the objects; null for this factory.</summary>
    public Transform? parent;
    public Template template = null!;

    /// <summary>Number of objects that each pool creates in advance.</summary>
    public int poolSize;
    public bool autoPopulate = true;
    public List<CustomShapeData> overridenShapes = [];

    protected override void Wake()
    {
        if (autoPopulate)
            Populate();
    }

    /// <summary>Creates the pools. Further calls do nothing.</summary>
    public void Populate()
    {
        if (pools.Count > 0)
            return;
        pools[Others] = CreatePool(template);
        foreach (var shape in overridenShapes)
            if (!pools.TryAdd(shape.SkinIndex, CreatePool(shape.Template)))
                Log.Error($"HybridShapeFactory. {shape.SkinIndex} skin index duplicated");
    }

    public ObjectPool CreatePool(Template shape)
    {
        var pool = PoolManager.Instance!.PoolForObject(shape);
        pool.preInstantiateCount = poolSize;
        pool.Parent = parent ?? Transform;
        return pool;
    }

    public SceneObject? Get(int skinIndex) => (pools.GetValueOrDefault(skinIndex) ?? pools[Others]).Pop();
}
