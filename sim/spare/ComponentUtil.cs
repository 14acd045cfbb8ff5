using System.Reflection;

namespace Streethaul.Sim;

/// <summary>Reads and copies the fields of components of any type.</summary>
public static class ComponentUtil
{
    const BindingFlags Declared =
        BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Instance | BindingFlags.Static | BindingFlags.DeclaredOnly;

    static readonly MethodInfo add = typeof(ComponentUtil).GetMethod(nameof(AddCopy), Declared)!;

    /// <summary>Lists the type's own fields first, then those of its base types.</summary>
    public static IEnumerable<FieldInfo> GetAllFields(Type? type) =>
        type is null ? [] : type.GetFields(Declared).Concat(GetAllFields(type.BaseType));

    /// <summary>
    /// Copies a component to another object. If that object already has a component of exactly this type, only the values are copied.
    /// </summary>
    public static T CopyComponent<T>(T original, SceneObject destination) where T : Component
    {
        var type = original.GetType();
        if (destination.Components.FirstOrDefault(component => component.GetType() == type) is not T known)
            return (T)add.MakeGenericMethod(type).Invoke(null, [original, destination])!;
        CopyValues(original, known);
        return known;
    }

    static T AddCopy<T>(T original, SceneObject destination) where T : Component, new() =>
        destination.Add<T>(copy => CopyValues(original, copy));

    /// <summary>The engine's private fields connect a component with its own object and, for example, with the physics.</summary>
    static bool IsOfEngine(FieldInfo field) => field.DeclaringType!.Assembly == typeof(EngineObject).Assembly;

    static void CopyValues(Component original, Component copy)
    {
        var type = original.GetType();
        foreach (var field in GetAllFields(type))
            if (!field.IsStatic && (field.IsPublic || !IsOfEngine(field)))
                field.SetValue(copy, field.GetValue(original));
        foreach (var property in type.GetProperties())
            if (property is { GetMethod.IsPublic: true, SetMethod: { IsPublic: true, IsStatic: false } })
                property.SetValue(copy, property.GetValue(original));
    }
}
