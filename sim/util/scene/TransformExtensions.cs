namespace Streethaul.Sim;

public static class TransformExtensions
{
    public static Vector3 FlatPosition(this Transform transform) => transform.Position.Flat();

    /// <summary>Finds a descendant by its path, such as "Roads/Signs". Missing objects are created if asked for.</summary>
    public static Transform? GetChild(this Transform root, string? createPath, bool autoCreateDirectory = false)
    {
        var current = root;
        foreach (var name in (createPath ?? "").Trim().Split('/', StringSplitOptions.RemoveEmptyEntries))
        {
            var child = current.Object.Child(name);
            if (child is null && !autoCreateDirectory)
                return null;
            current = (child ?? current.Object.Scene.Create(name, current.Object)).Transform;
        }
        return current;
    }

    public static void TryToSwitchActiveState(this SceneObject o, bool newState) => o.SetActive(newState);

    /// <summary>Destroys all children immediately.</summary>
    public static void ClearChilds(this Transform? parent)
    {
        while (parent is { Children: [var first, ..] })
            first.Object.DestroyNow();
    }

    /// <summary>Whether the second object is a descendant of the first.</summary>
    public static bool IsChild(this SceneObject? parent, SceneObject child)
    {
        for (var above = child.Transform.Parent; above is not null; above = above.Parent)
            if (above.Object == parent)
                return true;
        return false;
    }
}
