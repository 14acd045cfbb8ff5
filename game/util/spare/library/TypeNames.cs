/*
 * Turns types and members into names for people to read. MakeNiceName takes a type apart
 * recursively until TypeNameGauntlet can name the plain pieces, and getNiceName keeps a memoized
 * version for NiceName. Method names are put together from these type names by GetFullName and
 * GetParamsNames.
 */
using System.Reflection;

namespace Streethaul.Util;

// Readable names of types and members.
public static partial class ZVUtils
{
    /// <summary>
    /// The keys are short names without a namespace, so any type with such a name gets the
    /// replacement.
    /// </summary>
    public static readonly IReadOnlyDictionary<string, string> TypeNameAlternatives = new Dictionary<string, string>
    {
        ["Single"] = "float", ["Int32"] = "int", ["String"] = "string", ["Boolean"] = "bool",
        ["Single[]"] = "float[]", ["Int32[]"] = "int[]", ["String[]"] = "string[]", ["Boolean[]"] = "bool[]",
    };

    /// <summary>Returns names such as "List&lt;int&gt;", "float[,]" and "float?".</summary>
    public static Func<Type, string> getNiceName { get; } = Memoize<Type, string>(MakeNiceName);

    public static string NiceName(Type type) => getNiceName(type);

    /// <summary>
    /// The whole signature is split, parameter names included: "GetSpeed(int wheelIndex)" becomes
    /// "Get Speed(int wheel Index)".
    /// </summary>
    public static string? NiceName(MemberInfo member) =>
        SplitPascalCase(ToTitleCase(member is MethodInfo method ? GetFullName(method) : member.Name));

    static string MakeNiceName(Type type)
    {
        if (type.IsArray)
            return MakeNiceName(type.GetElementType()!) + (type.GetArrayRank() == 1 ? "[]" : "[,]");
        // Must precede the generic case, or int? would come out as "Nullable<int>".
        if (Nullable.GetUnderlyingType(type) is { } value)
            return MakeNiceName(value) + "?";
        if (type.IsGenericParameter || !type.IsGenericType)
            return TypeNameGauntlet(type);
        // Reflection calls List<int> "List`1", so the part before the mark is kept and the
        // arguments are named in turn. A type nested in a generic one can be generic without a
        // mark of its own, like the Enumerator of List<int>, and keeps its plain name.
        var mark = type.Name.IndexOf('`');
        return mark >= 0
            ? $"{type.Name[..mark]}<{string.Join(", ", type.GetGenericArguments().Select(MakeNiceName))}>"
            : type.Name;
    }

    public static string TypeNameGauntlet(Type type) =>
        type == typeof(EngineObject) ? "VantrelObject"
        : type == typeof(object) ? "object"
        : TypeNameAlternatives.GetValueOrDefault(type.Name, type.Name);

    public static string GetFullName(MethodInfo method, string extensionPrefix = "[ext] ") =>
        $"{(IsExtensionMethod(method) ? extensionPrefix : "")}{method.Name}({GetParamsNames(method)})";

    /// <summary>
    /// The "this" parameter of an extension method is missing here; only the prefix from
    /// GetFullName shows what it is.
    /// </summary>
    public static string GetParamsNames(MethodInfo method) =>
        string.Join(", ", GetActualParams(method).Select(static p => $"{NiceName(p.ParameterType)} {p.Name}"));
}
