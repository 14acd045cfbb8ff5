namespace Streethaul.Shell;

/// <summary>Converts values of one type to stored data and back.</summary>
abstract class ValueForm<T>
{
    public abstract TS_SerializedValue ToData(T? it);

    /// <summary>Reads data into a variable. Records and lists that are there already are changed, not replaced.</summary>
    public abstract void FromData(ref T? it, TS_SerializedValue data);
}

sealed class ScalarForm<T>(Func<T?, TS_SerializedValue> toData, Func<TS_SerializedValue, T?> fromData) : ValueForm<T>
{
    public override TS_SerializedValue ToData(T? it) => toData(it);
    public override void FromData(ref T? it, TS_SerializedValue data) => it = fromData(data);
}

/// <summary>
/// Stores a list. When it is read, the stored elements replace the first ones of the current list, and further ones stay.
/// </summary>
sealed class ListForm<T>(ValueForm<T> element, Func<T> newElement) : ValueForm<List<T>>
{
    public override TS_SerializedValue ToData(List<T>? it) => it?.ConvertAll(e => element.ToData(e));

    public override void FromData(ref List<T>? it, TS_SerializedValue data)
    {
        if (data.AsList is not { } stored)
        {
            it = null;
            return;
        }
        it ??= new List<T>(stored.Count);
        while (it.Count < stored.Count)
            it.Add(newElement());
        for (var i = 0; i < stored.Count; i++)
        {
            var read = default(T);
            element.FromData(ref read, stored[i]);
            it[i] = read!;
        }
    }
}

sealed class ArrayForm<T>(ValueForm<T> element) : ValueForm<T[]>
{
    public override TS_SerializedValue ToData(T[]? it) =>
        it is null ? (TS_SerializedValue[]?)null : Array.ConvertAll(it, e => element.ToData(e));

    public override void FromData(ref T[]? it, TS_SerializedValue data)
    {
        if (data.AsArray is not { } stored)
        {
            it = null;
            return;
        }
        it = new T[stored.Length];
        for (var i = 0; i < stored.Length; i++)
        {
            var read = default(T);
            element.FromData(ref read, stored[i]);
            it[i] = read!;
        }
    }
}
