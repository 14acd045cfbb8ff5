namespace Streethaul.Engine;

/// <summary>Finds scene objects by name without searching the scenes.</summary>
sealed class NameIndex
{
    readonly Dictionary<string, List<SceneObject>> byName = [];

    public void Add(string name, SceneObject o)
    {
        if (!byName.TryGetValue(name, out var list))
            byName[name] = list = [];
        list.Add(o);
    }

    public void Remove(string name, SceneObject o)
    {
        if (!byName.TryGetValue(name, out var list))
            return;
        // PERF: searched from the end, since a scene creates many objects of the same name, and mostly
        // replaces those that it has just created.
        int index = list.LastIndexOf(o);
        if (index >= 0)
            list.RemoveAt(index);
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
