using System.Collections;

namespace Streethaul.Shell;

/// <summary>Returns a reference to a field of a record. This works for classes and structs.</summary>
delegate ref TField FieldOf<T, TField>(ref T record);

/// <summary>
/// Stores a record as named fields, in the order in which they are listed. Unknown names in a file are skipped, and fields that
/// are missing there keep their value. So fields can be added, and older files can still be read. A field that is seldom needed isn't
/// written without need, so that most files don't differ from older ones.
/// </summary>
sealed class RecordForm<T>(Func<T>? newRecord = null) : ValueForm<T>, IEnumerable where T : notnull
{
    readonly List<Field> fields = [];

    abstract class Field(string key)
    {
        public string Key => key;
        public abstract bool IsNeeded(ref T record);
        public abstract TS_SerializedValue Get(ref T record);
        public abstract void Set(ref T record, TS_SerializedValue value);
    }

    sealed class Field<TField>(string key, ValueForm<TField> form, FieldOf<T, TField> of, bool isSeldom) : Field(key)
    {
        public override bool IsNeeded(ref T record) => !isSeldom || !EqualityComparer<TField>.Default.Equals(of(ref record), default);
        public override TS_SerializedValue Get(ref T record) => form.ToData(of(ref record));
        public override void Set(ref T record, TS_SerializedValue value) => form.FromData(ref of(ref record)!, value);
    }

    /// <param name="isSeldom">Whether the field is only written if it doesn't have the default value of its type.</param>
    public void Add<TField>(string key, ValueForm<TField> form, FieldOf<T, TField> of, bool isSeldom = false) =>
        fields.Add(new Field<TField>(key, form, of, isSeldom));

    public override TS_SerializedValue ToData(T? record)
    {
        if (record is null)
            return (TS_SerializedObject?)null;
        var map = TinySerializer.RequestSerializedObject();
        foreach (var field in fields)
            if (field.IsNeeded(ref record))
                map[field.Key] = field.Get(ref record);
        return map;
    }

    /// <summary>
    /// Reads the fields. If the data isn't a set of named fields, a class variable becomes null and a struct keeps its value.
    /// </summary>
    public override void FromData(ref T? record, TS_SerializedValue data)
    {
        if (data.AsObject is not { } map)
        {
            if (newRecord is not null)
                record = default;
            return;
        }
        record ??= newRecord!();
        foreach (var field in fields)
            if (map.TryGetValue(field.Key, out var value))
                field.Set(ref record, value);
    }

    IEnumerator IEnumerable.GetEnumerator() => fields.GetEnumerator();
}
