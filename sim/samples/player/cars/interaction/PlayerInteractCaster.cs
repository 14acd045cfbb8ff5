using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Samples;

/// <summary>Tells what stands right in front of the player's character.</summary>
public interface IPlayerInteractCaster
{
    /// <summary>Null while there is nothing.</summary>
    SceneObject? Interactable { get; }
    event Action<SceneObject?> OnCastStateChanged;
    void SwitchEnabledState(bool enabled);
}

/// <summary>Looks for it with a ray, a few times a second.</summary>
public class PlayerInteractCasterBase : SceneComponent, IPlayerInteractCaster
{
    double nextCastTime;

    /// <summary>A mask.</summary>
    public int raycastLayer = Layers.Everything;
    public float castDistance = 1; // metres
    public float castFrequncy = 0.1f; // seconds between two rays

    public virtual SceneObject? Interactable { get; private set; }
    public virtual event Action<SceneObject?> OnCastStateChanged = static _ => { };

    /// <summary>Says nothing, so whatever it sees when it is switched on again is news.</summary>
    public virtual void SwitchEnabledState(bool enabled)
    {
        Enabled = enabled;
        Interactable = null;
    }

    protected override void FixedStep() => CastRay();

    protected virtual bool IsAvailable(SceneObject? obj) => obj is not null;
    protected virtual SceneObject? GetRootFromCollider(SceneObject colliderObj) => colliderObj;
    protected virtual Vector3 GetCastOrigin() => Transform.Position + new Vector3(0, 0.5f, 0);
    protected virtual Vector3 GetCastDirection() => Transform.Forward;

    void CastRay()
    {
        if (Host.Time.Now < nextCastTime)
            return;
        nextCastTime = Host.Time.Now + castFrequncy;
        var seen = PhysicsWorld.Of(Host).Raycast(GetCastOrigin(), GetCastDirection(), castDistance, out var hit, raycastLayer)
            && IsAvailable(hit.Collider?.Object)
            ? GetRootFromCollider(hit.Collider!.Object) : null;
        if (seen == (Interactable.Exists() ? Interactable : null))
            return;
        Interactable = seen;
        OnCastStateChanged(seen);
    }
}
