/*
 * Walks the scene tree down to children, up to parents, and along paths whose parts are separated
 * by slashes. Searches by name or tag return the first match, or null if there is none, and the
 * GetOrAdd methods create what is missing. The four AtPath methods differ only in the delegates
 * that they pass on: OperateOnRelativeAtPath splits the path and takes one step for each part, and
 * each step starts from the object that the step before returned.
 */
namespace Streethaul.Util;

// Finding scene objects by name, by tag, and by a path such as "door/handle".
public static partial class ZVUtils
{
    // ---- down ----

    public static SceneObject? FindGO(SceneObject o, string childName) => FindGO(o.Transform, childName);

    public static SceneObject? FindGO(Transform t, string childName)
    {
        // Each part is looked up in the object found before it. Once a part is missing, found
        // stays null for the rest of the path.
        var found = t.Object;
        foreach (var part in childName.Split('/'))
            found = found?.Child(part);
        return found;
    }

    /// <summary>
    /// Never returns the starting object itself. Names are compared whole, so a slash has no
    /// special meaning here.
    /// </summary>
    public static SceneObject? GetChild(SceneObject inside, string wanted, bool recursive = false)
    {
        foreach (var child in inside.Transform.Children)
        {
            if (child.Object.Name == wanted)
                return child.Object;
            // The search goes deep before it goes on to the next sibling. If the children are A,
            // which contains X, and then another X, a recursive search for X returns the one
            // inside A.
            if (recursive && GetChild(child.Object, wanted, recursive) is { } deeper)
                return deeper;
        }
        return null;
    }

    public static Transform? GetChild(Transform? t, string childName, bool recursive = false) =>
        t is null ? null : GetChild(t.Object, childName, recursive)?.Transform;

    /// <summary>
    /// With recursive set, a match at any depth prevents the adding. A new object is added to the
    /// parent itself.
    /// </summary>
    public static SceneObject GetOrAddChild(SceneObject parent, string name, bool recursive = false) =>
        GetChild(parent, name, recursive) ?? AddChild(parent, name);

    /// <summary>
    /// Uses the same walk as FindChildRecursive but leaves inactive objects out, so a tagged object
    /// that is inactive isn't found.
    /// </summary>
    public static SceneObject? GetChildWithTag(SceneObject o, string tag) =>
        Subtree(o.Transform, includeInactive: false).FirstOrDefault(t => t.Object.Tag == tag)?.Object;

    /// <summary>Includes the root itself, and inactive objects.</summary>
    public static Transform? FindChildRecursive(Transform root, string childName, bool ignoreCase = false)
    {
        var comparison = ignoreCase ? StringComparison.OrdinalIgnoreCase : StringComparison.Ordinal;
        return Subtree(root, includeInactive: true).FirstOrDefault(t => t.Object.Name.Equals(childName, comparison));
    }

    /// <summary>
    /// Collects the matches into a list at once, which is empty if there are none. Case matters.
    /// </summary>
    public static List<Transform> FindChildrenRecursive(Transform root, string childName) =>
        [.. Subtree(root, includeInactive: true).Where(t => t.Object.Name == childName)];

    /// <param name="includeInactive">Has no effect: inactive children are always returned.</param>
    public static IEnumerable<SceneObject> GetChildren(SceneObject parent, bool includeInactive) => GetChildren(parent);

    public static IEnumerable<SceneObject> GetChildren(SceneObject parent)
    {
        // The number of children is read once, when the enumeration starts. Children added during
        // the loop aren't returned, and none may be removed during it, because the later ones
        // would move to other indices and the last index would no longer exist.
        for (int i = 0, count = parent.Transform.Children.Count; i < count; i++)
            yield return parent.Transform.Children[i].Object;
    }

    // ---- up ----

    public static IEnumerable<SceneObject> EnumerateParentObjects(SceneObject o)
    {
        // Begins with the direct parent and ends with the root. The object itself isn't included.
        // The walk is lazy, so moving the object's parents during a loop changes its course;
        // GetParents takes a snapshot instead.
        for (var t = o.Transform.Parent; t is not null; t = t.Parent)
            yield return t.Object;
    }

