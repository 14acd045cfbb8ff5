/*
 * Finds out which animation a pedestrian's crowd skin is playing and writes the matching animator
 * state, layer, parameter and time into the spawn data. RagdollSystem creates one value per
 * update, so all pedestrians of that update share one timestamp.
 */
using Streethaul.Sim.CrowdAnim;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Translates the animation of a crowd skin into the state of an animator.</summary>
readonly struct ShownPose(EntityManager entities, float timestamp)
{
    readonly AnimatorDataProviderSystem.Singleton states = entities.Singleton<AnimatorDataProviderSystem.Singleton>();
    readonly CrowdSkinProviderSystem.Singleton? skins =
        entities.HasSingleton<CrowdSkinProviderSystem.Singleton>() ? entities.Singleton<CrowdSkinProviderSystem.Singleton>() : null;

    public void Describe(Chunk chunk, int i, ref ActivateRagdollData data)
    {
        // Without crowd skin data there is nothing to translate. HybridSkin tells the spawner to
        // copy the pose from the pedestrian's own animator instead.
        if (skins is null || !chunk.Has<SkinAnimatorData>())
        {
            data.HybridSkin = true;
            return;
        }
        var animator = chunk.Read<SkinAnimatorData>()[i];
        data.HybridSkin = chunk.Has<HybridLegacySkinTag>() && chunk.Enabled<HybridLegacySkinTag>()[i];
        // With a hash of 0, AnimationHash also keeps its default of 0, and the spawner then leaves
        // the ragdoll's pose alone.
        if (animator.CurrentAnimationHash == 0 || data.HybridSkin)
            return;
        var length = skins.GetClipData(animator.SkinIndex, animator.CurrentAnimationHash).ClipLength;
        // The crowd's hash differs in kind from the animator's, so it is first mapped to an
        // animation state and then to that state's row.
        var row = states.GetLegacyAnimationData(states.GetAnimationState(animator.CurrentAnimationHash));
        var time = LoadGPUSkinUtils.GetPlaybackTime(
            chunk.Read<ShaderPlaybackTime>()[i].Value,
            chunk.Read<ShaderTimeOffset>()[i].Value,
            chunk.Read<ShaderAnimSpeed>()[i].Value,
            timestamp);
        data.NormalizedTime = LoadGPUSkinUtils.GetNormalizedPlaybackTime(time, length);
        data.AnimationHash = row.StateNameHash;
        data.StateLayer = row.StateLayer;
        data.ParamHash = row.ParamNameHash1;
        data.ParamType = row.ParamType1;
        data.ParamValue = row.Value1;
    }
}
