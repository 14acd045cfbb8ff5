/*
 * Advances the unfinished blends of a chunk from one animation clip to another. For each, Step
 * changes to the starting clip if needed, calls Begin once, moves the playback time on and calls
 * End when the limit is reached. A simple switch waits for the end of the current clip without
 * mixing; an immediate blend starts mixing at once; other types mix during the last seconds of the
 * current clip. The state between updates is in the entity's components, from which
 * GPUSceneObjectAttachmentSystem also places carried objects.
 */
namespace Streethaul.Sim.CrowdAnim;

readonly struct AnimBlendJob(CrowdSkinProviderSystem.Singleton crowdSkinProvider, float currentTime, float deltaTime) : IChunkJob
{
    /// <summary>The remaining share of the old clip at the end of a blend. It isn't 0, because it is used as a divisor.</summary>
    const float LeastShareLeft = 1.0013580322265625e-05f;

    public void Execute(Chunk chunk)
    {
        var blends = new Blends(chunk);
        foreach (var i in chunk)
            if (!blends.Data[i].Finished)
                Step(blends, i);
    }

    void Step(in Blends b, int i)
    {
        ref var blend = ref b.Data[i];
        var skin = b.Animators[i].SkinIndex;
        // A starting hash of 0 means that the blend starts from whatever clip is current. The
        // length below is looked up only after a possible change of clip.
        if (blend.FromAnimationHash != 0 && blend.FromAnimationHash != b.Animators[i].CurrentAnimationHash)
            b.Clips.Apply(i, crowdSkinProvider.GetClipData(skin, blend.FromAnimationHash), blend.FromAnimationHash, currentTime);
        var length = crowdSkinProvider.GetClipData(skin, b.Animators[i].CurrentAnimationHash).ClipLength;
        if (!blend.IsInitialized)
            Begin(b, i, length);

        var speed = b.Speeds[i].Value;
        var playback = b.Playback[i].Value += deltaTime * speed;
        var isImmediate = blend.AnimationTransitionType == AnimationTransitionType.ImmediateBlend;
        // Recalculated at each step, because the seconds left in the clip don't fit the course of
        // a blend that may start anywhere in it.
        if (isImmediate)
            b.TransitionTimes[i].Value = TransitionTime(blend, playback, speed, b.Clips.LengthOf(i));
        // An immediate blend ends at the playback time that Begin stored in TransitionOffset, any
        // other at the end of the clip.
        if (playback >= (isImmediate ? blend.TransitionOffset : length))
            End(b, i);
    }

    void Begin(in Blends b, int i, float length)
    {
        ref var blend = ref b.Data[i];
        blend.IsInitialized = true;
        var type = blend.AnimationTransitionType;
        ref var playback = ref b.Playback[i].Value;
        // An immediate blend, or one without a starting clip, goes on from the moment now shown.
        // Otherwise the starting clip plays from 0.
        playback = blend.FromAnimationHash == 0 || type == AnimationTransitionType.ImmediateBlend
            ? LoadGPUSkinUtils.GetTimeInClip(
                LoadGPUSkinUtils.GetPlaybackTime(playback, b.Offsets[i].Value, b.Speeds[i].Value, currentTime),
                b.Clips.LengthOf(i))
            : 0;
        b.TargetTimes[i].Value = 0;
        // Returns before a target offset is written, so nothing is mixed in before the switch.
        if (type == AnimationTransitionType.SimpleSwitch)
            return;

        var target = crowdSkinProvider.GetClipData(b.Animators[i].SkinIndex, blend.ToAnimationHash);
        b.TargetSteps[i].Value = target.FrameStepInv;
        b.TargetOffsets[i].Value = target.FrameOffset;
        if (type == AnimationTransitionType.ImmediateBlend)
        {
            // Replaces the offset by the playback time at which the blend ends. From 0.4 with a
            // duration of 0.3 s at speed 2, that is 1.0.
            blend.TransitionOffset = playback + blend.TransitionDuration * b.Speeds[i].Value;
            return;
        }
        b.TargetTimes[i].Value = LoadGPUSkinUtils.GetTimeInClip(length + currentTime + blend.TransitionOffset, target.ClipLength);
        b.TransitionTimes[i].Value = blend.TransitionDuration;
    }

    /// <summary>
    /// Returns the transition time from which the new clip's share is calculated: 1 - (seconds left in the present clip) / (transition
    /// time).
    /// </summary>
    static float TransitionTime(in BlendAnimatorData blend, float playback, float speed, float clipLength)
    {
        // Undoes the sum from Begin to find where the blend started: 1.0 - 0.3 * 2 = 0.4. At
        // playback 0.7 the share is then 0.5.
        var start = blend.TransitionOffset - blend.TransitionDuration * speed;
        var share = Math.Clamp((playback - start) / (blend.TransitionOffset - start), 0, 1);
        // The share is NaN if the blend has no extent, as at speed 0, because 0 is divided by 0.
        // It then counts as complete.
        var left = float.IsNaN(share) || share == 1 ? LeastShareLeft : 1 - share;
        // In a clip of 1.2 s at playback 0.7, 0.5 s are left, and 0.5 / 0.5 gives 1.0. The share
        // is then 1 - 0.5 / 1.0 = 0.5, as wanted.
        var time = (clipLength - LoadGPUSkinUtils.GetTimeInClip(playback, clipLength)) / left;
        return time == 0 ? 100000 : time; // it is used as a divisor
    }

    void End(in Blends b, int i)
    {
        ref var blend = ref b.Data[i];
        // The target clip must be looked up and applied before its hash is cleared below.
        var clip = crowdSkinProvider.GetClipData(b.Animators[i].SkinIndex, blend.ToAnimationHash);
        b.Clips.Apply(i, clip, blend.ToAnimationHash, currentTime);
        blend.IsInitialized = false;
        blend.FromAnimationHash = blend.ToAnimationHash = 0;
        // A negative X tells readers of the target offset that no blend is under way.
        b.TargetOffsets[i].Value = new(-1, -1);
        b.TargetSteps[i].Value = -1;
        if (!blend.OneShot)
        {
            b.Offsets[i].Value = LoadGPUSkinUtils.GetTimeInClip(currentTime, clip.ClipLength);
            // The new clip goes on from the time at which it was mixed in, so the pose doesn't
            // jump.
            b.Playback[i].Value = b.TargetTimes[i].Value;
            return;
        }
        blend.OneShot = false;
        // Uses the target time while it still holds the new clip's position; the playback time is
        // given up only after that.
        b.Offsets[i].Value = LoadGPUSkinUtils.PlaybackToGlobalTimeOffset(
            currentTime,
            b.TargetTimes[i].Value,
            clip.ClipLength,
            b.Speeds[i].Value);
        b.Playback[i].Value = -1;
        b.SwitchOff(i);
    }

    /// <summary>The components that a blend reads and writes.</summary>
    readonly ref struct Blends(Chunk chunk)
    {
        public readonly Span<BlendAnimatorData> Data = chunk.Write<BlendAnimatorData>();
        public readonly ReadOnlySpan<SkinAnimatorData> Animators = chunk.Read<SkinAnimatorData>();
        public readonly Span<ShaderPlaybackTime> Playback = chunk.Write<ShaderPlaybackTime>();
        public readonly Span<ShaderTimeOffset> Offsets = chunk.Write<ShaderTimeOffset>();
        public readonly ReadOnlySpan<ShaderAnimSpeed> Speeds = chunk.Read<ShaderAnimSpeed>();
        public readonly Span<ShaderTransitionTime> TransitionTimes = chunk.Write<ShaderTransitionTime>();
        public readonly Span<ShaderTargetPlaybackTime> TargetTimes = chunk.Write<ShaderTargetPlaybackTime>();
        public readonly Span<ShaderTargetFrameOffsetData> TargetOffsets = chunk.Write<ShaderTargetFrameOffsetData>();
        public readonly Span<ShaderTargetFrameStepInvData> TargetSteps = chunk.Write<ShaderTargetFrameStepInvData>();
        public readonly PlayedClips Clips = new(chunk);
        readonly EnabledBits isOn = chunk.Enabled<BlendAnimatorTag>();

        public void SwitchOff(int i)
        {
            // The indexer of a struct can't be set through a readonly field, hence the local
            // variable.
            var tag = isOn;
            tag[i] = false;
        }
    }
}