    public static SceneObject[] GetParents(SceneObject o) => [.. EnumerateParentObjects(o)];

    /// <summary>
    /// The nearest parent wins if several have this name.
    /// </summary>
    public static SceneObject? GetParent(SceneObject child, string wanted) =>
        EnumerateParentObjects(child).FirstOrDefault(p => p.Name == wanted);

    public static SceneObject GetOrAddParent(SceneObject child, string name) => GetParent(child, name) ?? AddParent(child, name);
    public static string GetParentName(SceneObject source) => source.Transform.Parent?.Object.Name ?? "";

    /// <summary>The names of all parents and of the object, beginning with the root: "truck.cab.door".</summary>
    public static string GetLongName(SceneObject o) => string.Join('.', EnumerateParentObjects(o).Reverse().Append(o).Select(p => p.Name));

    // ---- along a path ----

    public static SceneObject? GetChildAtPath(SceneObject inside, string childPath, bool throwIfNotFound = true) =>
        GetRelativeAtPath(inside, "child", childPath, throwIfNotFound, (name, from) => GetChild(from, name));

    /// <summary>
    /// The path is read upwards: from a door in "truck.cab.door", the path is "cab/truck". A part
    /// may skip levels, because GetParent looks through all parents above the current object, while
    /// each part of a child path must be a direct child.
    /// </summary>
    public static SceneObject? GetParentAtPath(SceneObject from, string parentPath, bool throwIfNotFound = true) =>
        GetRelativeAtPath(from, "parent", parentPath, throwIfNotFound, (name, at) => GetParent(at, name));

    /// <summary>
    /// If only "a" exists, the path "a/b" finds it and then adds "b" to it. Existing parts are
    /// reused, so a second call returns the same object.
    /// </summary>
    public static SceneObject? GetOrAddChildAtPath(SceneObject inside, string childPath) =>
        GetOrAddRelativeAtPath(inside, childPath, (name, from) => GetChild(from, name), (name, from) => AddChild(from, name));

    public static SceneObject? GetOrAddParentAtPath(SceneObject from, string parentPath) =>
        GetOrAddRelativeAtPath(from, parentPath, (name, at) => GetParent(at, name), (name, at) => AddParent(at, name));

    /// <param name="relative">What is searched for, "child" or "parent", for the error message.</param>
    public static SceneObject? GetRelativeAtPath(SceneObject from, string relative, string relativePath, bool throwIfNotFound,
        Func<string, SceneObject, SceneObject?> get) =>
        OperateOnRelativeAtPath(from, relativePath, (_, _, found) => found is null && throwIfNotFound
            ? throw new InvalidOperationException($"{relative} wasn't found at path `{relativePath}`")
            : found, get);

    /// <summary>
    /// Since add supplies an object for each part that get doesn't find, the walk doesn't stop
    /// early as long as add returns one.
    /// </summary>
    public static SceneObject? GetOrAddRelativeAtPath(SceneObject from, string relativePath, Func<string, SceneObject, SceneObject?> get,
        Func<string, SceneObject, SceneObject> add) =>
        OperateOnRelativeAtPath(from, relativePath, (part, current, found) => found ?? add(part, current), get);

    /// <summary>Returns null if the path doesn't lead to another object.</summary>
    public static SceneObject? OperateOnRelativeAtPath(SceneObject inside, string relativePath,
        Func<string, SceneObject, SceneObject?, SceneObject?> operate, Func<string, SceneObject, SceneObject?> get)
    {
        ArgumentNullException.ThrowIfNull(inside);
        // For each part, get searches from the current object and operate decides what becomes the
        // next one: the found object, a new one, null or an exception. After a null, the remaining
        // parts are skipped and the result is null.
        var current = inside;
        foreach (var part in relativePath.Split('/'))
            if (current is not null)
                current = operate(part, current, get(part, current));
        return current == inside ? null : current;
    }
}
