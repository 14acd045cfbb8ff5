using System.Collections;

namespace Streethaul.Shell;

/// <summary>Leads to one field of a record, whether the record is a class or a struct.</summary>
delegate ref TField FieldOf<T, TField>(ref T record);

/// <summary>
/// A record stored as named fields, in the order in which they are listed. Unknown names in a file are skipped and missing
/// ones leave their field alone, so fields can be added without breaking older files.
/// </summary>
sealed class RecordForm<T>(Func<T>? newRecord = null) : ValueForm<T>, IEnumerable where T : notnull
{
    readonly List<Field> fields = [];

    abstract class Field(string key)
    {
        public string Key => key;
        public abstract TS_SerializedValue Get(ref T record);
        public abstract void Set(ref T record, TS_SerializedValue value);
    }

    sealed class Field<TField>(string key, ValueForm<TField> form, FieldOf<T, TField> of) : Field(key)
    {
        public override TS_SerializedValue Get(ref T record) => form.ToData(of(ref record));
        public override void Set(ref T record, TS_SerializedValue value) => form.FromData(ref of(ref record)!, value);
    }

    public void Add<TField>(string key, ValueForm<TField> form, FieldOf<T, TField> of) => fields.Add(new Field<TField>(key, form, of));

    public override TS_SerializedValue ToData(T? it)
    {
        if (it is null)
            return (TS_SerializedObject?)null;
        var map = TinySerializer.RequestSerializedObject();
        foreach (var field in fields)
            map[field.Key] = field.Get(ref it);
        return map;
    }

    /// <summary>Anything but named fields empties a variable that can be empty.</summary>
    public override void FromData(ref T? it, TS_SerializedValue data)
    {
        if (data.AsObject is not { } map)
        {
            if (newRecord is not null)
                it = default;
            return;
        }
        it ??= newRecord!();
        foreach (var field in fields)
            if (map.TryGetValue(field.Key, out var value))
                field.Set(ref it, value);
    }

    IEnumerator IEnumerable.GetEnumerator() => fields.GetEnumerator();
}
