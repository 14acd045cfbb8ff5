using System.Collections;
using Streethaul.Sim.Hybrid;

namespace Streethaul.Sim.Samples;

/// <summary>The health of a scene object that can be shot.</summary>
public interface IHealth
{
    bool IsAlive { get; }
    int CurrentHealth { get; }
    void TakeDamage(int damage);
    void TakeDamage(int damage, Vector3 position, Vector3 hitDirection);
    void Initialize(int initialHP);
}

/// <summary>The faction of a scene object. Bullets don't hurt the shooter's own faction.</summary>
public interface IFactionProvider
{
    FactionType FactionType { get; set; }
}

/// <summary>Gives a faction to a character without weapons. Other characters have one in their <see cref="NpcWeaponHolder"/>.</summary>
public sealed class FactionMember : SceneComponent, IFactionProvider
{
    public FactionType FactionType { get; set; }
}

/// <summary>Subtracts damage, and runs the steps of dying when no health is left.</summary>
public abstract class HealthBehaviourBase : SceneComponent, IHealth
{
    /// <summary>Raised when no health is left.</summary>
    public event Action<HealthBehaviourBase> OnDeath = static _ => { };

    /// <summary>Raised when the effects of the death have ended. The object can then be used again.</summary>
    public event Action<HealthBehaviourBase> OnDeathEffectFinished = static _ => { };

    public bool IsAlive => CurrentHealth > 0;
    public abstract int CurrentHealth { get; protected set; }
    public abstract int MaxHp { get; }

    // Position and direction of the last hit. A hit without these values doesn't change them.
    protected Vector3 HitPosition { get; set; }
    protected Vector3 ForceDirection { get; set; }

    public virtual void TakeDamage(int damage)
    {
        if (CurrentHealth <= 0)
            return;
        var remaining = Math.Clamp(CurrentHealth - damage, 0, Math.Max(MaxHp, 0));
        CurrentHealth = remaining;
        if (remaining < 1)
            PostDeathAction();
        else
            HandleHitReaction(HitPosition, ForceDirection);
    }

    public virtual void TakeDamage(int damage, Vector3 hitPosition, Vector3 forceDirection)
    {
        HitPosition = hitPosition;
        ForceDirection = forceDirection.Normalized();
        TakeDamage(damage);
    }

    public virtual void Initialize(int initialHP) => CurrentHealth = initialHP;

    protected virtual void HandleHitReaction(Vector3 position, Vector3 forceDirection) { }

    protected virtual void PostDeathAction()
    {
        Death();
        ActivateDeathVFX();
        DeathVfxFinished();
    }

    protected virtual void Death() => OnDeath(this);
    protected virtual void ActivateDeathVFX() { }
    protected virtual void DeathVfxFinished() => OnDeathEffectFinished(this);
}

/// <summary>Stores the health itself, and restores all of it whenever the object is enabled.</summary>
public abstract class HealthBase : HealthBehaviourBase
{
    public int maxHp = 4;
    int currentHealth;

    public override int CurrentHealth { get => currentHealth; protected set => currentHealth = value; }
    public override int MaxHp => maxHp;

    protected override void Wake() { }
    protected override void TurnedOn() => currentHealth = maxHp;
}

/// <summary>Waits for a while between the death and the end of its effects.</summary>
public abstract class HealthBaseWithDelay : HealthBase
{
    /// <summary>Whether this component ends the effects after <see cref="hideTime"/>. Otherwise another component has to.</summary>
    public bool autoHide = true;
    public float hideTime = 3; // seconds

    public float HideTime { get => hideTime; protected set => hideTime = value; }

    /// <summary>
    /// The object may have been used before. A delay that is left from its last death must not end the effects of the next one.
    /// </summary>
    protected override void TurnedOn()
    {
        base.TurnedOn();
        StopAllRoutines();
    }

    protected override void PostDeathAction()
    {
        Death();
        ActivateDeathVFX();
    }

    protected override void ActivateDeathVFX()
    {
        if (autoHide)
            StartRoutine(Hide());
    }

    IEnumerator Hide()
    {
        yield return new WaitSeconds(hideTime);
        DeathVfxFinished();
    }
}

/// <summary>The health of a character, who flinches at a hit and falls over at death.</summary>
public class NpcHealthBehaviour : HealthBaseWithDelay
{
    INpcHitReaction? npcHitReaction;

    protected override void Wake()
    {
        base.Wake();
        npcHitReaction = Get<INpcHitReaction>();
    }

    protected override void HandleHitReaction(Vector3 position, Vector3 forceDirection) =>
        npcHitReaction?.HandleHitReaction(position, forceDirection);

    protected override void ActivateDeathVFX()
    {
        base.ActivateDeathVFX();
        npcHitReaction?.ActivateDeathEffect(ForceDirection);
    }

    protected override void DeathVfxFinished()
    {
        base.DeathVfxFinished();
        ObjectPoolHelper.ReturnToPool(Object);
    }
}

/// <summary>The health of a character in a car. Hits and death have no visible effects.</summary>
public sealed class NpcCarHealthBehaviour : SceneComponent, IHealth
{
    int health;

    public bool IsAlive => health > 0;
    public int CurrentHealth => health;
    public void TakeDamage(int damage) => health -= damage;
    public void TakeDamage(int damage, Vector3 position, Vector3 hitDirection) => TakeDamage(damage);
    public void Initialize(int initialHP) => health = initialHP;
}
