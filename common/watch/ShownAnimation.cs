using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.CrowdAnim;
using Streethaul.Sim.Pedestrians;

namespace Streethaul.Common;

/// <summary>
/// The clip with which a person is drawn. If the person's animation is paused, because nobody sees it, this is the clip that should be
/// shown.
/// </summary>
/// <param name="Speed">0 if the clip stands still.</param>
readonly record struct ShownAnimation(AnimationState State, float Speed)
{
    static readonly int standsUpright = NameHash.Of("Empty"), stepSpeed = NameHash.Of("AnimSpeed");

    public bool MovesLegs => State is AnimationState.Walking or AnimationState.Running && Speed > 0;

    public static ShownAnimation Of(EntityManager entities, AnimatorDataProviderSystem.Singleton clips, Entity person) =>
        entities.TryRead(person, out AnimatorRef body) && body.Value is { IsDestroyed: false } animator
            ? animator.IsPaused ? Meant(entities, clips, person) : Of(animator)
        : entities.TryRead(person, out SkinAnimatorData skin)
            ? new(clips.GetAnimationState(skin.CurrentAnimationHash), entities.Read<ShaderAnimSpeed>(person).Value)
        : Meant(entities, clips, person);

    static ShownAnimation Meant(EntityManager entities, AnimatorDataProviderSystem.Singleton clips, Entity person) =>
        new(clips.GetAnimationState(MovementOf(entities, person)), 1);

    /// <summary>The movement that the person's clip should show. It is Idle for special clips, such as sitting and talking.</summary>
    public static MovementState MovementOf(EntityManager entities, Entity person) =>
        entities.IsEnabled<CustomAnimatorStateTag>(person)
            ? MovementState.Idle
            : entities.Read<StateComponent>(person).ShownMovement(entities.IsEnabled<MovesOtherwiseTag>(person));

    static ShownAnimation Of(Animator animator)
    {
        var isUpright = animator.GetCurrentState(1).Hash == standsUpright;
        var clip = animator.GetCurrentState(0).Hash;
        var state = isUpright
            ? Enum.GetValues<AnimationState>().FirstOrDefault(one => NameHash.Of(one.ToString()) == clip)
            : AnimationState.SittingIdle;
        return new(state, animator.GetFloat(stepSpeed));
    }
}
