using System.Collections;
using System.Reflection;

namespace Streethaul.Util;

/// <summary>
/// Marks a field that <see cref="ReferenceFinder"/> fills with a component of the child object that has the field's name.
/// </summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class FindMeAttribute : Attribute
{
    /// <summary>
    /// Name to use instead of the field's. "this" stands for the component's own object, and "T" for that object and all below it.
    /// </summary>
    public string OverrideName = "";

    /// <summary>A list or an array is filled only from objects whose names begin with this.</summary>
    public string Prefix = "";

    /// <summary>If true, the child object may also lie below the direct children.</summary>
    public bool Recursive;
}

/// <summary>Fills a component's marked fields with components of its child objects.</summary>
public static class ReferenceFinder
{
    /// <summary>Returns true if a field has changed.</summary>
    public static bool FindReferences(Component target, Type type, bool log)
    {
        var hasChanged = false;
        var notes = new List<string>();
        foreach (var field in type.GetFields(BindingFlags.Public | BindingFlags.Instance))
        {
            if (field.GetCustomAttribute<FindMeAttribute>() is not { } mark || !TryFind(target.Object, field, mark, notes, out var found))
                continue;
            if (found is null)
                notes.Add($"No reference found for: {field.Name}\n");
            hasChanged |= !AreSame(field.GetValue(target), found);
            field.SetValue(target, found);
        }
        if (log && notes.Count > 0)
            Log.Error("FastFinder completed with ERRORS:\n" + string.Concat(notes));
        return hasChanged;
    }

    /// <summary>Returns false for a field that can't hold components.</summary>
    static bool TryFind(SceneObject own, FieldInfo field, FindMeAttribute mark, List<string> notes, out object? found)
    {
        found = null;
        var name = mark.OverrideName == "" ? field.Name : mark.OverrideName;
        if ((name is "this" or "T" ? own : ZVUtils.GetChild(own, name, mark.Recursive)) is not { } place)
            return true;
        var isList = ZVUtils.IsIList(field.FieldType);
        var wanted = isList ? field.FieldType.GetSequenceElementType()! : field.FieldType;
        if (!ZVUtils.IsA<Component>(wanted))
        {
            notes.Add($"{(isList ? "Unsupported array/list: " : "Unsupported field: ")}{field.FieldType.Name} {field.Name}\n");
            return false;
        }
        var components = (isList || name == "T" ? place.GetInChildren<Component>(includeInactive: true) : place.Components)
            .Where(wanted.IsInstanceOfType);
        found = isList ? Collect(field.FieldType, wanted,
            [.. components.Where(c => ZVUtils.IsPrefix(c.Object.Name, mark.Prefix))]) : components.FirstOrDefault();
        return true;
    }

    static object Collect(Type collection, Type element, Component[] components)
    {
        var array = Array.CreateInstance(element, components.Length);
        components.CopyTo(array, 0);
        return collection.IsArray ? array : Activator.CreateInstance(collection, [array])!;
    }

    static bool AreSame(object? old, object? found) =>
        old is IEnumerable some && found is IEnumerable others ? some.Cast<object>().SequenceEqual(others.Cast<object>()) : old == found;
}
