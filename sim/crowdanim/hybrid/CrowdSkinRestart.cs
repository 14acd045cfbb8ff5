using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim.CrowdAnim;

/// <summary>Restarts a crowd skin that replaces a scene object, because its last clip and blend are out of date.</summary>
static class CrowdSkinRestart
{
    /// <param name="startTime">Seconds into the clip.</param>
    /// <returns>False if crowd skins have no clip for the state.</returns>
    public static bool Show(EntityManager entities, Entity person, AnimationState state, float startTime)
    {
        var states = entities.Singleton<AnimatorDataProviderSystem.Singleton>();
        if (!states.PlayGPUAnimation(ref entities.Write<SkinUpdateComponent>(person), state, startTime))
            return false;
        Stop(entities, person);
        entities.Write<SkinAnimatorData>(person).CurrentAnimationHash = 0;
        // A pedestrian who never had a crowd skin has animation speed 0,
        // with which the start time of the clip would become infinite.
        entities.Write<ShaderAnimSpeed>(person).Value = entities.Read<PedestrianMovementSettings>(person).AnimationSpeed;
        return true;
    }

    /// <summary>Ends a blend or a sequence, for example sitting down.</summary>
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
