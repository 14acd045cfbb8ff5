namespace Streethaul.Engine;

/// <summary>A named object in a scene, with a position, components and child objects.</summary>
public sealed class SceneObject : EngineObject
{
    readonly List<Component> components = [];
    bool isActive = true;
    string name;
    LinkedListNode<SceneObject> placeInNames;
    int layer;

    /// <summary>Whether the object's scene or template is still being filled. No component wakes before that has ended.</summary>
    internal bool IsBeingBuilt;

    /// <summary>The object's rectangle if it belongs to the interface, otherwise null.</summary>
    internal RectTransform? Rect;

    internal SceneObject(Scene scene, string name, SceneObject? parent, bool building)
    {
        Register();
        Scene = scene;
        this.name = name;
        IsBeingBuilt = building;
        layer = parent?.Layer ?? 0;
        Transform = new Transform(this, parent?.Transform);
        if (parent is null)
            scene.Roots.Add(this);
        placeInNames = scene.Host.Names.Add(name, this);
    }

    public string Name
    {
        get => name;
        set
        {
            if (name == value)
                return;
            Scene.Host.Names.Remove(name, placeInNames);
            name = value;
            placeInNames = Scene.Host.Names.Add(name, this);
        }
    }

    /// <summary>The object's layer, a number from <see cref="Layers"/>.</summary>
    public int Layer
    {
        get => layer;
        set
        {
            if (layer == value)
                return;
            layer = value;
            foreach (var component in components)
                component.LayerChanged();
        }
    }

    public string Tag = "";
    public Transform Transform { get; }
    public Scene Scene { get; internal set; }

    /// <summary>The components in the order in which they were added.</summary>
    public IReadOnlyList<Component> Components => components;

    public bool IsActive => isActive;

    public bool IsActiveInHierarchy
    {
        get
        {
            for (var o = this; o is not null; o = o.Transform.Parent?.Object)
                if (!o.isActive)
                    return false;
            return !IsDestroyed;
        }
    }

    public void SetActive(bool value)
    {
        if (isActive == value || IsDestroyed)
            return;
        isActive = value;
        if (Transform.Parent is null || Transform.Parent.Object.IsActiveInHierarchy)
            SpreadActivity(value);
    }

    internal void SpreadActivity(bool active)
    {
        if (IsBeingBuilt)
            return;
        using var affected = Scene.Host.ComponentLists.Borrow();
        Collect(affected.Items, includeInactive: false);
        foreach (var component in affected.Items)
            if (!component.IsDestroyed)
                component.ActivityChanged(active);
        foreach (SceneComponent component in KeepScriptedInOrder(affected.Items))
        {
            if (active)
                component.SwitchOn();
            else
                component.SwitchOff(stopRoutines: true);
        }
    }

    internal void Collect(List<Component> into, bool includeInactive)
    {
        into.AddRange(components);
        for (var i = 0; i < Transform.Children.Count; i++)
        {
            var child = Transform.Children[i].Object;
            if (includeInactive || child.isActive)
                child.Collect(into, includeInactive);
        }
    }

    /// <summary>
    /// Keeps the components that have callbacks, and sorts them by Order. Nearly all have the same Order, so an insertion sort is fast. It
    /// also keeps the sequence of equal ones.
    /// </summary>
    static List<Component> KeepScriptedInOrder(List<Component> all)
    {
        all.RemoveAll(static component => component is not SceneComponent);
        for (var i = 1; i < all.Count; i++)
            for (var j = i; j > 0 && ((SceneComponent)all[j - 1]).Order > ((SceneComponent)all[j]).Order; j--)
                (all[j - 1], all[j]) = (all[j], all[j - 1]);
        return all;
    }

    /// <summary>
    /// Adds a component. <paramref name="setUp"/> sets its fields before it wakes. If the object is active and no longer being built, the
    /// component wakes before this method returns.
    /// </summary>
    public T Add<T>(Action<T>? setUp = null) where T : Component, new()
    {
        var component = new T { Object = this };
        components.Add(component);
        setUp?.Invoke(component);
        component.Attached();
        if (!IsBeingBuilt && component is SceneComponent scripted && IsActiveInHierarchy)
            scripted.SwitchOn();
        return component;
    }

    public T? Get<T>() where T : class
    {
        foreach (var component in components)
            if (component is T found && !component.IsDestroyed)
                return found;
        return null;
    }

    public T GetOrAdd<T>() where T : Component, new() => Get<T>() ?? Add<T>();

    /// <summary>Finds components on this object and then on all objects below it, in the order of the hierarchy.</summary>
    public IEnumerable<T> GetInChildren<T>(bool includeInactive = false) where T : class
    {
        // PERF: one loop with a stack. An iterator for each object used more memory than everything that was found.
        Stack<SceneObject>? waiting = null;
        for (var o = this; o is not null; o = waiting is { Count: > 0 } ? waiting.Pop() : null)
        {
            if (!includeInactive && !o.IsActiveInHierarchy)
                continue;
            foreach (var component in o.components)
                if (component is T found && !component.IsDestroyed)
                    yield return found;
            var children = o.Transform.Children;
            for (var i = children.Count - 1; i >= 0; i--)
                (waiting ??= new()).Push(children[i].Object);
        }
    }

    public T? GetInParents<T>() where T : class
    {
        for (var o = this; o is not null; o = o.Transform.Parent?.Object)
            if (o.Get<T>() is { } found)
                return found;
        return null;
    }

    /// <summary>The direct child with this name, active or not. A slash in the name has no special meaning.</summary>
    public SceneObject? Child(string childName)
    {
        foreach (var child in Transform.Children)
            if (child.Object.Name == childName)
                return child.Object;
        return null;
    }

    /// <summary>Destroys the object at the end of the frame.</summary>
    public void Destroy() => Scene.Host.DestroyAtFrameEnd(this);

    public void DestroyNow()
    {
        if (IsDestroyed)
            return;
        foreach (var child in Transform.Children.ToArray())
            child.Object.DestroyNow();
        foreach (var component in components.ToArray())
            component.DestroyNow();
        if (Transform.Parent is null)
            Scene.Roots.Remove(this);
        Transform.Detach();
        Scene.Host.Names.Remove(name, placeInNames);
        MarkDestroyed();
    }

    /// <summary>
    /// Moves the object with all below it to the lasting scene, so that it stays when another scene replaces the current one.
    /// </summary>
    public void Outlast()
    {
        Transform.SetParent(null);
        Scene.Roots.Remove(this);
        EnterScene(Scene.Host.LastingScene);
        Scene.Roots.Add(this);
    }

    void EnterScene(Scene scene)
    {
        Scene = scene;
        foreach (var child in Transform.Children)
            child.Object.EnterScene(scene);
    }

    internal void Forget(Component component) => components.Remove(component);
}
