namespace Streethaul.Sim.CrowdAnim;

/// <summary>Lets jobs request animations for crowd skins. The parameter "i" is the index of the entity in its chunk.</summary>
public static class AnimEntitiesUtils
{
    /// <summary>Requests a clip without checking that the skin has it. Returns false for the hash -1.</summary>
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

    /// <summary>Starts a sequence of the animator graph. Returns false if no sequence has that trigger.</summary>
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
