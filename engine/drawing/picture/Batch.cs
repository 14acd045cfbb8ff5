namespace Streethaul.Engine;

/// <summary>All objects that show one mesh with one material: one draw call, or a part of one.</summary>
public sealed class Batch
{
    public required Mesh Mesh { get; init; }
    public required Material Material { get; init; }
    public int SortingOrder { get; init; }

    /// <summary>Objects that use it, seen or not. Meshes with a single user are drawn many at a time.</summary>
    public int Users { get; internal set; }

    internal int Number;
    internal int MeshVersion;

    /// <summary>
    /// Solid things first, so that they hide the ground before it is shaded; flat layers from the highest down for the
    /// same reason; transparent things last, lowest layer first.
    /// </summary>
    internal (bool, int, int, int) DrawingOrder(int materialNumber) =>
        (Material.IsTransparent, SortingOrder, Material.IsTransparent ? Material.DepthBias : FlatRank, materialNumber);

    int FlatRank => Material.DepthBias == 0 ? 0 : 1000 - Material.DepthBias;
}

readonly record struct BatchKey(Mesh Mesh, Material Material, int SortingOrder);

/// <summary>The batches in use, by number and in the order of drawing.</summary>
sealed class BatchTable
{
    readonly Dictionary<BatchKey, Batch> byKey = [];
    readonly Dictionary<Material, int> materialNumbers = [];
    readonly Stack<int> freeNumbers = [];
    bool isOrdered;

    public readonly List<Batch?> ByNumber = [];
    public readonly List<Batch> InOrder = [];

    public Batch Join(Mesh mesh, Material material, int sortingOrder)
    {
        var key = new BatchKey(mesh, material, sortingOrder);
        if (!byKey.TryGetValue(key, out var batch))
        {
            batch = new Batch { Mesh = mesh, Material = material, SortingOrder = sortingOrder, MeshVersion = mesh.Version };
            byKey[key] = batch;
            Number(batch);
            InOrder.Add(batch);
            isOrdered = false;
            materialNumbers.TryAdd(material, materialNumbers.Count);
        }
        batch.Users++;
        return batch;
    }

    void Number(Batch batch)
    {
        if (freeNumbers.TryPop(out var number)) ByNumber[number] = batch;
        else
        {
            number = ByNumber.Count;
            ByNumber.Add(batch);
        }
        batch.Number = number;
    }

    public void Leave(Batch batch)
    {
        if (--batch.Users > 0) return;
        byKey.Remove(new BatchKey(batch.Mesh, batch.Material, batch.SortingOrder));
        ByNumber[batch.Number] = null;
        freeNumbers.Push(batch.Number);
        isOrdered = false;
    }

    /// <summary>Call before reading <see cref="InOrder"/>.</summary>
    public void Order()
    {
        if (isOrdered) return;
        InOrder.RemoveAll(static b => b.Users == 0);
        InOrder.Sort((a, b) => a.DrawingOrder(materialNumbers[a.Material]).CompareTo(b.DrawingOrder(materialNumbers[b.Material])));
        isOrdered = true;
        if (InOrder.Count == 0) materialNumbers.Clear();
    }
}
