using System.Numerics;
using Jitter2.Collision.Shapes;

namespace Streethaul.Engine;

/// <summary>
/// A shape that other objects collide with. It belongs to the <see cref="Body"/> on its object or above it. Without one it doesn't move; if
/// code moves it anyway, call <see cref="PhysicsWorld.Sync"/>.
/// </summary>
public abstract class Collider : Component
{
    bool isTrigger;

    /// <summary>A trigger stops nothing. It only reports the colliders that enter it.</summary>
    public bool IsTrigger { get => isTrigger; set => Set(ref isTrigger, value); }

    /// <summary>False disables the collider: nothing collides with it.</summary>
    public bool IsOn
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            Changed();
        }
    } = true;

    /// <summary>The smallest box round the shape, in the object's space.</summary>
    public abstract Bounds Bounds { get; }

    /// <summary>The body to which this collider belongs, or null if it doesn't move.</summary>
    public Body? Body => Object.GetInParents<Body>();

    /// <summary>The colliders that pass through this one, or null.</summary>
    internal HashSet<Collider>? Ignored { get; private set; }

    /// <summary>Lets the two colliders pass through each other, or makes them collide again.</summary>
    public void Ignore(Collider other, bool ignore = true)
    {
        if (ignore)
        {
            (Ignored ??= []).Add(other);
            (other.Ignored ??= []).Add(this);
        }
        else
        {
            Ignored?.Remove(other);
            other.Ignored?.Remove(this);
        }
    }

    /// <summary>The collider's data in the physics world. Null while it is disabled, or before it has been added.</summary>
    internal IColliderEntry? Entry { get; set; }
    internal bool IsQueued { get; set; }
    internal int SeenVersion { get; set; }
    internal int StandingIndex { get; set; } = -1;

    /// <summary>Creates the shape in its own space, including the scale. Null if there is nothing to collide with.</summary>
    internal abstract RigidBodyShape? MakeShape(Vector3 scale);

    /// <summary>The position and rotation of the shape in the object's space.</summary>
    internal virtual (Vector3 Offset, Quaternion Turn) Placement => (Vector3.Zero, Quaternion.Identity);

    /// <summary>Applies a change. Call it after changing the object's layer; changes of size or mesh call it themselves.</summary>
    public void Changed()
    {
        if (Object is { IsDestroyed: false })
            PhysicsWorld.Of(Host).Colliders.Queue(this);
    }

    private protected void Set<T>(ref T setting, T value)
    {
        setting = value;
        Changed();
    }

    protected internal override void Attached() => Changed();
    protected internal override void ActivityChanged(bool active) => Changed();

    protected internal override void Detached()
    {
        PhysicsWorld.Of(Host).Colliders.Remove(this);
        if (Ignored is null)
            return;
        foreach (var other in Ignored)
            other.Ignored!.Remove(this);
    }
}
