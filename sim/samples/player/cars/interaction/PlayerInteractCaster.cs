using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Samples;

/// <summary>Finds the object in front of the player's character.</summary>
public interface IPlayerInteractCaster
{
    /// <summary>The object in front of the character; null if there is none.</summary>
    SceneObject? Interactable { get; }
    event Action<SceneObject?> OnCastStateChanged;
    void SwitchEnabledState(bool enabled);
}

/// <summary>Finds the object in front of the player's character by a raycast, several times a second.</summary>
public class PlayerInteractCasterBase : SceneComponent, IPlayerInteractCaster
{
    double nextCastTime;

    /// <summary>The layers of the objects that can be found, as a mask.</summary>
    public int raycastLayer = Layers.Everything;
    public float castDistance = 1; // metres
    public float castFrequncy = 0.1f; // seconds between two rays

    public virtual SceneObject? Interactable { get; private set; }
    public virtual event Action<SceneObject?> OnCastStateChanged = static _ => { };

    /// <summary>
    /// Forgets the present object without an event. After enabling, the event is therefore raised again, even for the same object.
    /// </summary>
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
        var found = PhysicsWorld.Of(Host).Raycast(GetCastOrigin(), GetCastDirection(), castDistance, out var hit, raycastLayer)
            && IsAvailable(hit.Collider?.Object)
            ? GetRootFromCollider(hit.Collider!.Object) : null;
        if (found == Interactable)
            return;
        Interactable = found;
        OnCastStateChanged(found);
    }
}
