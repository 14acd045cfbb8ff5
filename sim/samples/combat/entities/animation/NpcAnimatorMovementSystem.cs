using Streethaul.Sim.Npc;

namespace Streethaul.Sim.Samples;

/// <summary>Passes the walking speeds of characters to their animators, and reads from the animators whether the characters aim.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadInitGroup>]
public sealed class NpcAnimatorMovementSystem : EntitySystem
{
    public const string ANIMATOR_MOVEMENT_KEY = "yInput",
        ANIMATOR_SIDE_MOVEMENT_KEY = "xInput",
        ANIMATOR_SPEED_MULTIPLIER_KEY = "SpeedMultiplier";

    static readonly int shootAnimatorAimingKeyId = NameHash.Of(NpcBehaviourBase.SHOOT_ANIMATOR_AIMING_KEY);
    static readonly int animatorMovementKeyId = NameHash.Of(ANIMATOR_MOVEMENT_KEY);
    static readonly int animatorSideMovementKeyId = NameHash.Of(ANIMATOR_SIDE_MOVEMENT_KEY);
    static readonly int animatorSpeedMultiplierKeyId = NameHash.Of(ANIMATOR_SPEED_MULTIPLIER_KEY);

    Query walking = null!;

    protected override void OnCreate()
    {
        walking = Entities.Query()
            .All<NpcTag, AnimatorMovementComponent, AnimatorRef, NpcCombatStateComponent>()
            .None<AnimatorFallingState>();
        RunsOnlyWith(walking);
    }

    protected override void OnUpdate()
    {
        foreach (var chunk in walking)
        {
            var animators = chunk.Read<AnimatorRef>();
            var movements = chunk.Read<AnimatorMovementComponent>();
            var states = chunk.Write<NpcCombatStateComponent>();
            foreach (var i in chunk)
                if (animators[i].Value is { } animator)
                    Show(animator, movements[i], ref states[i]);
        }
    }

    static void Show(Animator animator, in AnimatorMovementComponent movement, ref NpcCombatStateComponent state)
    {
        animator.SetFloat(animatorMovementKeyId, movement.CurrentForwardLerp);
        animator.SetFloat(animatorSideMovementKeyId, movement.CurrentSideLerp);
        state.IsShooting = animator.GetBool(shootAnimatorAimingKeyId);
        animator.SetFloat(animatorSpeedMultiplierKeyId, state.IsShooting && state.ReducationFactor != 0 ? state.ReducationFactor : 1);
    }
}
