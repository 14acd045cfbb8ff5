using System.Collections.Concurrent;
using System.Reflection;

namespace Streethaul.Engine;

/// <summary>
/// Components are made without arguments, so nothing forces a scene to fill their fields. This finds those that are empty although their
/// type doesn't allow null. Private ones don't count, nor properties with a private setter: a component fills them itself.
/// </summary>
static class ForgottenFields
{
    const BindingFlags Declared = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    static readonly ConcurrentDictionary<Type, Needed[]> neededByType = [];

    readonly record struct Needed(string Name, FieldInfo Field);

    /// <summary>"Class.Field of 'Object'" for each, also on objects that are switched off.</summary>
    public static List<string> In(IEnumerable<SceneObject> roots)
    {
        List<string> found = [];
        foreach (var component in roots.SelectMany(o => o.GetInChildren<Component>(includeInactive: true)))
            foreach (var (name, field) in neededByType.GetOrAdd(component.GetType(), FindNeeded))
                if (field.GetValue(component) is null)
                    found.Add($"{component.GetType().Name}.{name} of '{component.Object.Name}'");
        return found;
    }

    static Needed[] FindNeeded(Type type)
    {
        var nullability = new NullabilityInfoContext();
        List<Needed> needed = [];
        for (var declaring = type; declaring != typeof(Component); declaring = declaring.BaseType!)
        {
            foreach (var field in declaring.GetFields(Declared))
                if (field is { IsPrivate: false, IsFamily: false, FieldType.IsValueType: false } && IsNeeded(nullability.Create(field)))
                    needed.Add(new(field.Name, field));
            foreach (var property in declaring.GetProperties(Declared))
                if (property is { SetMethod: { IsPrivate: false, IsFamily: false }, PropertyType.IsValueType: false }
                    && StoreOf(property) is { } field && IsNeeded(nullability.Create(property)))
                    needed.Add(new(property.Name, field));
        }
        return [.. needed];
    }

    static bool IsNeeded(NullabilityInfo info) => info.WriteState == NullabilityState.NotNull;

    /// <summary>None for a property with code of its own. Reading that could do anything.</summary>
    static FieldInfo? StoreOf(PropertyInfo property) => property.DeclaringType!.GetField($"<{property.Name}>k__BackingField", Declared);
}
