using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim.CrowdAnim;

/// <summary>Takes pedestrians into animations that don't follow from their movement, and out of them.</summary>
public static class AnimatorStateExtension
{
    /// <param name="customMovement">The pedestrian is also moved in a way of its own.</param>
    public static void AddCustomAnimatorState(EntityCommandBuffer commandBuffer, Entity entity, bool customMovement) =>
        commandBuffer.Run(entity, (entities, entity) => AddCustomAnimatorState(entities, entity, customMovement));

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

    public static void RemoveCustomAnimator(EntityCommandBuffer commandBuffer, Entity entity, bool customMovement) =>
        commandBuffer.Run(entity, (entities, entity) => RemoveCustomAnimator(entities, entity, customMovement));

    public static void Reset(ref AnimationStateComponent animationStateComponent) =>
        animationStateComponent.NewAnimationState = AnimationState.Default;

    internal static void AddCustomAnimatorState(EntityManager entities, Entity entity, bool customMovement)
    {
        if (customMovement)
            entities.SetEnabled<CustomMovementTag>(entity, true);
        entities.SetEnabled<CustomAnimatorStateTag>(entity, true);
        entities.SetEnabled<HasCustomAnimationTag>(entity, true);
        entities.SetEnabled<UpdateCustomAnimationTag>(entity, true);
    }

    internal static void RemoveCustomAnimator(EntityManager entities, Entity entity, bool customMovement)
    {
        if (customMovement)
            entities.SetEnabled<CustomMovementTag>(entity, false);
        entities.SetEnabled<CustomAnimatorStateTag>(entity, false);
        entities.SetEnabled<HasCustomAnimationTag>(entity, false);
        entities.SetEnabled<WaitForCustomAnimationTag>(entity, false);
        entities.SetEnabled<ExitCustomAnimationTag>(entity, true);
        entities.SetEnabled<UpdateCustomAnimationTag>(entity, false);
    }
}
