using System.Collections;
using System.Reflection;

namespace Streethaul.Util;

/// <summary>
/// Copies an object together with everything that it refers to. Private fields are copied, too, derived types are kept, and objects that
/// refer to each other also do so in the copy.
/// </summary>
sealed class GraphCopy
{
    const BindingFlags Hidden = BindingFlags.Instance | BindingFlags.NonPublic;
    const BindingFlags OwnFields = Hidden | BindingFlags.Public | BindingFlags.DeclaredOnly;

    static readonly MethodInfo shallowCopy = typeof(object).GetMethod(nameof(MemberwiseClone), Hidden)!;
    static readonly MethodInfo rehashSet = typeof(GraphCopy).GetMethod(nameof(RehashSet), BindingFlags.Static | BindingFlags.NonPublic)!;

    readonly Dictionary<object, object> copies = new(ReferenceEqualityComparer.Instance);

    public object? Of(object? original)
    {
        var copy = Copy(original);
        foreach (var made in copies.Values)
            Rehash(made);
        return copy;
    }

    object? Copy(object? original)
    {
        if (original is null or string or MemberInfo || IsPlain(original.GetType()))
            return original;
        if (copies.TryGetValue(original, out var known))
            return known;
        var copy = shallowCopy.Invoke(original, null)!;
        if (copy is not ValueType)
            copies.Add(original, copy);
        if (copy is Array array)
            CopyElements(array);
        else
            CopyFields(copy);
        return copy;
    }

    static bool IsPlain(Type type) => type.IsPrimitive || type.IsEnum || type.IsPointer || type == typeof(string);

    void CopyElements(Array array)
    {
        if (IsPlain(array.GetType().GetElementType()!))
            return;
        for (var i = 0; i < array.Length; i++)
        {
            var place = PlaceOf(array, i);
            array.SetValue(Copy(array.GetValue(place)), place);
        }
    }

    /// <summary>The indices of an element in an array of any number of dimensions.</summary>
    static int[] PlaceOf(Array array, int element)
    {
        var place = new int[array.Rank];
        for (var dimension = array.Rank - 1; dimension >= 0; dimension--)
        {
            place[dimension] = array.GetLowerBound(dimension) + element % array.GetLength(dimension);
            element /= array.GetLength(dimension);
        }
        return place;
    }

    void CopyFields(object copy)
    {
        for (var type = copy.GetType(); type is not null; type = type.BaseType)
            foreach (var field in type.GetFields(OwnFields))
                if (!IsPlain(field.FieldType))
                    field.SetValue(copy, Copy(field.GetValue(copy)));
    }

    /// <summary>
    /// Adds all entries of a copied dictionary or set anew. A copied key may have another hash code than its original, so it would not be
    /// found.
    /// </summary>
    static void Rehash(object copy)
    {
        if (copy is IDictionary { IsReadOnly: false } dictionary)
            RehashDictionary(dictionary);
        for (var type = copy.GetType(); type is not null; type = type.BaseType)
            if (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(HashSet<>))
                rehashSet.MakeGenericMethod(type.GetGenericArguments()).Invoke(null, [copy]);
    }

    static void RehashDictionary(IDictionary dictionary)
    {
        var entries = new DictionaryEntry[dictionary.Count];
        dictionary.CopyTo(entries, 0);
        dictionary.Clear();
        foreach (var entry in entries)
            dictionary.Add(entry.Key, entry.Value);
    }

    static void RehashSet<T>(HashSet<T> set)
    {
        T[] items = [.. set];
        set.Clear();
        set.UnionWith(items);
    }
}
