using System.Collections;
using Streethaul.Sim.Hybrid;

namespace Streethaul.Sim.Samples;

/// <summary>On scene objects that can be shot.</summary>
public interface IHealth
{
    bool IsAlive { get; }
    int CurrentHealth { get; }
    void TakeDamage(int damage);
    void TakeDamage(int damage, Vector3 position, Vector3 hitDirection);
    void Initialize(int initialHP);
}

/// <summary>On scene objects that take a side. Bullets spare their own.</summary>
public interface IFactionProvider
{
    FactionType FactionType { get; set; }
}

/// <summary>Says which side somebody is on who has no weapons that tell it.</summary>
public sealed class FactionMember : SceneComponent, IFactionProvider
{
    public FactionType FactionType { get; set; }
}

/// <summary>Counts the damage and goes through the steps of dying.</summary>
public abstract class HealthBehaviourBase : SceneComponent, IHealth
{
    /// <summary>Health has run out.</summary>
    public event Action<HealthBehaviourBase> OnDeath = static _ => { };

    /// <summary>The object may be used for somebody else.</summary>
    public event Action<HealthBehaviourBase> OnDeathEffectFinished = static _ => { };

    public bool IsAlive => CurrentHealth > 0;
    public abstract int CurrentHealth { get; protected set; }
    public abstract int MaxHp { get; }

    // Of the last hit that said so.
    protected Vector3 HitPosition { get; set; }
    protected Vector3 ForceDirection { get; set; }

    public virtual void TakeDamage(int damage)
    {
        if (CurrentHealth <= 0)
            return;
        int left = Math.Clamp(CurrentHealth - damage, 0, Math.Max(MaxHp, 0));
        CurrentHealth = left;
        if (left < 1)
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

/// <summary>Keeps its health itself, and has all of it again whenever it is switched on.</summary>
public abstract class HealthBase : HealthBehaviourBase
{
    public int maxHp = 4;
    int currentHealth;

    public override int CurrentHealth { get => currentHealth; protected set => currentHealth = value; }
    public override int MaxHp => maxHp;

    protected override void Wake() { }
    protected override void TurnedOn() => currentHealth = maxHp;
}

/// <summary>Lies for a while before it is gone.</summary>
public abstract class HealthBaseWithDelay : HealthBase
{
    /// <summary>Without it, somebody else ends the effect.</summary>
    public bool autoHide = true;
    public float hideTime = 3; // seconds

    public float HideTime { get => hideTime; protected set => hideTime = value; }

    /// <summary>The end of an earlier life must not fall into this one.</summary>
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

/// <summary>Of a character: he flinches when he is hit, and falls when he dies.</summary>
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

/// <summary>Only counts.</summary>
public sealed class NpcCarHealthBehaviour : SceneComponent, IHealth
{
    int health;

    public bool IsAlive => health > 0;
    public int CurrentHealth => health;
    public void TakeDamage(int damage) => health -= damage;
    public void TakeDamage(int damage, Vector3 position, Vector3 hitDirection) => TakeDamage(damage);
    public void Initialize(int initialHP) => health = initialHP;
}
