namespace Streethaul.Util;

// Creating scene objects in the running scene, changing their parents, and destroying them.
public static partial class ZVUtils
{
    const string EmptyName = "__Empty";

    static Scene Scene => Host.Current?.ActiveScene ?? throw new InvalidOperationException("No scene is loaded.");

    /// <summary>A shared empty object, which is created on first use.</summary>
    public static SceneObject EmptyGO => Host.Current?.Find(EmptyName, includeInactive: true) ?? CreateGo(EmptyName);

    /// <summary>The object is created at the origin of its parent.</summary>
    public static SceneObject CreateGo(string name, Transform? parent = null) =>
        parent is not null && parent.Object.Exists() ? parent.Object.Scene.Create(name, parent.Object) : Scene.Create(name);

    /// <param name="setParent">Puts the new object into the hierarchy.</param>
    public static SceneObject AddRelative(SceneObject from, string name, Action<Transform> setParent)
    {
        var made = from.Scene.Create(name);
        setParent(made.Transform);
        return made;
    }

    public static SceneObject AddChild(SceneObject parent, string name) =>
        AddRelative(parent, name, t => SetParentAndReset(t, parent.Transform));

    /// <summary>Creates an object without a parent, and moves the child below it.</summary>
    public static SceneObject AddParent(SceneObject child, string name) =>
        AddRelative(child, name, t => SetParentAndReset(child.Transform, t));

    public static void SetParent(SceneObject o, Transform parent) => o.Transform.SetParent(parent);

    public static void DestroyAllChildren(Transform t)
    {
        foreach (var child in t.Children)
            child.Object.Destroy();
    }

    /// <summary>Destroys all active objects below this one that the predicate accepts, children before their parents.</summary>
    public static void ClearChildren(SceneObject o, Predicate<SceneObject>? predicate = null)
    {
        var below = Subtree(o.Transform, includeInactive: false).Skip(1).Reverse().ToArray();
        foreach (var t in below)
            if (predicate?.Invoke(t.Object) ?? true)
                Destroy(t.Object);
    }

    /// <summary>Destroys all components that the predicate accepts, except for the rectangle of a widget.</summary>
    public static void ClearComponents(SceneObject o, Predicate<Component>? predicate = null)
    {
        foreach (var component in o.Components.Reverse().ToArray())
            if (component is not RectTransform && (predicate?.Invoke(component) ?? true))
                component.Destroy();
    }

    /// <summary>The object itself and everything below it, parents before their children.</summary>
    static IEnumerable<Transform> Subtree(Transform root, bool includeInactive)
    {
        if (!includeInactive && !root.Object.IsActiveInHierarchy)
            yield break;
        yield return root;
        foreach (var child in root.Children)
            foreach (var t in Subtree(child, includeInactive))
                yield return t;
    }
}
