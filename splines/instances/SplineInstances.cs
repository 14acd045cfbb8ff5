namespace Streethaul.Splines;

/// <summary>
/// The instances on one spline, in batches with the same mesh and materials. Changed instances are placed at the end of a frame.
/// </summary>
sealed class SplineInstances(Spline spline)
{
    const ulong Hidden = 0;

    readonly InstanceJob job = new(spline);
    readonly Dictionary<Look, ulong> keys = [];
    (int Rebuilds, ShadowCastingMode Shadows, bool ReceivesShadows) seen;

    public readonly Dictionary<ulong, InstanceBatch> Batches = [];

    /// <summary>
    /// Instances whose mesh, materials or visibility have changed. They are moved to another batch at the end of the frame, when no job
    /// uses the batches.
    /// </summary>
    public readonly HashSet<SplineInstance> SwitchBatch = [];

    public int Count => Batches.Values.Sum(static batch => batch.Count);
    public int HiddenCount => Batches.GetValueOrDefault(Hidden)?.Count ?? 0;

    /// <summary>Equal if the mesh and the materials are the same, with the materials in the same order.</summary>
    readonly struct Look(Mesh mesh, IReadOnlyList<Material> materials) : IEquatable<Look>
    {
        readonly Mesh mesh = mesh;
        readonly IReadOnlyList<Material> materials = materials;

        public bool Equals(Look other) => mesh == other.mesh && materials.SequenceEqual(other.materials);
        public override bool Equals(object? other) => other is Look look && Equals(look);
        public override int GetHashCode() => HashCode.Combine(mesh, materials.Count);
    }

    ulong GetKey(SplineInstance instance)
    {
        if (!instance.IsMeshRendered)
            return Hidden;
        var look = new Look(instance.Mesh, instance.Materials);
        keys.TryAdd(look, (ulong)keys.Count + 1);
        return keys[look];
    }

    public void Add(SplineInstance instance)
    {
        var key = GetKey(instance);
        if (!Batches.TryGetValue(key, out var batch))
            Batches[key] = batch = key == Hidden ? new(null, []) : new(instance.Mesh, instance.Materials);
        batch.Add(instance, key);
        instance.Record.version++;
    }

    public void Remove(SplineInstance instance)
    {
        SwitchBatch.Remove(instance);
        instance.batch!.Remove(instance);
    }

    public void Process(int slice)
    {
        if (Batches.Count == 0)
            return;
        SwitchBatches();
        if (spline.cache.Segments.Length < 2)
            return;
        var now = (spline.RebuildCount, spline.InstancingCastShadows, spline.InstancingReceiveShadows);
        foreach (var batch in Batches.Values)
        {
            if (now != seen)
                foreach (ref var record in batch.NativeSplineInstances)
                    record.version++;
            Place(batch, slice);
        }
        seen = now;
    }

    void SwitchBatches()
    {
        foreach (var instance in SwitchBatch)
        {
            if (instance.Record.instanceBatcheKey == GetKey(instance))
                continue;
            instance.batch!.Remove(instance);
            Add(instance);
        }
        SwitchBatch.Clear();
    }

    void Place(InstanceBatch batch, int slice)
    {
        var records = batch.NativeSplineInstances;
        job.Changed.Clear();
        for (var i = slice; i < records.Length; i += spline.FrameSpreading)
            if (records[i].version != records[i].processedVersion)
                job.Changed.Add(i);
        if (job.Changed.Count == 0)
            return;
        job.Run(batch);
        for (var i = 0; i < job.Changed.Count; i++)
            batch.Find(records[job.Changed[i]].splineInstanceKey)!.Show(job.Places[i].Position, job.Places[i].Rotation);
    }
}
