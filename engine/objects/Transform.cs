using System.Numerics;

namespace Streethaul.Engine;

/// <summary>
/// Position, rotation and scale of a scene object. x is east, y up and z north (left-handed); rotations and
/// matrices are those of System.Numerics.
/// </summary>
public sealed class Transform
{
    readonly List<Transform> children = [];
    Vector3 position, scale = Vector3.One;
    Quaternion rotation = Quaternion.Identity;
    Matrix4x4 world;
    bool isStale = true;

    /// <summary>
    /// PERF: true if the position hasn't been read since it last changed, neither here nor in any object below. A car is moved several
    /// times in a frame, and only the first move has to mark all its parts as changed.
    /// </summary>
    bool isUnread = true;

    int version;

    internal Transform(SceneObject o, Transform? parent)
    {
        Object = o;
        Parent = parent;
        parent?.children.Add(this);
    }

    public SceneObject Object { get; }
    public Transform? Parent { get; private set; }
    public IReadOnlyList<Transform> Children => children;

    /// <summary>The first renderer that draws the object, or null while the object is invisible. It has to be told of every move.</summary>
    internal MeshRenderer? ShownBy;

    /// <summary>Changes whenever the position in the world changes. Compare it to find out cheaply whether an update is needed.</summary>
    public int Version
    {
        get
        {
            for (var t = this; t is { isUnread: true }; t = t.Parent)
                t.isUnread = false;
            return version;
        }
    }

    public Vector3 LocalPosition
    {
        get => position;
        set
        {
            if (position == value)
                return;
            position = value;
            Touch();
        }
    }

    public Quaternion LocalRotation
    {
        get => rotation;
        set
        {
            if (rotation == value)
                return;
            rotation = value;
            Touch();
        }
    }

    public Vector3 LocalScale
    {
        get => scale;
        set
        {
            if (scale == value)
                return;
            scale = value;
            Touch();
        }
    }

    public Matrix4x4 World
    {
        get
        {
            if (!isStale)
                return world;
            var local = Matrix4x4.CreateFromQuaternion(rotation);
            local.X *= scale.X;
            local.Y *= scale.Y;
            local.Z *= scale.Z;
            local.Translation = position;
            world = Parent is null ? local : local * Parent.World;
            isStale = false;
            isUnread = false;
            return world;
        }
    }

    public Vector3 Position
    {
        get => Parent is null ? position : World.Translation;
        set => LocalPosition = Parent is null ? value : Parent.ToLocal(value);
    }

    public Quaternion Rotation
    {
        get => Parent is null ? rotation : Parent.Rotation * rotation;
        set => LocalRotation = Parent is null ? value : Quaternion.Inverse(Parent.Rotation) * value;
    }

    public Vector3 Right => Vector3.Transform(Vector3.UnitX, Rotation);
    public Vector3 Up => Vector3.Transform(Vector3.UnitY, Rotation);
    public Vector3 Forward => Vector3.Transform(Vector3.UnitZ, Rotation);

    public Vector3 ToWorld(Vector3 local) => Vector3.Transform(local, World);

    public Vector3 ToLocal(Vector3 worldPoint) =>
        Matrix4x4.Invert(World, out var inverse) ? Vector3.Transform(worldPoint, inverse) : Vector3.Zero;

    public void Place(Vector3 worldPosition, Quaternion worldRotation)
    {
        Position = worldPosition;
        Rotation = worldRotation;
    }

    public void LookAt(Vector3 target) => Rotation = Rotations.Look(target - Position, Vector3.UnitY);

    /// <summary>
    /// Moves the object below another one, or to the top of the scene. It keeps either its position in the
    /// world or the one relative to its parent.
    /// </summary>
    public void SetParent(Transform? parent, bool keepWorld = true)
    {
        if (parent == Parent)
            return;
        for (var t = parent; t is not null; t = t.Parent)
            if (t == this)
                throw new InvalidOperationException($"'{Object.Name}' can't become its own descendant.");
        var worldPosition = Position;
        var worldRotation = Rotation;
        var wasActive = Object.IsActiveInHierarchy;

        if (Parent is null)
            Object.Scene.Roots.Remove(Object);
        Detach();
        Parent = parent;
        if (parent is null)
            Object.Scene.Roots.Add(Object);
        else
            parent.children.Add(this);
        Touch();
        if (keepWorld)
            Place(worldPosition, worldRotation);

        var isActive = Object.IsActiveInHierarchy;
        if (isActive != wasActive)
            Object.SpreadActivity(isActive);
        TellParentChanged();
    }

    public int SiblingIndex
    {
        get => Siblings.IndexOf(this);
        set
        {
            if (Parent is null)
                return;
            Parent.children.Remove(this);
            Parent.children.Insert(Math.Clamp(value, 0, Parent.children.Count), this);
        }
    }

    List<Transform> Siblings => Parent?.children ?? [.. Object.Scene.Roots.Select(o => o.Transform)];

    internal void Detach()
    {
        Parent?.children.Remove(this);
        Parent = null;
    }

    void TellParentChanged()
    {
        using var below = Object.Scene.Host.ComponentLists.Borrow();
        Object.Collect(below.Items, includeInactive: true);
        foreach (var component in below.Items)
            if (component is SceneComponent { HasWoken: true, IsDestroyed: false } woken)
                woken.Host.Guard(woken, static c => c.ParentChanged());
    }

    void Touch()
    {
        if (isUnread)
            return;
        isUnread = true;
        isStale = true;
        version++;
        ShownBy?.NoteMove();
        foreach (var child in children)
            child.Touch();
    }
}
