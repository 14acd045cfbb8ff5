using System.Runtime.InteropServices;

namespace Streethaul.Sim.Roads;

/// <summary>A list for each path that has one. Lists of removed paths are filled again, so streets that come and go leave no garbage.</summary>
public sealed class PathLists<T>
{
    readonly Stack<List<T>> unused = new();
    List<T>?[] lists = new List<T>?[PathGraphSystem.HashMapCapacity];

    /// <summary>The path's entries; none if it has no list. Valid until that list is edited.</summary>
    public Span<T> this[int path] => CollectionsMarshal.AsSpan(Find(path));

    public bool Has(int path) => Find(path) is not null;

    public List<T>? Find(int path) => (uint)path < (uint)lists.Length ? lists[path] : null;

    public List<T> GetOrCreate(int path, int capacity = 4)
    {
        if (path >= lists.Length)
            Array.Resize(ref lists, Math.Max(path + 1, lists.Length * 2));
        return lists[path] ??= unused.TryPop(out var list) ? list : new List<T>(capacity);
    }

    public void Remove(int path)
    {
        if (Find(path) is not { } list)
            return;
        list.Clear();
        unused.Push(list);
        lists[path] = null;
    }
}
