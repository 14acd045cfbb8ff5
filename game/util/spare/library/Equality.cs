/*
 * Compares values and lists and combines hash codes. GenericEquals holds the rule for null, and
 * the list comparisons and IsUnique apply it to each pair of items, so two nulls count as equal.
 */
namespace Streethaul.Util;

// Comparison of values and lists that may contain null.
public static partial class ZVUtils
{
    const int PairSeed = 17 * 31 * 31, TripleSeed = PairSeed * 31;

    /// <summary>A destroyed object equals null.</summary>
    public static bool GenericEquals<T>(T? a, T? b) => IsNothing(a) ? IsNothing(b) : a.Equals(b);

    /// <summary>
    /// Gives the same number as the usual chain (17 * 31 + h0) * 31 + h1, with the constant part
    /// worked out beforehand. Hash codes 1 and 2 give 31 + 2 + 16337 = 16370. The order of the
    /// items matters, overflow wraps around, and a null item throws.
    /// </summary>
    public static int CombineHashCodes(object item0, object item1) => unchecked(item0.GetHashCode() * 31 + item1.GetHashCode() + PairSeed);

    public static int CombineHashCodes(object item0, object item1, object item2) =>
        unchecked(item0.GetHashCode() * 961 + item1.GetHashCode() * 31 + item2.GetHashCode() + TripleSeed);

    public static bool AreEqual<T>(T[] a, T[] b) => EqualElements(a, b);

    /// <summary>
    /// Lists are equal only if the same items stand in the same order. The counts are compared
    /// first, so the loop can index both lists.
    /// </summary>
    public static bool EqualElements<T>(IReadOnlyList<T> source, IReadOnlyList<T> other)
    {
        if (source.Count != other.Count)
            return false;
        for (var i = 0; i < source.Count; i++)
            if (!GenericEquals(source[i], other[i]))
                return false;
        return true;
    }

    public static bool IsEqualTo<T>(IReadOnlyList<T> left, IReadOnlyList<T> right)
    {
        // A missing list is reported by its parameter name here, while EqualElements would fail
        // with a NullReferenceException.
        ArgumentNullException.ThrowIfNull(left);
        ArgumentNullException.ThrowIfNull(right);
        return EqualElements(left, right);
    }

    /// <summary>Compares every pair of items, so it is meant for short lists.</summary>
    public static bool IsUnique<T>(IReadOnlyList<T> list)
    {
        for (var i = 0; i < list.Count; i++)
            for (var j = i + 1; j < list.Count; j++)
                if (GenericEquals(list[i], list[j]))
                    return false;
        return true;
    }
}
