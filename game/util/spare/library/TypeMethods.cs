/*
 * Selects methods by return type and parameter types, either exactly or by assignability.
 * GetMethods searches a type's own methods, while GetExtensionMethods goes through all types of
 * the given assemblies and also checks the extended type with Extends. Both compare parameters
 * through Takes; for extension methods GetActualParams first removes the "this" parameter, so
 * callers describe the parameters as they appear in a call.
 */
using System.Reflection;

namespace Streethaul.Util;

// Finding methods by their parameters and return type. Extension methods are found, too.
public static partial class ZVUtils
{
    /// <summary>
    /// Passes no arguments, so the method must take none. The target may be null for a static
    /// method, and exceptions from inside arrive wrapped in a TargetInvocationException.
    /// </summary>
    public static object? Invoke(MethodInfo method, object? target) => method.Invoke(target, null);
    public static bool IsDeclaredIn(MethodInfo method, Type type) => method.DeclaringType == type;
    /// <summary>
    /// C# allows extension methods only in static classes that are neither generic nor nested, so
    /// the attribute is read only for methods in such candidates.
    /// </summary>
    public static bool IsExtensionMethod(MethodInfo method) =>
        method.DeclaringType is { IsSealed: true, IsGenericType: false, IsNested: false } && IsExtension(method);
    public static ParameterInfo[] GetActualParams(MethodInfo method) => method.GetParameters()[(IsExtensionMethod(method) ? 1 : 0)..];

    public static bool AreMethodsEqualForDeclaringType(MethodInfo first, MethodInfo second) => AsDeclared(first) == AsDeclared(second);

    /// <summary>
    /// A method fetched through a derived type isn't equal to the same method fetched through its
    /// declaring type. Looking it up again on the declaring type makes the two comparable; the
    /// parameter types pick the right overload.
    /// </summary>
    static MethodInfo? AsDeclared(MethodInfo method) => method.ReflectedType == method.DeclaringType
        ? method
        : method.DeclaringType!.GetMethod(method.Name, Flags.AllMembers, TypesOf(method.GetParameters()));

    static Type[] TypesOf(ParameterInfo[] parameters) => Array.ConvertAll(parameters, static p => p.ParameterType);

    /// <summary>True if a type other than <see cref="object"/> declares the method.</summary>
    public static bool IsMethodImplemented(Type type, string name, Type[] parameters) =>
        type.GetMethod(name, parameters) is { } method && method.DeclaringType != typeof(object);

    public static MethodInfo? GetMethod(Type type, string name, Type[] parameters, Flags flags) => type.GetMethod(name, flags, parameters);

    /// <param name="parameterTypes">Null for any parameters.</param>
    public static MethodInfo[] GetMethods(Type type, Type returnType, Type[]? parameterTypes, Flags flags, bool exactBinding) =>
        [.. type.GetMethods(flags)
            .Where(m => m.ReturnType == returnType && Takes(TypesOf(m.GetParameters()), parameterTypes, exactBinding))];

    /// <summary>
    /// Lengths are compared before the types are paired. For a method taking object, a given string
    /// passes loosely but fails with exactBinding.
    /// </summary>
    static bool Takes(Type[] own, Type[]? given, bool exactBinding) =>
        given is null || own.Length == given.Length && (exactBinding ? own.SequenceEqual(given) : IsAssignableFrom(own, given));

    public static bool IsAssignableFrom(Type[] to, Type[] from) =>
        Zip(to, from, static (a, b) => a.IsAssignableFrom(b)).All(static fits => fits);

    public static MethodInfo[] GetExtensionMethods(Type forType, Assembly[] assemblies, Type higherType, Type returnType,
        Type[]? parameterTypes, Flags modifiers, bool exactBinding) =>
        [.. assemblies.SelectMany(a => GetExtensionMethods(forType, a, higherType, returnType, parameterTypes, modifiers, exactBinding))];

    /// <summary>
    /// The return type must match exactly even without exactBinding. IsExtensionMethod has to come
    /// first in the condition, since it guarantees that parameter 0 exists.
    /// </summary>
    public static MethodInfo[] GetExtensionMethods(Type forType, Assembly assembly, Type higherType, Type returnType,
        Type[]? parameterTypes, Flags modifiers, bool exactBinding) =>
        [.. assembly.GetTypes().SelectMany(t => t.GetMethods(Flags.Static | modifiers)).Where(m =>
            IsExtensionMethod(m) && m.ReturnType == returnType
            && Extends(m.GetParameters()[0].ParameterType, forType, higherType, exactBinding)
                && Takes(TypesOf(GetActualParams(m)), parameterTypes, exactBinding))];

    /// <summary>
    /// Loosely, a method that extends a base type or interface of forType fits, provided forType is
    /// also a higherType. With exactBinding higherType plays no part.
    /// </summary>
    static bool Extends(Type first, Type forType, Type higherType, bool exactBinding) =>
        exactBinding ? first == forType : first.IsAssignableFrom(forType) && higherType.IsAssignableFrom(forType);
}
