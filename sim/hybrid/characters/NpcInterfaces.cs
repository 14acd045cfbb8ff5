namespace Streethaul.Sim.Hybrid;

/// <summary>A pedestrian or other character that a scene object shows.</summary>
public interface INpcEntity : IHybridEntityRef
{
    /// <summary>Raised when the character's scene object is switched off.</summary>
    event Action<INpcEntity> OnDisableCallback;
}

/// <summary>How a scene object reacts when the character that it shows is hit.</summary>
public interface INpcHitReaction
{
    event Action OnDeathEffectFinished;

    void HandleHitReaction(Vector3 point, Vector3 forceDirection, int damageType) => HandleHitReaction(point, forceDirection);
    void HandleHitReaction(Vector3 point, Vector3 forceDirection);
    void ActivateDeathEffect(Vector3 forceDirection);
}

public interface IRagdoll
{
    void SwitchActiveState(bool isActive, Vector3 forceDirection, float forceMultiplier);
}
