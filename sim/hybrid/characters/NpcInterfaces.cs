namespace Streethaul.Sim.Hybrid;

/// <summary>Somebody who is shown by a scene object.</summary>
public interface INpcEntity : IHybridEntityRef
{
    /// <summary>His scene object is being switched off.</summary>
    event Action<INpcEntity> OnDisableCallback;
}

/// <summary>What a scene object does when the person whom it shows is hit.</summary>
public interface INpcHitReaction
{
    /// <summary>The death effect has ended.</summary>
    event Action OnDeathEffectFinished;

    void HandleHitReaction(Vector3 point, Vector3 forceDirection, int damageType) => HandleHitReaction(point, forceDirection);
    void HandleHitReaction(Vector3 point, Vector3 forceDirection);
    void ActivateDeathEffect(Vector3 forceDirection);
}

public interface IRagdoll
{
    void SwitchActiveState(bool isActive, Vector3 forceDirection, float forceMultiplier);
}
