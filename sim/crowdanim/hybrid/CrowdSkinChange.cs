using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim.CrowdAnim;

/// <summary>
/// Lets a crowd skin begin anew when it takes over from a scene object. What it showed, and was about to show, was long ago.
/// </summary>
static class CrowdSkinChange
{
    /// <param name="startTime">Seconds into the clip.</param>
    /// <returns>False when crowd skins have no clip for it.</returns>
    public static bool Show(EntityManager entities, Entity person, AnimationState state, float startTime)
    {
        var states = entities.Singleton<AnimatorDataProviderSystem.Singleton>();
        if (!states.PlayGPUAnimation(ref entities.Write<SkinUpdateComponent>(person), state, startTime))
            return false;
        Stop(entities, person);
        entities.Write<SkinAnimatorData>(person).CurrentAnimationHash = 0;
        // Somebody who has never been seen in the crowd has no speed yet, and a
        // clip that stands still would have to begin infinitely early.
        entities.Write<ShaderAnimSpeed>(person).Value = entities.Read<PedestrianMovementSettings>(person).AnimationSpeed;
        return true;
    }

    /// <summary>Ends a blend, and a sequence such as sitting down.</summary>
    public static void Stop(EntityManager entities, Entity person)
    {
        entities.Write<BlendAnimatorData>(person) = default;
        entities.Write<AnimationTransitionData>(person) = default;
        entities.SetEnabled<BlendAnimatorTag>(person, false);
        entities.SetEnabled<HasAnimTransitionTag>(person, false);
        entities.Write<ShaderPlaybackTime>(person).Value = -1;
        entities.Write<ShaderTargetFrameOffsetData>(person).Value = new(-1, -1);
    }
}
