using System.Numerics;
using System.Runtime.InteropServices;

namespace Streethaul.Splines;

/// <summary>
/// The instances on one spline that have the same mesh and materials. Their data is stored in one array, so that a job can move all of
/// them.
/// </summary>
public sealed class InstanceBatch(Mesh? mesh, IReadOnlyList<Material> materials)
{
    /// <summary>A box up to this size in metres counts as empty.</summary>
    const float Nothing = 0.001f;

    readonly List<NativeSplineInstance> records = [];
    readonly Dictionary<int, SplineInstance> splineInstances = [];
    int nextHandlerKey;
    Bounds bounds;

    /// <summary>Null for the batch of hidden instances.</summary>
    public Mesh? Mesh => mesh;
    public IReadOnlyList<Material> Materials => materials;
    public int Count => records.Count;

    /// <summary>The data of the instances itself, not a copy. It is valid until an instance is added or removed.</summary>
    public Span<NativeSplineInstance> NativeSplineInstances => CollectionsMarshal.AsSpan(records);

    /// <summary>
    /// A box in the world: all instances are drawn while it is in view, and none otherwise. While its size is 0, each instance is culled
    /// by itself.
    /// </summary>
    public Bounds Bounds
    {
        get => bounds;
        set
        {
            if (bounds == value)
                return;
            bounds = value;
            foreach (ref var record in NativeSplineInstances)
                record.version++;
        }
    }

    internal Bounds? CullingBounds => Vector3.Abs(bounds.Size) is { X: <= Nothing, Y: <= Nothing, Z: <= Nothing } ? null : bounds;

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

    /// <summary>The instance keeps a copy of its data, and the last entry of the array is moved into the gap.</summary>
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
