using System.Collections.Concurrent;

namespace Streethaul.Sim.Samples;

/// <summary>
/// Finds the settings of any object by reflection. These are its public fields and properties that consist of numbers, booleans, enums and
/// vectors, also in lists and in nested objects. Members that refer to components or assets aren't settings.
/// </summary>
public static class PublicSettings
{
    static readonly Type[] simple = [typeof(bool), typeof(int), typeof(float), typeof(Vector2), typeof(Vector3)];
    static readonly ConcurrentDictionary<Type, IReadOnlyList<RecordField>> settingsOfTypes = new();

    public static IReadOnlyList<RecordField> Of(Type type) => settingsOfTypes.GetOrAdd(
        type,
        static type => [.. PublicFieldsOf(type).Where(static field => IsSetting(field.Type))]);

    static IEnumerable<RecordField> PublicFieldsOf(Type type) =>
        RecordField.Of(type).Where(static field => field.IsPublic && field.Declaration.GetAttribute<HideInViewAttribute>() is null);

    public static bool IsList(Type type) => type.IsArray || type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>);

    public static Type ElementOf(Type list) => list.GetElementType() ?? list.GenericTypeArguments[0];

    /// <summary>Whether the type is a nested object with settings of its own. Otherwise it is a single value or a list.</summary>
    public static bool IsRecord(Type type) => type.IsClass && !IsList(type);

    static bool IsSetting(Type type)
    {
        if (type.IsEnum || simple.Contains(type))
            return true;
        return IsList(type) ? IsSetting(ElementOf(type)) : IsPlainRecord(type);
    }

    static bool IsPlainRecord(Type type)
    {
        if (!IsOwnClass(type) || type.IsAssignableTo(typeof(Component)) || type.IsAssignableTo(typeof(AssetRecord)))
            return false;
        RecordField[] fields = [.. PublicFieldsOf(type)];
        return fields.Length > 0 && fields.All(static field => IsSetting(field.Type));
    }

    /// <summary>Whether the type is a class of this program that can be created without arguments.</summary>
    static bool IsOwnClass(Type type) =>
        type.IsClass
        && !type.IsAbstract
        && type.GetConstructor([]) is not null
        && type.Namespace?.StartsWith("Streethaul", StringComparison.Ordinal) == true;
}
