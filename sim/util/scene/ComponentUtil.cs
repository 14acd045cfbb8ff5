using System.Reflection;

namespace Streethaul.Sim;

/// <summary>Reads and copies what components hold, whatever their type.</summary>
public static class ComponentUtil
{
    const BindingFlags Declared =
        BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Instance | BindingFlags.Static | BindingFlags.DeclaredOnly;

    /// <summary>What these hold belongs to the object on which a component sits.</summary>
    static readonly Type[] engineTypes = [typeof(SceneComponent), typeof(Component), typeof(EngineObject)];

    static readonly MethodInfo add = typeof(ComponentUtil).GetMethod(nameof(AddCopy), Declared)!;

    /// <summary>The type's own fields, then those of its bases.</summary>
    public static IEnumerable<FieldInfo> GetAllFields(Type? type) =>
        type is null ? [] : type.GetFields(Declared).Concat(GetAllFields(type.BaseType));

    /// <summary>Gives an object a component with the same values. If it has one of exactly that type, that one gets them.</summary>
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

    static void CopyValues(Component original, Component copy)
    {
        var type = original.GetType();
        foreach (var field in GetAllFields(type))
            if (!field.IsStatic && !engineTypes.Contains(field.DeclaringType))
                field.SetValue(copy, field.GetValue(original));
        foreach (var property in type.GetProperties())
            if (property is { GetMethod.IsPublic: true, SetMethod: { IsPublic: true, IsStatic: false } })
                property.SetValue(copy, property.GetValue(original));
    }
}
