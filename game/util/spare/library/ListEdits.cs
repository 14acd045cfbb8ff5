/*
 * Adds, replaces, removes and reorders items of a list that the caller owns. Most methods are thin
 * wrappers around the list's own operations, so an index out of range throws as it does there
 * unless a method checks it first. The methods that skip or reject nothing-values use IsNothing,
 * and those that avoid duplicates use the list's Contains. MoveElementDown and MoveElementUp are
 * built on Swap.
 */
namespace Streethaul.Util;

// Changing lists in place. Methods whose names end with AndGet return the same list, so that calls can be chained.
public static partial class ZVUtils
{
    // ---- adding and setting ----

    public static List<T> AddAndGet<T>(List<T> list, T item)
    {
        list.Add(item);
        return list;
    }

    public static bool AddIfNotExists<T>(List<T> list, T value)
    {
        if (list.Contains(value))
            return false;
        list.Add(value);
        return true;
    }

    /// <summary>
    /// Differs from AddIfNotExists in that a new value goes to the front, which moves all other
    /// items by one.
    /// </summary>
    public static bool InsertIfNotExists<T>(List<T> list, T value)
    {
        if (list.Contains(value))
            return false;
        list.Insert(0, value);
        return true;
    }

    public static bool AddIfNotNull<T>(IList<T> list, T? value, bool throwNull = false, string? msg = null)
    {
        // A rejected value either returns false or throws with msg, depending on throwNull. The
        // list is unchanged in both cases.
        if (IsNothing(value))
            return throwNull ? throw new NullReferenceException(msg) : false;
        list.Add(value!);
        return true;
    }

    public static void AddMultiple<T>(IList<T> list, params T[] items)
    {
        foreach (var item in items)
            list.Add(item);
    }

    public static void AddRange<T>(List<T> list, IEnumerable<T> collection, Func<T, bool> predicate) =>
        list.AddRange(collection.Where(predicate));

    public static void AddUniqueRange<T>(List<T> list, IEnumerable<T> collection)
    {
        // Each item is checked against the list as it grows, so duplicates within the collection
        // are dropped, too: adding 2, 2, 1 to [1] gives [1, 2].
        foreach (var item in collection)
            AddIfNotExists(list, item);
    }

    public static void ClearAndAdd<T>(IList<T> list, T value)
    {
        list.Clear();
        list.Add(value);
    }

    public static List<T> ClearAndGet<T>(List<T> list)
    {
        list.Clear();
        return list;
    }

    public static void Insert<T>(IList<T> list, T item) => list.Insert(0, item);

    public static List<T> InsertAndGet<T>(List<T> list, int index, T item)
    {
        list.Insert(index, item);
        return list;
    }

    /// <summary>
    /// Overwrites the existing places only. The length stays the same, so an empty list stays empty
    /// and get isn't called.
    /// </summary>
    public static IList<T> Populate<T>(IList<T> list, Func<int, T> get)
    {
        for (var i = 0; i < list.Count; i++)
            list[i] = get(i);
        return list;
    }

    /// <summary>
    /// The list must not be empty, since the index would be -1.
    /// </summary>
    public static void SetLast<T>(IList<T> list, T value) => list[list.Count - 1] = value;
    public static void SetToDefault<T>(IList<T?> list) => Populate(list, static _ => default);

    /// <summary>
    /// An index outside the list, such as -1, excludes nothing, so all items are set.
    /// </summary>
    public static void SetToValueDisincluding(List<bool> list, int disinclude, bool value)
    {
        for (var i = 0; i < list.Count; i++)
            if (i != disinclude)
                list[i] = value;
    }

    // ---- removing ----

    public static void BatchRemove<T>(IList<T> list, IEnumerable<T> items)
    {
        // Each given item removes only its first occurrence: removing 1 from [1, 1, 2] leaves [1,
        // 2]. Items that aren't in the list are ignored. The items must not be read lazily from
        // the same list, because a List can't be changed while it is enumerated.
        foreach (var item in items)
            list.Remove(item);
    }

    /// <summary>Returns a new list. The given one isn't changed.</summary>
    public static List<T> ClearNulls<T>(List<T> list) => [.. list.Where(static item => !IsNothing(item))];

    public static List<T> RemoveAllExcept<T>(List<T> list, int except)
    {
        // The item has to be saved before the list is cleared. If the index is out of range,
        // nothing is kept and the list ends up empty.
        List<T> kept = except >= 0 && except < list.Count ? [list[except]] : [];
        list.Clear();
        list.AddRange(kept);
        return list;
    }

    public static List<T> RemoveAtAndGet<T>(List<T> list, int atIndex)
    {
        list.RemoveAt(atIndex);
        return list;
    }

    public static T RemoveAtAndReturn<T>(List<T> list, int atIndex)
    {
        var item = list[atIndex];
        list.RemoveAt(atIndex);
        return item;
    }

    /// <summary>
    /// An empty list gives the default value, which for a type such as int can't be told from a
    /// stored 0.
    /// </summary>
    public static T? RemoveLast<T>(List<T> list) => list.Count == 0 ? default : RemoveAtAndReturn(list, list.Count - 1);

    // ---- order ----

    public static void Swap<T>(ref T a, ref T b) => (a, b) = (b, a);

    public static IList<T> Swap<T>(IList<T> list, int i, int j)
    {
        (list[i], list[j]) = (list[j], list[i]);
        return list;
    }

    /// <summary>Moves all items by one place. An item that leaves the list at one end comes back at the other.</summary>
    public static IList<T> Shift<T>(IList<T> list, bool forward)
    {
        // The item that leaves the list is carried first, then each step puts the carried item
        // down and picks up the one that was there. Forward, [1, 2, 3] carries 3 and becomes [3,
        // 1, 2]; backward, it carries 1 and becomes [2, 3, 1]. The list must have at least one
        // item.
        var moved = list[forward ? list.Count - 1 : 0];
        for (var step = 0; step < list.Count; step++)
        {
            var at = forward ? step : list.Count - 1 - step;
            (list[at], moved) = (moved, list[at]);
        }
        return list;
    }

    /// <summary>
    /// The last item changes places with the first, and the others stay: index 2 in [1, 2, 3] gives
    /// (2 + 1) % 3 = 0 and so [3, 2, 1]. An empty list throws because of the division by zero.
    /// </summary>
    public static void MoveElementDown<T>(IList<T> list, int elementIndex) => Swap(list, elementIndex, (elementIndex + 1) % list.Count);

    public static void MoveElementUp<T>(IList<T> list, int elementIndex) =>
        Swap(list, elementIndex, elementIndex == 0 ? list.Count - 1 : elementIndex - 1);
}
