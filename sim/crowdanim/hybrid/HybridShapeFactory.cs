namespace Streethaul.Sim.CrowdAnim;

/// <summary>A shape for one skin only.</summary>
public sealed record CustomShapeData(int SkinIndex, Template Template);

/// <summary>Hands out plain scene objects that stand in for people near the camera, so that things can touch them.</summary>
public sealed class HybridShapeFactory : SceneComponent, IHybridSkinFactory
{
    const int Others = -1;

    readonly Dictionary<int, ObjectPool> pools = [];

    /// <summary>Of the objects; null for this one.</summary>
    public Transform? parent;
    public Template template = null!;

    /// <summary>How many objects each pool makes in advance.</summary>
    public int poolSize;
    public bool autoPopulate = true;
    public List<CustomShapeData> overridenShapes = [];

    protected override void Wake()
    {
        if (autoPopulate)
            Populate();
    }

    /// <summary>Once, whoever asks.</summary>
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
