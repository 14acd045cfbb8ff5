namespace Streethaul.Engine;

/// <summary>
/// Finds scene objects by name without searching the scenes. Thousands may have the same name, so each object remembers its place in the
/// list, and nothing is searched when it is removed.
/// </summary>
sealed class NameIndex
{
    readonly Dictionary<string, LinkedList<SceneObject>> byName = [];

    /// <returns>The object's place, for <see cref="Remove"/>.</returns>
    public LinkedListNode<SceneObject> Add(string name, SceneObject o)
    {
        if (!byName.TryGetValue(name, out var list))
            byName[name] = list = [];
        return list.AddLast(o);
    }

    public void Remove(string name, LinkedListNode<SceneObject> place)
    {
        if (place.List is not { } list)
            return;
        list.Remove(place);
        if (list.Count == 0)
            byName.Remove(name);
    }

    public SceneObject? Find(string name, bool includeInactive)
    {
        if (!byName.TryGetValue(name, out var list))
            return null;
        foreach (var o in list)
            if (includeInactive || o.IsActiveInHierarchy)
                return o;
        return null;
    }
}
