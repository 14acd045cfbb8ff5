using System.Runtime.InteropServices;

namespace Streethaul.Splines;

/// <summary>The copies on one spline that look alike. Their records lie side by side, so that a job can move them all.</summary>
public sealed class InstanceBatch(Mesh? mesh, IReadOnlyList<Material> materials)
{
    readonly List<NativeSplineInstance> records = [];
    readonly Dictionary<int, SplineInstance> splineInstances = [];
    int nextHandlerKey;

    /// <summary>None for the batch of the hidden copies.</summary>
    public Mesh? Mesh => mesh;
    public IReadOnlyList<Material> Materials => materials;
    public int Count => records.Count;

    /// <summary>The live records, good until a copy joins or leaves.</summary>
    public Span<NativeSplineInstance> NativeSplineInstances => CollectionsMarshal.AsSpan(records);

    internal SplineInstance? Find(int handlerKey) => splineInstances.GetValueOrDefault(handlerKey);

    internal void Add(SplineInstance copy, ulong key)
    {
        var record = copy.NativeSplineInstance;
        record.splineInstanceKey = nextHandlerKey;
        record.instanceBatcheKey = key;
        splineInstances[nextHandlerKey++] = copy;
        copy.batch = this;
        copy.batchIndex = records.Count;
        records.Add(record);
    }

    /// <summary>The copy takes its record along, and the last one moves into the gap.</summary>
    internal void Remove(SplineInstance copy)
    {
        var index = copy.batchIndex;
        copy.cachedNsi = records[index];
        records[index] = records[^1];
        splineInstances[records[index].splineInstanceKey].batchIndex = index;
        records.RemoveAt(records.Count - 1);
        splineInstances.Remove(copy.cachedNsi.splineInstanceKey);
        copy.batch = null;
        copy.batchIndex = -1;
    }
}
