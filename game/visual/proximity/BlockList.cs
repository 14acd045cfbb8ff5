namespace Streethaul.Visual;

/// <summary>
/// PERF: a list that grows in blocks and never copies its items. Doubling an ordinary list of a megabyte took a sixth of a frame.
/// </summary>
sealed class BlockList<T> where T : struct
{
    const int Shift = 10, BlockSize = 1 << Shift;

    readonly List<T[]> blocks = [];

    public int Count { get; private set; }

    public ref T this[int index] => ref blocks[index >> Shift][index & (BlockSize - 1)];

    public void Add(in T item)
    {
        if (Count == blocks.Count * BlockSize)
            blocks.Add(new T[BlockSize]);
        this[Count++] = item;
    }

    /// <summary>Keeps only this many items. The memory of the others is kept for new ones.</summary>
    public void RemoveAfter(int count)
    {
        while (Count > count)
            this[--Count] = default;
    }
}
