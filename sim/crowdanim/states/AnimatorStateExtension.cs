using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim.CrowdAnim;

/// <summary>Takes pedestrians into animations that don't follow from their movement, and out of them.</summary>
public static class AnimatorStateExtension
{
    /// <param name="customMovement">The pedestrian is also moved in a way of its own.</param>
    public static void AddCustomAnimatorState(EntityCommandBuffer commandBuffer, Entity entity, bool customMovement)
    {
        if (customMovement)
            commandBuffer.SetEnabled<CustomMovementTag>(entity, true);
        commandBuffer.SetEnabled<CustomAnimatorStateTag>(entity, true);
        commandBuffer.SetEnabled<HasCustomAnimationTag>(entity, true);
        commandBuffer.SetEnabled<UpdateCustomAnimationTag>(entity, true);
    }

    public static void AddCustomAnimatorState(
        EntityCommandBuffer commandBuffer,
        Entity entity,
        ref AnimationStateComponent animationStateComponent,
        AnimationState newAnimationState,
        bool customMovement)
    {
        AddCustomAnimatorState(commandBuffer, entity, customMovement);
        animationStateComponent.NewAnimationState = newAnimationState;
    }

    /// <summary>Forgets which animation was shown before.</summary>
    public static void AddCustomAnimatorState(
        EntityCommandBuffer commandBuffer,
        Entity entity,
        AnimationState newAnimationState,
        bool customMovement)
    {
        AddCustomAnimatorState(commandBuffer, entity, customMovement);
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
        if (immediateUpdate)
            commandBuffer.SetEnabled<UpdateCustomAnimationTag>(entity, true);
    }

    public static void RemoveCustomAnimator(EntityCommandBuffer commandBuffer, Entity entity, bool customMovement)
    {
        if (customMovement)
            commandBuffer.SetEnabled<CustomMovementTag>(entity, false);
        commandBuffer.SetEnabled<CustomAnimatorStateTag>(entity, false);
        commandBuffer.SetEnabled<HasCustomAnimationTag>(entity, false);
        commandBuffer.SetEnabled<WaitForCustomAnimationTag>(entity, false);
        commandBuffer.SetEnabled<ExitCustomAnimationTag>(entity, true);
        commandBuffer.SetEnabled<UpdateCustomAnimationTag>(entity, false);
    }

    public static void Reset(ref AnimationStateComponent animationStateComponent) =>
        animationStateComponent.NewAnimationState = AnimationState.Default;
}
