using System.Collections;
using System.Globalization;

namespace Streethaul.Util;

// Iterating, filtering and joining sequences. A returned sequence is computed only while it is read.
public static partial class ZVUtils
{
    // ---- iterating ----

    public static IEnumerable<T> Foreach<T>(IEnumerable<T> enumerable, Action<T> action) => Foreach(enumerable, (item, _) => action(item));

    public static IEnumerable<T> Foreach<T>(IEnumerable<T> enumerable, Action<T, int> action)
    {
        var position = 0;
        foreach (var item in enumerable)
            action(item, position++);
        return enumerable;
    }

    public static void For<T>(IReadOnlyCollection<T> sequence, Action<int> action) => For(sequence, 0, i => i < sequence.Count, 1, action);

    public static void For<T>(IReadOnlyCollection<T> sequence, int start, Predicate<int> condition, int increment, Action<int> action)
    {
        for (var i = start; condition(i); i += increment)
            action(i);
    }

    public static void Print<T>(IEnumerable<T> enumerable, Action<string> output) =>
        Foreach(enumerable, item => output(item?.ToString() ?? ""));

    // ---- filtering ----

    public static List<T> Filter<T>(List<T> list, Predicate<T> filterPredicate) => list.FindAll(filterPredicate);
    public static IEnumerable<T> Disinclude<T>(IEnumerable<T> e, T value) => e.Where(x => !x!.Equals(value));
    public static IEnumerable OfType(IEnumerable items, Type ofType) => items.Cast<object?>().Where(ofType.IsInstanceOfType);

    public static IEnumerable<T> UnionAll<T>(IEnumerable<IEnumerable<T>> lists, IEqualityComparer<T>? comparer = null) =>
        lists.SelectMany(static list => list).Distinct(comparer);

    public static List<T> IntersectAll<T>(IEnumerable<IEnumerable<T>> lists, IEqualityComparer<T>? comparer = null) =>
        lists.Any() ? [.. lists.Aggregate((common, list) => common.Intersect(list, comparer)).Distinct(comparer)] : [];

    // ---- joining ----

    public static string JoinString<T>(IEnumerable<T> sequence, string separator, Func<T, string> selector) =>
        string.Join(separator, sequence.Select(selector));
    public static IEnumerable<TResult> Zip<T1, T2, TResult>(
        IEnumerable<T1> first,
        IEnumerable<T2> second,
        Func<T1, T2, TResult> resultSelector) =>
        first.Zip(second, resultSelector);

    public static Dictionary<TKey, TValue> CreateDictionary<TKey, TValue>(IEnumerable<TKey> keys, IReadOnlyList<TValue> values)
        where TKey : notnull =>
        keys.Select((key, i) => (key, i)).ToDictionary(pair => pair.key, pair => values[pair.i]);

    // ---- duplicates ----

    public static IEnumerable<KeyValuePair<T, int[]>> GetDuplicates<T>(IEnumerable<T> e) => GetDuplicates(e, static x => x);

    /// <summary>Returns the first item of each group with equal keys, together with the positions of all its items.</summary>
    public static IEnumerable<KeyValuePair<T, int[]>> GetDuplicates<T, TKey>(IEnumerable<T> e, Func<T, TKey> selector) =>
        e.Select((value, index) => (value, index)).GroupBy(x => selector(x.value)).Where(static group => group.Count() > 1)
            .Select(static group => KeyValuePair.Create(group.First().value, group.Select(static x => x.index).ToArray()));

    /// <param name="postfix">
    /// Appended to each text that occurs more than once. "$" stands for its number among the equal texts, from 1.
    /// </param>
    public static IList<T> Uniqify<T>(IList<T> list, string postfix, Func<T, string> selector, Action<IList<T>, int, string> set)
    {
        foreach (var (_, positions) in GetDuplicates(list, selector).ToArray())
            for (var k = 0; k < positions.Length; k++)
                set(
                    list,
                    positions[k],
                    selector(list[positions[k]]) + postfix.Replace("$", (k + 1).ToString(CultureInfo.InvariantCulture)));
        return list;
    }

    public static List<string> Uniqify(List<string> list, string postfix = " ($)")
    {
        Uniqify(list, postfix, static text => text, static (all, at, text) => all[at] = text);
        return list;
    }

    // ---- copies ----

    public static T[] GetArrayCopy<T>(T[] array) => [.. array];

    /// <summary>Copies an object together with everything that it refers to.</summary>
    public static T? DeepCopy<T>(T o) => (T?)new GraphCopy().Of(o);
}
