namespace Streethaul.Sim.CrowdAnim;

/// <summary>What jobs ask a crowd skin to play; "i" is the entity's place in its chunk.</summary>
public static class AnimEntitiesUtils
{
    /// <summary>Doesn't look whether the skin has the clip. False for the hash -1.</summary>
    public static bool UpdateAnimation(
        ref SkinUpdateComponent skinUpdateComponent,
        EnabledBits updateSkin,
        int i,
        int animationHash,
        float startTime)
    {
        if (animationHash == -1)
            return false;
        skinUpdateComponent = new SkinUpdateComponent { NewAnimationHash = animationHash, StartTime = startTime };
        updateSkin[i] = true;
        return true;
    }

    /// <summary>Starts a walk through the animator graph. False when no entry node has that trigger.</summary>
    public static bool StartAnimationTransition(
        IReadOnlyDictionary<int, Entity> transitions,
        ref AnimationTransitionData animationTransitionData,
        EnabledBits hasAnimTransition,
        int i,
        int transitionHash)
    {
        if (!transitions.TryGetValue(transitionHash, out var entry) || entry == Entity.Null)
            return false;
        animationTransitionData.CurrentAnimationState = entry;
        hasAnimTransition[i] = true;
        return true;
    }
}
