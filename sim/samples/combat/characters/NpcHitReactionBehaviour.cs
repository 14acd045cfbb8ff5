using System.Collections;
using Streethaul.Sim.Hybrid;

namespace Streethaul.Sim.Samples;

/// <summary>Makes a character flinch when it is hit, and fall over when it dies.</summary>
public class NpcHitReactionBehaviour : SceneComponent, INpcHitReaction
{
    public const string HitFrontDirectionKey = "HitFrontDirection",
        HitSideDirectionKey = "HitSideDirection",
        HitReactionTypeKey = "HitReactionType",
        HitKey = "Hit";

    public const float IMPULSE_MULTIPLIER = 1.5f;

    /// <summary>
    /// A push comes from behind if the cosine of its angle to the character's direction is greater than this, and from the front if it is
    /// smaller than the negative value.
    /// </summary>
    const float FrontOrBackCosine = 0.45f;

    static readonly int frontKey = NameHash.Of(HitFrontDirectionKey);
    static readonly int sideKey = NameHash.Of(HitSideDirectionKey);
    static readonly int typeKey = NameHash.Of(HitReactionTypeKey);
    static readonly int hitKey = NameHash.Of(HitKey);

    IRagdoll? ragdoll;
    SteeredAgent? navMeshAgent;
    Animator? animator;
    bool ragdollActivated;

    public float ragdollHideTime = 3; // seconds until a dead character is removed

    public event Action OnDeathEffectFinished = static () => { };

    public void Initialize()
    {
        if (navMeshAgent is not null)
            navMeshAgent.Enabled = true;
    }

    public virtual void HandleHitReaction(Vector3 point, Vector3 forceDirection)
    {
        if (animator is null)
            return;
        var along = Vector3.Dot(forceDirection, Transform.Forward);
        var front = -1;
        var side = 0;
        var type = 0;
        if (along < -FrontOrBackCosine)
        {
            front = 1;
            type = Host.Random.Next(2);
            if (type == 1)
                side = Host.Random.Next(2) == 0 ? -1 : 1;
        }
        else if (along < FrontOrBackCosine)
        {
            front = 0;
            side = along < 0 ? -1 : 1;
        }
        animator.SetFloat(frontKey, front);
        animator.SetFloat(sideKey, side);
        animator.SetInteger(typeKey, type);
        animator.SetTrigger(hitKey);
    }

    public virtual void ActivateDeathEffect(Vector3 forceDirection)
    {
        if (ragdollActivated)
            return;
        ragdollActivated = true;
        if (navMeshAgent is not null)
            navMeshAgent.Enabled = false;
        ragdoll?.SwitchActiveState(true, forceDirection * (forceDirection.Y > 0 ? IMPULSE_MULTIPLIER : 1), 1);
        StartRoutine(RemoveLater());
    }

    protected override void Wake()
    {
        ragdoll = Get<IRagdoll>();
        navMeshAgent = Get<SteeredAgent>();
        animator = Get<Animator>();
    }

    protected override void TurnedOff() => ragdollActivated = false;

    IEnumerator RemoveLater()
    {
        yield return new WaitSeconds(ragdollHideTime);
        OnDeathEffectFinished();
        ObjectPoolHelper.ReturnToPool(Object);
    }
}
