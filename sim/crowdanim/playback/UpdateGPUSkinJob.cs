/*
 * Handles each request once and then clears it. Execute looks up the clip for the entity's skin
 * and either writes it through PlayedClips or calls Blend. Blend leaves the present clip's
 * components as they are and only fills in BlendAnimatorData and enables its tag.
 */
namespace Streethaul.Sim.CrowdAnim;

/// <summary>Changes to the clip that <see cref="SkinUpdateComponent"/> requests, at once or with a blend.</summary>
readonly struct UpdateGPUSkinJob(
    CrowdSkinProviderSystem.Singleton crowdSkinProvider,
    GPUAnimationSettings animationSettings,
    bool canBlend,
    float currentTime)
    : IChunkJob
{
    public void Execute(Chunk chunk)
    {
        var requests = chunk.Write<SkinUpdateComponent>();
        var isRequested = chunk.Enabled<UpdateSkinTag>();
        var animators = chunk.Read<SkinAnimatorData>();
        var offsets = chunk.Write<ShaderTimeOffset>();
        var speeds = chunk.Read<ShaderAnimSpeed>();
        var clips = new PlayedClips(chunk);
        foreach (var i in chunk)
        {
            // Cleared before the lookup, so that a request for a clip without frames is dropped
            // instead of being tried again at the next update.
            isRequested[i] = false;
            var request = requests[i];
            requests[i] = default;
            var clip = crowdSkinProvider.GetClipData(animators[i].SkinIndex, request.NewAnimationHash);
            if (clip.FrameCount == 0)
                continue;
            // A hash of 0 means that no clip was applied yet, so there is nothing to blend from
            // and the new one starts at once.
            if (canBlend
                && animators[i].CurrentAnimationHash != 0
                && animationSettings.AnimationSwitchType != AnimationSwitchType.Immediate)
            {
                Blend(chunk, i, request.NewAnimationHash);
                continue;
            }
            clips.Apply(i, clip, request.NewAnimationHash, currentTime);
            // At time 10, a start of 0.5 in a clip of 2 seconds at speed 1 gives the offset 0.5. A
            // start of 0 keeps the present offset.
            if (request.StartTime != 0)
                offsets[i].Value = LoadGPUSkinUtils.PlaybackToGlobalTimeOffset(
                    currentTime,
                    request.StartTime,
                    clip.ClipLength,
                    speeds[i].Value);
        }
    }

    void Blend(Chunk chunk, int i, int animationHash)
    {
        ref var blend = ref chunk.Write<BlendAnimatorData>()[i];
        blend.OneShot = true;
        blend.ToAnimationHash = animationHash;
        blend.TransitionDuration = animationSettings.BlendDuration;
        blend.AnimationTransitionType = AnimationTransitionType.ImmediateBlend;
        chunk.SetEnabled<BlendAnimatorTag>(i, true);
    }
}
