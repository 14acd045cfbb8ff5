using System.Reflection;

namespace Streethaul.Sim.Samples;

/// <summary>One value that a record holds, in a field or in a property that keeps what it is given.</summary>
public sealed class RecordField
{
    /// <summary>Where a property keeps its value.</summary>
    const string BackingFieldEnd = ">k__BackingField";

    const BindingFlags Members = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    static readonly Type[] commonBases = [typeof(AssetRecord), typeof(SceneComponent), typeof(object)];

    readonly FieldInfo storage;

    RecordField(FieldInfo storage)
    {
        this.storage = storage;
        Name = storage.Name.EndsWith(BackingFieldEnd, StringComparison.Ordinal) ? storage.Name[1..^BackingFieldEnd.Length] : storage.Name;
        Declaration = (MemberInfo?)storage.DeclaringType!.GetProperty(Name, Members) ?? storage;
    }

    public string Name { get; }
    public Type Type => storage.FieldType;

    /// <summary>Carries the attributes.</summary>
    public MemberInfo Declaration { get; }

    /// <summary>The storage itself, or the property that stands before it.</summary>
    internal bool IsPublic =>
        storage.IsPublic
        || Property is { GetMethod.IsPublic: true } property && (property.SetMethod is { IsPublic: true } || !Type.IsValueType);

    /// <summary>A property that does more than keep its value has a field whose name differs from its own by the first letter.</summary>
    PropertyInfo? Property =>
        Declaration as PropertyInfo ?? storage.DeclaringType!.GetProperty(char.ToUpperInvariant(Name[0]) + Name[1..], Members);

    /// <summary>
    /// All that a type of records adds to the common base, in the order of their declaration; what it inherits comes first.
    /// </summary>
    public static IReadOnlyList<RecordField> Of(Type type)
    {
        List<RecordField> fields = [];
        for (var declaring = type; declaring is not null && !commonBases.Contains(declaring); declaring = declaring.BaseType)
            fields.InsertRange(
                0,
                declaring.GetFields(Members).OrderBy(static field => field.MetadataToken).Select(static field => new RecordField(field)));
        return fields;
    }

    /// <summary>Another record with the same values.</summary>
    public static T Copy<T>(T record, Action<T> change) where T : AssetRecord, new()
    {
        var copy = new T { Name = record.Name };
        foreach (var field in Of(typeof(T)))
            field.Write(copy, field.Read(record));
        change(copy);
        return copy;
    }

    /// <summary>What was set, also where a property says something else just now.</summary>
    public object? Read(object record) => storage.GetValue(record);

    public void Write(object record, object? value) => storage.SetValue(record, value);
}
