using System.Numerics;
using Jitter2.Collision.Shapes;

namespace Streethaul.Engine;

/// <summary>
/// A shape that things run into. Without a <see cref="Body"/> on its object or above it, it stands still; the world then
/// learns of a hand-made move only through <see cref="PhysicsWorld.Sync"/>.
/// </summary>
public abstract class Collider : Component
{
    bool isTrigger;

    /// <summary>Lets everything pass and only reports who came in.</summary>
    public bool IsTrigger
    {
        get => isTrigger;
        set
        {
            isTrigger = value;
            Changed();
        }
    }

    /// <summary>Off, nothing touches it.</summary>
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

    /// <summary>The body that carries this collider, or null for one that stands still.</summary>
    public Body? Body => Object.GetInParents<Body>();

    /// <summary>The colliders that this one passes through; null for none.</summary>
    internal HashSet<Collider>? Ignored { get; private set; }

    /// <summary>Lets these two pass through each other, or meet again.</summary>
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

    /// <summary>What the physics world keeps for this collider; null while it is switched off or not yet taken in.</summary>
    internal IColliderEntry? Entry { get; set; }
    internal bool IsQueued { get; set; }
    internal int SeenVersion { get; set; }
    internal int StandingIndex { get; set; } = -1;

    /// <summary>The shape in its own space, already scaled; null when there is nothing to run into.</summary>
    internal abstract RigidBodyShape? MakeShape(Vector3 scale);

    /// <summary>Where the shape's own space lies in the object's space.</summary>
    internal virtual (Vector3 Offset, Quaternion Turn) Placement => (Vector3.Zero, Quaternion.Identity);

    /// <summary>Call after changing the object's layer while the collider is in use; setting a size or mesh does it by itself.</summary>
    public void Changed()
    {
        if (Object is { IsDestroyed: false })
            PhysicsWorld.Of(Host).Colliders.Queue(this);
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
