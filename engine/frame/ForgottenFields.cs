using System.Collections.Concurrent;
using System.Reflection;

namespace Streethaul.Engine;

/// <summary>
/// Finds fields that a scene forgot to fill: those that are null although their type doesn't allow it. Components are created without
/// arguments, so the compiler can't check this. Private and protected fields and setters don't count, since the component fills those
/// itself.
/// </summary>
static class ForgottenFields
{
    const BindingFlags Declared = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    static readonly ConcurrentDictionary<Type, Needed[]> neededByType = [];

    readonly record struct Needed(string Name, FieldInfo Field);

    /// <summary>Lists each forgotten field as "Class.Field of 'Object'", also those of inactive objects.</summary>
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

    /// <summary>
    /// The property's hidden field. Null if the property has code of its own, since running that could have side effects.
    /// </summary>
    static FieldInfo? StoreOf(PropertyInfo property) => property.DeclaringType!.GetField($"<{property.Name}>k__BackingField", Declared);
}
