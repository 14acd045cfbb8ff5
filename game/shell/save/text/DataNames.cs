using System.Reflection;

namespace Streethaul.Shell;

/// <summary>
/// Names that a data text can use instead of numbers and texts, such as "eTruckPaint.Red". The keys of the two tables are written without
/// the dot.
/// </summary>
static class DataNames
{
    public static readonly Dictionary<string, int> EnumValues = [];
    public static readonly Dictionary<string, string?> ConstantValues = [];

    public static void AddEnums(IEnumerable<Type> types)
    {
        foreach (var type in types)
            foreach (var name in Enum.GetNames(type))
                EnumValues[type.Name + name] = Convert.ToInt32(Enum.Parse(type, name));
    }

    /// <summary>Adds the public static text fields of the types.</summary>
    public static void AddStaticTypes(IEnumerable<Type> types)
    {
        foreach (var field in types.SelectMany(static t => t.GetFields(BindingFlags.Public | BindingFlags.Static | BindingFlags.Instance)))
        {
            TinySerializer.Assert(field.IsStatic && field.FieldType == typeof(string));
            ConstantValues[field.DeclaringType!.Name + field.Name] = field.GetValue(null) as string;
        }
    }
}
