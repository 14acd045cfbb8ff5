using Streethaul.Sim.Npc;

namespace Streethaul.Sim.Samples;

/// <summary>Plays the animations of falling characters.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadInitGroup>]
public sealed class NpcAnimatorGroundSystem : EntitySystem
{
    public const string Start_Falling_key = "StartFalling", Falling_key = "Falling";

    static readonly int start_falling_keyId = NameHash.Of(Start_Falling_key);
    static readonly int falling_keyId = NameHash.Of(Falling_key);

    Query falling = null!;

    protected override void OnCreate()
    {
        falling = Entities.Query().All<NpcTag, AnimatorFallingState, AnimatorRef, AnimatorStateComponent>();
        RunsOnlyWith(falling);
    }

    protected override void OnUpdate()
    {
        foreach (var chunk in falling)
        {
            var animators = chunk.Read<AnimatorRef>();
            var states = chunk.Write<AnimatorStateComponent>();
            foreach (var i in chunk)
                if (animators[i].Value is { } animator)
                    Show(animator, ref states[i]);
        }
    }

    static void Show(Animator animator, ref AnimatorStateComponent state)
    {
        if (!state.IsFalling)
        {
            state.IsFalling = true;
            animator.SetTrigger(start_falling_keyId);
            if (!state.ShortFalling)
                animator.SetBool(falling_keyId, true);
        }
        else if (state.StartedLanding)
            animator.SetBool(falling_keyId, false);
    }
}
