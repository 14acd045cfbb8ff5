/*
 * Finds positions and values in lists, sequences, arrays and dictionaries. The searches in
 * sequences go through IndexOf with a match function, which stops at the first hit, and the
 * Contains variants test its result against 0. The array searches go through FindIndex or
 * Array.Find and accept a null array as one without items.
 */
namespace Streethaul.Util;

// Searching lists and sequences. If nothing is found, the result is -1 or a default value.
public static partial class ZVUtils
{
    public static T FirstItem<T>(IReadOnlyList<T> items) => items[0];
    public static T LastItem<T>(IReadOnlyList<T> items) => items[items.Count - 1];
    /// <summary>
    /// Gives -1 for an empty list, while FirstItem and LastItem throw there.
    /// </summary>
    public static int LastIndex<T>(IReadOnlyCollection<T> list) => list.Count - 1;
    /// <summary>
    /// With a null list, the comparison with the missing count is false, so no index is in bounds.
    /// </summary>
    public static bool InBounds<T>(IReadOnlyCollection<T>? list, int index) => index >= 0 && index < list?.Count;
    public static bool IsEmpty<T>(IReadOnlyCollection<T> list) => list.Count == 0;
    public static bool IsNullOrEmpty<T>(IReadOnlyCollection<T>? list) => list is null || list.Count == 0;

    /// <summary>
    /// Equals is called on the items, so a null reference among them throws if it comes before the
    /// match. ContainsValue calls it on the wanted value instead: there null items are allowed, but
    /// the wanted value must not be null.
    /// </summary>
    public static int IndexOf<T>(IEnumerable<T> e, T item) => IndexOf(e, x => x!.Equals(item));

    public static int IndexOf<T>(IEnumerable<T> e, Func<T, bool> match)
    {
        var index = 0;
        foreach (var item in e)
        {
            if (match(item))
                return index;
            index++;
        }
        return -1;
    }

    /// <summary>
    /// The -1 of a failed search becomes 0, so a result of 0 means either the first item or no
    /// match. With an empty sequence, 0 isn't a valid index.
    /// </summary>
    public static int IndexOfZeroIfNotFound<T>(IEnumerable<T> e, T value) => Math.Max(0, IndexOf(e, value));
    public static int IndexOfZeroIfNotFound<T>(IEnumerable<T> e, Func<T, bool> match) => Math.Max(0, IndexOf(e, match));

    public static bool Contains<T>(IReadOnlyList<T> list, T item) => list.Contains(item);
    public static bool Contains<T>(IList<T> list, T item, out int index) => (index = list.IndexOf(item)) >= 0;
    public static bool Contains<T>(IEnumerable<T> e, Func<T, bool> match) => IndexOf(e, match) >= 0;
    public static bool Contains<T>(IEnumerable<T> e, Func<T, bool> match, out int index) => (index = IndexOf(e, match)) >= 0;
    public static bool ContainsValue<T>(IEnumerable<T> e, T wanted) => ContainsValue(e, wanted, out _);
    public static bool ContainsValue<T>(IEnumerable<T> e, T wanted, out int index) => (index = IndexOf(e, x => wanted!.Equals(x))) >= 0;
    public static bool ContainsValue<T>(T[]? array, T value) => FindIndex(array, value) >= 0;
    public static bool ContainsValue<T>(T[]? array, Predicate<T> value) => FindIndex(array, value) >= 0;

    /// <summary>
    /// Compares with GenericEquals, so a null value can be searched for and finds the first null
    /// item.
    /// </summary>
    public static int FindIndex<T>(T[]? array, T value) => FindIndex(array, x => GenericEquals(x, value));
    public static int FindIndex<T>(T[]? array, Predicate<T> match) => array is null ? -1 : Array.FindIndex(array, match);
    /// <summary>
    /// A default result may also be an item that matched, such as 0 in an array of int. FindIndex
    /// tells the two cases apart.
    /// </summary>
    public static T? FindValue<T>(T[]? array, Predicate<T> match) => array is null ? default : Array.Find(array, match);
    public static bool AnyIs<T>(IEnumerable<object?> sequence) => sequence.Any(static x => x is T);

    public static TValue? ValueOrDefault<TKey, TValue>(IReadOnlyDictionary<TKey, TValue> map, TKey key) where TKey : notnull =>
        map.TryGetValue(key, out var value) ? value : default;

    /// <summary>
    /// The given default is used only if the key is missing. A stored null is returned as it is.
    /// </summary>
    public static TValue ValueOrDefault<TKey, TValue>(IReadOnlyDictionary<TKey, TValue> map, TKey key, TValue defaultValue)
        where TKey : notnull =>
        map.TryGetValue(key, out var value) ? value : defaultValue;
}
