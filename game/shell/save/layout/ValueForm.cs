namespace Streethaul.Shell;

/// <summary>Converts values of one type to stored data and back.</summary>
abstract class ValueForm<T>
{
    public abstract TS_SerializedValue ToData(T? value);

    /// <summary>Reads data into a variable. Records and lists that are there already are changed, not replaced.</summary>
    public abstract void FromData(ref T? value, TS_SerializedValue data);
}

sealed class ScalarForm<T>(Func<T?, TS_SerializedValue> toData, Func<TS_SerializedValue, T?> fromData) : ValueForm<T>
{
    public override TS_SerializedValue ToData(T? value) => toData(value);
    public override void FromData(ref T? value, TS_SerializedValue data) => value = fromData(data);
}

/// <summary>
/// Stores a list. When it is read, the stored elements replace the first ones of the current list, and further ones stay.
/// </summary>
sealed class ListForm<T>(ValueForm<T> element, Func<T> newElement) : ValueForm<List<T>>
{
    public override TS_SerializedValue ToData(List<T>? list) => list?.ConvertAll(e => element.ToData(e));

    public override void FromData(ref List<T>? list, TS_SerializedValue data)
    {
        if (data.AsList is not { } stored)
        {
            list = null;
            return;
        }
        list ??= new List<T>(stored.Count);
        while (list.Count < stored.Count)
            list.Add(newElement());
        for (var i = 0; i < stored.Count; i++)
        {
            var read = default(T);
            element.FromData(ref read, stored[i]);
            list[i] = read!;
        }
    }
}

sealed class ArrayForm<T>(ValueForm<T> element) : ValueForm<T[]>
{
    public override TS_SerializedValue ToData(T[]? array) =>
        array is null ? (TS_SerializedValue[]?)null : Array.ConvertAll(array, e => element.ToData(e));

    public override void FromData(ref T[]? array, TS_SerializedValue data)
    {
        if (data.AsArray is not { } stored)
        {
            array = null;
            return;
        }
        array = new T[stored.Length];
        for (var i = 0; i < stored.Length; i++)
        {
            var read = default(T);
            element.FromData(ref read, stored[i]);
            array[i] = read!;
        }
    }
}
