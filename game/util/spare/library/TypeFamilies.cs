/*
 * Answers questions about type relations by walking base classes and interfaces, and collects
 * types from assemblies. Most of the relation and argument look-ups go through GetBaseClasses,
 * which yields the nearest base first and leaves out the type itself; callers that want the type
 * too prepend it. IsRaw lets a constructed type such as List<int> match its definition List<>,
 * which IsA can't do. GetOwnTypes keeps only the game's assemblies and feeds the cache that
 * CacheMembers sets up.
 */
using System.Collections;
using System.Reflection;

namespace Streethaul.Util;

// Relations between types, their generic arguments, and lists of types.
public static partial class ZVUtils
{
    /// <summary>
    /// The dot belongs to the test: "Streethaul.Util" passes, while an assembly named just
    /// "Streethaul" is ignored.
    /// </summary>
    const string OwnAssemblies = "Streethaul.";

    // ---- kinds ----

    public static bool IsStatic(Type type) => type.IsSealed && type.IsAbstract;
    /// <summary>
    /// Enums and decimal aren't primitive in .NET and give false; IntPtr is primitive and gives
    /// true.
    /// </summary>
    public static bool IsNumeric(Type type) => type.IsPrimitive && type != typeof(bool) && type != typeof(char);
    public static bool IsStruct(Type type) => type is { IsValueType: true, IsEnum: false, IsPrimitive: false };
    public static bool IsAbstractNotInterface(Type type) => type is { IsAbstract: true, IsInterface: false };
    public static bool IsCollection(Type type) => IsA<ICollection>(type);
    public static bool IsIList(Type type) => IsA<IList>(type);
    /// <summary>
    /// Reflection gives no FullName to type parameters and to types built from them, such as a
    /// List&lt;T&gt; inside another generic type. Those give false; List&lt;int&gt;, the definition
    /// List&lt;&gt; and plain types give true.
    /// </summary>
    public static bool IsConstructedGenType(Type type) =>
        !string.IsNullOrEmpty(type.FullName) || type.IsGenericTypeDefinition || !type.ContainsGenericParameters;

    // ---- relations ----

    public static bool IsA(Type type, Type other) => other.IsAssignableFrom(type);
    public static bool IsA<T>(Type type) => IsA(type, typeof(T));
    public static bool IsSubclassOf<T>(Type type) => type.IsSubclassOf(typeof(T));

    /// <summary>
    /// Ends with object. Null, object itself and interfaces have no base type and yield nothing.
    /// </summary>
    public static IEnumerable<Type> GetBaseClasses(Type? type)
    {
        for (var t = type?.BaseType; t is not null; t = t.BaseType)
            yield return t;
    }

    public static IEnumerable<Type> GetBaseTypes(Type type) => GetBaseClasses(type).Concat(type.GetInterfaces());

    /// <summary>
    /// The walk stops before object, so asking for object gives false. A class derived from
    /// List&lt;int&gt; matches List&lt;&gt;, because each step is compared through IsRaw.
    /// </summary>
    public static bool IsSubclassOfRawGeneric(Type toCheck, Type baseType) =>
        GetBaseClasses(toCheck).Prepend(toCheck).TakeWhile(static t => t != typeof(object)).Any(t => IsRaw(t, baseType));

    public static bool IsImplementerOfRawGeneric(Type type, Type baseType) => type.GetInterfaces().Any(i => IsRaw(i, baseType));
    public static bool IsSubclassOrImplementerOfRawGeneric(Type type, Type baseType) =>
        IsSubclassOfRawGeneric(type, baseType) || IsImplementerOfRawGeneric(type, baseType);

    /// <summary>
    /// IsGenericType has to be tested first, since GetGenericTypeDefinition throws for types that
    /// aren't generic.
    /// </summary>
    static bool IsRaw(Type type, Type raw) => type == raw || type.IsGenericType && type.GetGenericTypeDefinition() == raw;

    /// <summary>Returns all other types of the assembly that derive from this type or implement it.</summary>
    public static Type[] GetChildren(Type type, Assembly? assembly = null, bool directlyUnder = false) =>
        [.. (assembly ?? type.Assembly).GetTypes().Where(t => t != type && IsA(t, type) && (!directlyUnder || t.BaseType == type))];

    /// <summary>
    /// Interfaces count as abstract in reflection, so they are left out as well. With directlyUnder
    /// set, a child must have the type as its BaseType, which no implementer of an interface has.
    /// </summary>
    public static Type[] GetConcreteChildren(Type type, Assembly? assembly = null, bool directlyUnder = false) =>
        [.. GetChildren(type, assembly, directlyUnder).Where(static t => !t.IsAbstract)];

