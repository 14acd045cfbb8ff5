/*
 * Starts, changes and ends custom animations by switching tags and writing the request in
 * AnimationStateComponent. The overloads with a command buffer record the tag changes, and the
 * internal ones with an EntityManager carry them out. The systems that suspend and resume
 * animations query the same tags, so both methods must leave them in a consistent combination.
 */
using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim.CrowdAnim;

/// <summary>Starts and ends custom animations, which don't follow from the pedestrian's movement.</summary>
public static class AnimatorStateExtension
{
    /// <param name="customMovement">True if a leader also moves the pedestrian.</param>
    public static void AddCustomAnimatorState(EntityCommandBuffer commandBuffer, Entity entity, bool customMovement) =>
        commandBuffer.Run(entity, (entities, entity) => AddCustomAnimatorState(entities, entity, customMovement));

    public static void AddCustomAnimatorState(
        EntityCommandBuffer commandBuffer,
        Entity entity,
        ref AnimationStateComponent animationStateComponent,
        AnimationState newAnimationState,
        bool customMovement)
    {
        // The tags change only when the buffer is played back, but the request is written through
        // the reference at once. The other fields of the component keep their values.
        AddCustomAnimatorState(commandBuffer, entity, customMovement);
        animationStateComponent.NewAnimationState = newAnimationState;
    }

    /// <summary>Starts a custom animation and clears the stored previous one.</summary>
    public static void AddCustomAnimatorState(
        EntityCommandBuffer commandBuffer,
        Entity entity,
        AnimationState newAnimationState,
        bool customMovement)
    {
        AddCustomAnimatorState(commandBuffer, entity, customMovement);
        // Set replaces the whole component, so AnimationState and PreviousAnimationState both
        // become Default.
        commandBuffer.Set(entity, new AnimationStateComponent { NewAnimationState = newAnimationState });
    }

    public static void ChangeAnimatorState(
        EntityCommandBuffer commandBuffer,
        Entity entity,
        ref AnimationStateComponent animationStateComponent,
        AnimationState newAnimationState,
        bool immediateUpdate)
    {
        animationStateComponent.NewAnimationState = newAnimationState;
        // Without immediateUpdate the request is only stored, and the tag keeps its present value.
        if (immediateUpdate)
            commandBuffer.SetEnabled<UpdateCustomAnimationTag>(entity, true);
    }

    public static void RemoveCustomAnimator(EntityCommandBuffer commandBuffer, Entity entity, bool customMovement) =>
        commandBuffer.Run(entity, (entities, entity) => RemoveCustomAnimator(entities, entity, customMovement));

    /// <summary>
    /// Default stands for no request, so Latest falls back to the shown animation: with Talking1
    /// requested over Idle, it changes from Talking1 to Idle.
    /// </summary>
    public static void Reset(ref AnimationStateComponent animationStateComponent) =>
        animationStateComponent.NewAnimationState = AnimationState.Default;

    internal static void AddCustomAnimatorState(EntityManager entities, Entity entity, bool customMovement)
    {
        // False leaves CustomMovementTag as it is; it doesn't disable it.
        if (customMovement)
            entities.SetEnabled<CustomMovementTag>(entity, true);
        entities.SetEnabled<CustomAnimatorStateTag>(entity, true);
        entities.SetEnabled<HasCustomAnimationTag>(entity, true);
        entities.SetEnabled<UpdateCustomAnimationTag>(entity, true);
    }

    /// <summary>
    /// Pass the same customMovement as at the start: with false, a CustomMovementTag enabled then
    /// stays enabled.
    /// </summary>
    internal static void RemoveCustomAnimator(EntityManager entities, Entity entity, bool customMovement)
    {
        if (customMovement)
            entities.SetEnabled<CustomMovementTag>(entity, false);
        entities.SetEnabled<CustomAnimatorStateTag>(entity, false);
        entities.SetEnabled<HasCustomAnimationTag>(entity, false);
        // The animation may be suspended for lack of a skin. If this tag stayed enabled,
        // AnimatorCustomWaitForSkinSystem would resume the ended animation as soon as a skin was
        // loaded.
        entities.SetEnabled<WaitForCustomAnimationTag>(entity, false);
        entities.SetEnabled<ExitCustomAnimationTag>(entity, true);
        // Drops a request that hasn't been handled yet.
        entities.SetEnabled<UpdateCustomAnimationTag>(entity, false);
    }
}
