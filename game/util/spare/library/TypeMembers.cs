/*
 * Looks up members through reflection and reads their types, accessors and attributes.
 * CacheMembers has to run first: CachedGetMember, GetAllUserTypesOf and GetAllTypesOf call
 * delegates that it creates, and fail with a null reference before that. GetAllMembers climbs from
 * a type to its bases, and GetMembers and both forms of GetMemberFromAll build on it. The
 * attribute helpers don't search base types unless the caller asks for it.
 */
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Streethaul.Util;

// Finding members of types, and reading their properties and attributes.
public static partial class ZVUtils
{
    /// <summary>
    /// GetAllMembers visits each base type itself, so DeclaredOnly keeps inherited members from
    /// appearing once more at every level. Asking each type separately also finds the private
    /// members of base types, which reflection doesn't report through a derived type.
    /// </summary>
    const BindingFlags Declared =
        BindingFlags.DeclaredOnly | BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic;

    // ---- cached look-ups ----

    /// <summary>Null until <see cref="CacheMembers"/> has been called.</summary>
    public static Func<Type, List<MemberInfo>>? CachedGetMembers;
    /// <summary>
    /// Gives the types found by GetOwnTypes, thus without those of the engine.
    /// </summary>
    public static Func<Type[]?>? CachedGetRuntimeTypes;
    static Func<(Type, string), MemberInfo?>? _cachedGetMember;

    public static void CacheMembers()
    {
        CachedGetMembers = Memoize<Type, List<MemberInfo>>(static type => [.. GetMembers(type)]);
        CachedGetRuntimeTypes = Memoize(GetOwnTypes);
        // With overloads, the first one that reflection returns stands for the name; null means
        // there is no such member.
        _cachedGetMember = Memoize<(Type Type, string Name), MemberInfo?>(static key =>
            key.Type.GetMember(key.Name, Flags.StaticInstanceAnyVisibility).FirstOrDefault());
    }

    public static MemberInfo? CachedGetMember(Type objType, string memberName) => _cachedGetMember!((objType, memberName));
    /// <summary>
    /// The type itself is in the result if it belongs to the game, and so are abstract types and
    /// interfaces.
    /// </summary>
    public static Type[] GetAllUserTypesOf(Type type) => [.. CachedGetRuntimeTypes!()!.Where(t => IsA(t, type))];
    public static Type[] GetAllUserTypesOf<T>() => GetAllUserTypesOf(typeof(T));
    /// <summary>
    /// Types of the game come first, then those of the engine; Union drops duplicates.
    /// </summary>
    public static Type[] GetAllTypesOf(Type type) => [.. GetAllUserTypesOf(type).Union(GetAllVantrelEngineTypesOf(type))];
    public static Type[] GetAllTypesOf<T>() => GetAllTypesOf(typeof(T));

    // ---- members ----

    public static IEnumerable<MemberInfo> GetMembers(Type type) => GetAllMembers(type);

    /// <summary>Includes the members of base types up to <paramref name="peak"/>, which itself is left out.</summary>
    public static IEnumerable<MemberInfo> GetAllMembers(Type? type, Type? peak = null, BindingFlags flags = Declared) =>
        type is null || type == (peak ?? typeof(object)) ? [] : type.GetMembers(flags).Concat(GetAllMembers(type.BaseType, peak, flags));

    /// <summary>
    /// The most derived type is searched first, so an override or a hiding member wins over the one
    /// in the base. Flags without DeclaredOnly bring in inherited members at the first level,
    /// including those of the peak.
    /// </summary>
    public static MemberInfo? GetMemberFromAll(Type type, string memberName, Type peak, BindingFlags flags) =>
        GetAllMembers(type, peak, flags).FirstOrDefault(m => m.Name == memberName);

    /// <summary>
    /// Ends the search below the framework class the type derives from, so members declared by
    /// SceneComponent or AssetRecord aren't found. Asking for SceneComponent itself gives null,
    /// because the walk is over before it starts.
    /// </summary>
    public static MemberInfo? GetMemberFromAll(Type type, string memberName, BindingFlags flags) =>
        GetMemberFromAll(
            type,
            memberName,
            IsA<SceneComponent>(type) ? typeof(SceneComponent) : IsA<AssetRecord>(type) ? typeof(AssetRecord) : typeof(object),
            flags);

    /// <param name="includeGenArgMembers">Whether to include members that the other type declares itself.</param>
    public static IEnumerable<MemberInfo> GetMembersBeneath(Type type, Type other, Flags flags, bool includeGenArgMembers = false) =>
        type.GetMembers(flags).Where(m => includeGenArgMembers ? IsA(m.DeclaringType!, other) : m.DeclaringType!.IsSubclassOf(other));