    /// <summary>
    /// LoadFrom brings the assemblies into the process, so their types also turn up in later calls
    /// of GetAllTypes.
    /// </summary>
    public static Type[] GetConcreteChildren(Type type, string[] libraryPaths) =>
        [.. libraryPaths.SelectMany(path => GetConcreteChildren(type, Assembly.LoadFrom(path)))];

    // ---- generic arguments ----

    public static Type? GetListElementType(Type type) => type.GetProperty("Item")?.PropertyType;
    /// <summary>
    /// Arrays have no public "Item" property and need their own case. Other types are judged by
    /// their indexer: List&lt;int&gt; gives int, Dictionary&lt;string, int&gt; also gives int as
    /// its value type, and a type without one gives null.
    /// </summary>
    public static Type? GetSqeuenceElementType(Type type) => type.IsArray ? type.GetElementType() : GetListElementType(type);

    /// <summary>
    /// Starts above the type, so List&lt;int&gt; itself gives an empty array, while
    /// GetGenericArgsInThisOrAbove gives int.
    /// </summary>
    public static Type[] FirstBaseGenArgs(Type type) =>
        GetBaseClasses(type).FirstOrDefault(static t => t.IsGenericType)?.GetGenericArguments() ?? [];

    /// <summary>
    /// Throws if no base class is built from the definition. GetGenericArgsInRawParents returns an
    /// empty array in that case.
    /// </summary>
    public static Type[] GetParentGenericArguments(Type type, Type parentDefinition) =>
        GetBaseClasses(type).First(t => t.IsGenericType && t.GetGenericTypeDefinition() == parentDefinition).GetGenericArguments();
    public static Type[] GetGenericArgsInThisOrAbove(Type type) =>
        GetBaseClasses(type).Prepend(type).FirstOrDefault(static t => t.IsGenericType)?.GetGenericArguments() ?? [];
    public static Type[] GetGenericArgsInRawParents(Type source, Type rawParentType) =>
        rawParentType.IsGenericTypeDefinition
            ? GetBaseClasses(source).FirstOrDefault(t => IsRaw(t, rawParentType))?.GetGenericArguments() ?? []
            : [];

    // ---- lists of types ----

    /// <summary>True for the engine, and for assemblies that aren't part of the game.</summary>
    static bool IsIgnored(Assembly assembly) =>
        assembly == GetVantrelEngineAssembly() || assembly.GetName().Name?.StartsWith(OwnAssemblies, StringComparison.Ordinal) != true;

    /// <summary>Returns the types of all loaded assemblies.</summary>
    public static IEnumerable<Type> GetAllTypes() => AppDomain.CurrentDomain.GetAssemblies().SelectMany(static a => a.GetTypes());

    static Type[] GetOwnTypes() =>
        [.. AppDomain.CurrentDomain.GetAssemblies().Where(static a => !IsIgnored(a)).SelectMany(static a => a.GetTypes())];

    /// <summary>The engine's assembly.</summary>
    public static Assembly GetVantrelEngineAssembly() => typeof(EngineObject).Assembly;
    public static Type[] GetVantrelEngineTypes() => GetVantrelEngineAssembly().GetTypes();
    public static Type[] GetAllVantrelEngineTypes() => GetVantrelEngineTypes();
    /// <summary>
    /// Contains the type itself if the engine declares it, and abstract types and interfaces too,
    /// unlike GetChildren and GetConcreteChildren.
    /// </summary>
    public static Type[] GetAllVantrelEngineTypesOf(Type type) => [.. GetVantrelEngineTypes().Where(t => IsA(t, type))];
    public static Type[] GetAllVantrelEngineTypesOf<T>() => GetAllVantrelEngineTypesOf(typeof(T));

    // ---- creating objects ----

    public static object? ActivatorInstance(Type type) => Activator.CreateInstance(type);
    public static T ActivatorInstance<T>(Type type) => (T)ActivatorInstance(type)!;
    public static object? GetDefaultValue(Type type) => type.IsValueType ? ActivatorInstance(type) : null;
    public static object? GetDefaultValueEmptyIfString(Type type) => type == typeof(string) ? "" : GetDefaultValue(type);
    /// <summary>
    /// Finds only a public constructor; null if it is private or, as with many structs, not
    /// declared.
    /// </summary>
    public static ConstructorInfo? GetEmptyConstructor(Type type) => type.GetConstructor([]);

    /// <summary>If there is no constructor that works, returns an object whose constructor was never run.</summary>
    public static object? NewObjectOfType(Type type)
    {
        // An exception thrown inside the constructor lands here as well, not only a missing
        // constructor. The fallback object has all fields zero or null, since field initialisers
        // didn't run either. For abstract types, interfaces and string the fallback throws too.
        try
        {
            return ActivatorInstance(type);
        }
        catch (Exception)
        {
            return System.Runtime.CompilerServices.RuntimeHelpers.GetUninitializedObject(type);
        }
    }
}
