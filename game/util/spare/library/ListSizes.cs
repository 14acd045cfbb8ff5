using System.Diagnostics.CodeAnalysis;

namespace Streethaul.Util;

// Bringing lists and arrays to a given length, and creating what is missing.
public static partial class ZVUtils
{
    /// <summary>Brings the list to the new size. Items that still fit are kept.</summary>
    public static void UpdateList<T>([NotNull] ref List<T>? it, int newSize, Func<T> newInstance)
    {
        it ??= [];
        if (newSize < it.Count)
            it.RemoveRange(newSize, it.Count - newSize);
        while (it.Count < newSize)
            it.Add(newInstance());
    }

    public static void UpdateList<T>([NotNull] ref List<T?>? it, int newSize) => UpdateList(ref it, newSize, static () => default);

    public static void UpdateList<T>([NotNull] ref List<T?>? it, int newSize, bool allocateNew) where T : class, new() =>
        UpdateList(ref it, newSize, () => allocateNew ? new T() : null);

    /// <summary>
    /// Doesn't change the list. It calls <paramref name="remove"/> with each surplus index, beginning with the last one, or
    /// <paramref name="add"/> once for each missing item.
    /// </summary>
    public static void AdjustSize<T>(IReadOnlyCollection<T> list, int newSize, Action<int> remove, Action add)
    {
        var count = list.Count;
        for (var i = count - 1; i >= newSize; i--)
            remove(i);
        for (var i = count; i < newSize; i++)
            add();
    }

    /// <summary>
    /// Brings the target to the length of the reference array. Missing items are copied from there; a target that is too long becomes a
    /// copy of the reference.
    /// </summary>
    public static void UpdateArray<T>([NotNull] ref T[]? target, T[] referenceArray)
    {
        if (target?.Length == referenceArray.Length)
            return;
        var kept = target is null || target.Length > referenceArray.Length ? [] : target;
        target = [.. kept, .. referenceArray.Skip(kept.Length)];
    }

    public static void FillToCapacity<T>(List<T?> list)
    {
        while (list.Count < list.Capacity)
            list.Add(default);
    }

    public static void NewOrClear<T>([NotNull] ref List<T>? list)
    {
        if (list is null)
            list = [];
        else
            list.Clear();
    }
}