    /// <summary>
    /// An interface has no subclasses in the sense of IsSubclassOf, so with an interface as T
    /// nothing is found unless includeGenArgMembers is true.
    /// </summary>
    public static IEnumerable<MemberInfo> GetMembersBeneath<T>(Type type, Flags flags, bool includeGenArgMembers) =>
        GetMembersBeneath(type, typeof(T), flags, includeGenArgMembers);
    public static IEnumerable<MemberInfo> GetMembersBeneath<T>(Type type, bool includeGenArgMembers) =>
        GetMembersBeneath<T>(type, Flags.AllMembers, includeGenArgMembers);

    /// <summary>
    /// Passes no fallback, so one event, constructor or nested type in the array makes the whole
    /// call throw.
    /// </summary>
    public static Type[] GetMembersTypes(MemberInfo[] members) => Array.ConvertAll(members, static m => GetDataType(m));

    /// <summary>
    /// A method counts by its return type, which is void's own type if it returns nothing.
    /// Constructors aren't MethodInfo and go to the fallback; a fallback that returns null leads to
    /// the exception as well.
    /// </summary>
    public static Type GetDataType(MemberInfo member, Func<MemberInfo, Type>? fallback = null) => member switch
    {
        FieldInfo field => field.FieldType,
        PropertyInfo property => property.PropertyType,
        MethodInfo method => method.ReturnType,
        _ => fallback?.Invoke(member)
            ?? throw new InvalidOperationException("Member is not a field, property, method nor does it have a fallback type"),
    };

    /// <summary>
    /// Reflection has no static mark on a property, so one of its accessors is asked. The argument
    /// true admits non-public accessors, and the setter steps in for write-only properties.
    /// </summary>
    public static bool IsStatic(MemberInfo member) => member switch
    {
        FieldInfo field => field.IsStatic,
        PropertyInfo property => (property.GetGetMethod(true) ?? property.GetSetMethod(true))!.IsStatic,
        MethodBase method => method.IsStatic,
        _ => throw new NotSupportedException($"Unable to determine IsStatic for member {member.Name}.{Environment.NewLine}"
            + $"MemberType was {member.MemberType} but only fields, properties and methods are supported."),
    };

    // ---- properties ----

    public static bool IsIndexer(PropertyInfo property) => property.GetIndexParameters().Length > 0;
    /// <summary>
    /// Private accessors count too, so "{ get; private set; }" passes. "{ get; }" fails, and
    /// IsAutoProperty is therefore false for it.
    /// </summary>
    public static bool CanReadWrite(PropertyInfo property) => property is { CanRead: true, CanWrite: true };

    /// <summary>The compiler stores the value of such a property in a field whose name contains that of the property.</summary>
    public static bool IsAutoProperty(PropertyInfo property) => CanReadWrite(property)
        && property.DeclaringType!
            .GetFields(Flags.StaticInstanceAnyVisibility - Flags.Public)
            .Any(f => f.Name.Contains($"<{property.Name}>"));

    // ---- attributes ----

    public static bool IsDefined(MemberInfo member, Type attribute) => member.IsDefined(attribute, inherit: false);
    /// <summary>
    /// Reflection ignores inherit for properties and events, so it matters for types and methods.
    /// </summary>
    public static bool IsDefined<T>(MemberInfo member, bool inherit = false) where T : Attribute => member.IsDefined(typeof(T), inherit);

    /// <summary>
    /// Looks at the classes of the attributes, not at the list itself: true if one of these classes
    /// is marked with T.
    /// </summary>
    public static bool AnyDefined<T>(IEnumerable<Attribute> attributes) where T : Attribute =>
        attributes.Any(static a => IsDefined<T>(a.GetType()));

    public static Attribute[] GetAttributes(Type type) => GetAttributes<Attribute>(type);
    public static T[] GetAttributes<T>(MemberInfo member) where T : Attribute => [.. member.GetCustomAttributes<T>(inherit: false)];
    public static T? GetAttribute<T>(MemberInfo member) where T : Attribute => GetAttributes<T>(member).FirstOrDefault();
    /// <summary>
    /// OfType also accepts attributes derived from T; the first in the given order wins.
    /// </summary>
    public static T? GetAttribute<T>(IEnumerable<Attribute> attributes) where T : Attribute => attributes.OfType<T>().FirstOrDefault();

    public static IEnumerable<T> GetCustomAttributes<T>(Type type, bool inherit = false) where T : Attribute =>
        type.GetCustomAttributes<T>(inherit);

    public static T? GetCustomAttribute<T>(Type type, bool inherit = false) where T : Attribute =>
        GetCustomAttributes<T>(type, inherit).FirstOrDefault();

    /// <summary>
    /// The compiler puts this attribute on every method declared with a "this" parameter.
    /// </summary>
    static bool IsExtension(MethodInfo method) => method.IsDefined(typeof(ExtensionAttribute), inherit: false);
}
