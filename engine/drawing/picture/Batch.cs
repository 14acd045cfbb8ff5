using System.Runtime.CompilerServices;

namespace Streethaul.Engine;

/// <summary>All objects with the same mesh and material. They are drawn with one call, or together with other batches.</summary>
public sealed class Batch
{
    public required Mesh Mesh { get; init; }
    public required Material Material { get; init; }
    public int SortingOrder { get; init; }
    public bool HasTwoSidedShadow { get; init; }

    /// <summary>The number of objects, visible or not. Batches with a single object are joined into larger draw calls.</summary>
    public int Users { get; internal set; }

    internal int Number;
    internal bool WasUnused;
    internal int MeshVersion, Triangles;

    /// <summary>
    /// Draws solid objects first, so that the ground behind them needn't be shaded, and flat layers from the highest down for the same
    /// reason. Transparent objects are drawn last, the lowest layer first.
    /// </summary>
    internal static readonly Comparer<Batch> DrawingOrder = Comparer<Batch>.Create(static (a, b) => a.Rank.CompareTo(b.Rank));

    (bool, int, int, int) Rank =>
        (
            Material.IsTransparent,
            SortingOrder,
            Material.IsTransparent ? Material.DepthBias : FlatRank,
            RuntimeHelpers.GetHashCode(Material));

    int FlatRank => Material.DepthBias == 0 ? 0 : 1000 - Material.DepthBias;
}

readonly record struct BatchKey(Mesh Mesh, Material Material, int SortingOrder, bool HasTwoSidedShadow);

/// <summary>All batches, by number and in the order of drawing.</summary>
sealed class BatchTable
{
    const int FramesKept = 300;

    readonly Dictionary<BatchKey, Batch> byKey = [];
    readonly Stack<int> freeNumbers = [];
    int frame;

    public readonly List<Batch?> ByNumber = [];
    public readonly List<Batch> InOrder = [];

    /// <summary>
    /// The numbers of the batches in <see cref="InOrder"/>. PERF: a view shows only few of the thousands of batches. With this list, the
    /// others needn't be read.
    /// </summary>
    public readonly List<int> NumbersInOrder = [];

    int meshChanges;

    public Batch AddObject(Mesh mesh, Material material, int sortingOrder, bool hasTwoSidedShadow)
    {
        var key = new BatchKey(mesh, material, sortingOrder, hasTwoSidedShadow);
        if (!byKey.TryGetValue(key, out var batch))
        {
            batch = new Batch
            {
                Mesh = mesh,
                Material = material,
                SortingOrder = sortingOrder,
                HasTwoSidedShadow = hasTwoSidedShadow
            };
            // IsShown is set before the version is read, since another thread may change the mesh meanwhile.
            mesh.IsShown = true;
            UpdateFromMesh(batch);
            byKey[key] = batch;
            Number(batch);
            // PERF: a new house appears in nearly every frame. Sorting all batches each time took a sixth of a frame.
            var index = InOrder.BinarySearch(batch, Batch.DrawingOrder);
            index = index < 0 ? ~index : index;
            InOrder.Insert(index, batch);
            NumbersInOrder.Insert(index, batch.Number);
        }
        batch.Users++;
        return batch;
    }

    static void UpdateFromMesh(Batch batch)
    {
        batch.MeshVersion = batch.Mesh.Version;
        batch.Triangles = batch.Mesh.Triangles.Length / 3;
    }

    /// <summary>Calls back for each batch whose mesh has changed since the last call.</summary>
    public void UpdateChangedMeshes(Action<Batch> changed)
    {
        var changes = Mesh.ChangesOfShown;
        if (changes == meshChanges)
            return;
        meshChanges = changes;
        foreach (var batch in InOrder)
        {
            if (batch.MeshVersion == batch.Mesh.Version)
                continue;
            UpdateFromMesh(batch);
            changed(batch);
        }
    }

    void Number(Batch batch)
    {
        if (freeNumbers.TryPop(out var number))
            ByNumber[number] = batch;
        else
        {
            number = ByNumber.Count;
            ByNumber.Add(batch);
        }
        batch.Number = number;
    }

    /// <summary>
    /// Takes one object out of a batch. Empty batches are kept for a while, since objects that change their mesh often return to them.
    /// </summary>
    public static void RemoveObject(Batch batch) => batch.Users--;

    public void EndFrame()
    {
        if (++frame % FramesKept == 0)
            DropUnused();
    }

    /// <summary>
    /// Removes all empty batches at once. After a scene is unloaded, their meshes aren't needed any more, and may be a whole city.
    /// </summary>
    public void DropAllUnused()
    {
        foreach (var batch in InOrder)
            batch.WasUnused = true;
        DropUnused();
    }

    void DropUnused()
    {
        foreach (var batch in InOrder)
        {
            if (batch is { Users: 0, WasUnused: true })
                Drop(batch);
            batch.WasUnused = batch.Users == 0;
        }
        InOrder.RemoveAll(static b => b.Number < 0);
        NumbersInOrder.Clear();
        foreach (var batch in InOrder)
            NumbersInOrder.Add(batch.Number);
    }

    void Drop(Batch batch)
    {
        byKey.Remove(new BatchKey(batch.Mesh, batch.Material, batch.SortingOrder, batch.HasTwoSidedShadow));
        ByNumber[batch.Number] = null;
        freeNumbers.Push(batch.Number);
        batch.Number = -1;
    }
}
