/*
 * Records the value and the enabled state of each component of each entity, so that two states of
 * a world can be compared. The constructor walks through all entities and reads each component
 * through a delegate, since its type is known only at run time. DifferencesTo then compares two
 * such records by entity and type.
 */
using System.Collections;
using System.Reflection;
using Streethaul.Entities;

namespace Streethaul.Tests.Sim;

/// <summary>A snapshot of all entities of a world, with their components.</summary>
sealed class CopiedEntities
{
    delegate object? Reader(Entity entity);

    /// <summary>
    /// Found by name, so a second non-public instance method called Read would make this lookup
    /// ambiguous and throw.
    /// </summary>
    static readonly MethodInfo read = typeof(CopiedEntities).GetMethod(nameof(Read), BindingFlags.Instance | BindingFlags.NonPublic)!;

    readonly EntityManager entities;
    readonly Dictionary<ComponentType, Reader> readers = [];
    readonly Dictionary<(Entity Entity, ComponentType Type), object?> values = [];

    public CopiedEntities(EntityManager entities)
    {
        this.entities = entities;
        foreach (var entity in entities.All())
            foreach (var type in entities.TypesOf(entity))
                values.Add((entity, type), ReaderOf(type)(entity));
    }

    /// <summary>Returns the types of components that differ.</summary>
    public string[] DifferencesTo(CopiedEntities other)
    {
        var missing = values.Keys.Except(other.values.Keys).Concat(other.values.Keys.Except(values.Keys));
        // Structural comparison looks into the arrays that Read returns; plain Equals would
        // compare their references and report each component as changed.
        var changed = values.Keys.Where(key => other.values.TryGetValue(key, out var value)
            && !StructuralComparisons.StructuralEqualityComparer.Equals(values[key], value));
        return [.. missing.Concat(changed).Select(key => key.Type.ToString()!).Distinct()];
    }

    Reader ReaderOf(ComponentType type)
    {
        if (!readers.TryGetValue(type, out var reader))
            readers.Add(type, reader = read.MakeGenericMethod(type.Type).CreateDelegate<Reader>(this));
        return reader;
    }

    object? Read<T>(Entity entity)
    {
        var value = entities.Read<T>(entity);
        var isBuffer = typeof(T).IsGenericType && typeof(T).GetGenericTypeDefinition() == typeof(DynamicBuffer<>);
        // A buffer is copied to an array, so that its elements are compared one by one. The
        // dynamic cast lets the runtime find the element type for ElementsOf.
        return new object?[] { entities.IsEnabled<T>(entity), isBuffer ? ElementsOf((dynamic)value!) : value };
    }

    static T[] ElementsOf<T>(DynamicBuffer<T> buffer) => buffer.AsSpan().ToArray();
}
