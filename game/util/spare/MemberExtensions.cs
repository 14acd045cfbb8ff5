using System.Globalization;
using System.Reflection;

namespace Streethaul.Util;

/// <summary>Sets fields and properties that are given by their name.</summary>
public static class MemberExtensions
{
    public static Type? GetSequenceElementType(this Type type) => ZVUtils.GetSqeuenceElementType(type);

    /// <summary>Also finds private fields and those of base types.</summary>
    public static FieldInfo? GetFieldInfo(this Type type, string name)
    {
        for (var t = type; t is not null; t = t.BaseType)
            if (t.GetField(name, ZVUtils.Flags.InstanceAnyDeclaredOnly) is { } field)
                return field;
        return null;
    }

    public static void SetFieldValue(this object obj, string fieldName, object? value)
    {
        ArgumentNullException.ThrowIfNull(obj);
        obj.SetFieldValue(obj.GetType(), fieldName, value);
    }

    public static void SetFieldValue(this object obj, Type type, string fieldName, object? value)
    {
        ArgumentNullException.ThrowIfNull(obj);
        var field = type.GetFieldInfo(fieldName)
            ?? throw new ArgumentOutOfRangeException(nameof(fieldName), $"Couldn't find field {fieldName} in type {type.Name}");
        field.SetValue(obj, value);
    }

    /// <summary>Does nothing if there is no writable property of this name.</summary>
    public static void SetPropertyValue(this object obj, string propertyName, object? value)
    {
        if (obj.GetType().GetProperty(propertyName) is { CanWrite: true } property)
            property.SetValue(obj, Convert.ChangeType(value, property.PropertyType, CultureInfo.InvariantCulture));
    }
}
