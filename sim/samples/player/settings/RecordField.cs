using System.Reflection;

namespace Streethaul.Sim.Samples;

/// <summary>A value that a record stores, either in a field or in a property.</summary>
public sealed class RecordField
{
    /// <summary>The end of the names that the compiler gives to the fields of auto-properties.</summary>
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

    /// <summary>The member that has the attributes.</summary>
    public MemberInfo Declaration { get; }

    /// <summary>Whether the field is public, or can be changed by a public property.</summary>
    internal bool IsPublic =>
        storage.IsPublic
        || Property is { GetMethod.IsPublic: true } property && (property.SetMethod is { IsPublic: true } || !Type.IsValueType);

    /// <summary>Returns the conditions under which the record's value is shown to the player. All of them have to be true.</summary>
    public IReadOnlyList<Func<bool>> ShowConditionsOf(object record) =>
        [.. Declaration.GetCustomAttributes<VisibleFieldBaseAttribute>(inherit: true).Select(attribute => ConditionOf(attribute, record))];

    static Func<bool> ConditionOf(VisibleFieldBaseAttribute attribute, object record)
    {
        const BindingFlags members = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;
        var type = record.GetType();
        if (type.GetField(attribute.Condition, members) is { } flag)
            return () => (bool)flag.GetValue(record)! != attribute.Inverted;
        var property = type.GetProperty(attribute.Condition, members) ?? throw new MissingMemberException(type.Name, attribute.Condition);
        return () => (bool)property.GetValue(record)! != attribute.Inverted;
    }

    /// <summary>
    /// The property through which the field is accessed. A property with code of its own has a field with the same name in camel case.
    /// </summary>
    PropertyInfo? Property =>
        Declaration as PropertyInfo ?? storage.DeclaringType!.GetProperty(char.ToUpperInvariant(Name[0]) + Name[1..], Members);

    /// <summary>
    /// All fields of a record type, without those of the common base classes. They are in the order of their declaration, inherited ones
    /// first.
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

    /// <summary>Copies a record, and changes the copy.</summary>
    public static T Copy<T>(T record, Action<T> change) where T : AssetRecord, new()
    {
        var copy = new T { Name = record.Name };
        foreach (var field in Of(typeof(T)))
            field.Write(copy, field.Read(record));
        change(copy);
        return copy;
    }

    /// <summary>Reads the stored value. It may differ from the property's present result, which can depend on other settings.</summary>
    public object? Read(object record) => storage.GetValue(record);

    public void Write(object record, object? value) => storage.SetValue(record, value);
}
