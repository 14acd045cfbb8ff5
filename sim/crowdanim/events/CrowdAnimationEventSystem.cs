/*
 * Compares each crowd skin's present time in its clip with the time stored at the last check, and
 * adds the events in between to the entity's buffer. OnUpdate must store the clip provider and the
 * world time in fields before it starts the job, because Execute reads both from there. Execute
 * works out the clip and its time, and Check picks the span that Pass or PassEnd searches.
 */
namespace Streethaul.Sim.CrowdAnim;

/// <summary>Collects the events of each crowd skin's clip since the last frame. Other systems read them later in the frame.</summary>
[CreatedOnRequest]
[RunsIn<SimulationGroup>]
public sealed class CrowdAnimationEventSystem : EntitySystem, IChunkJob
{
    Query skins = null!;
    CrowdSkinProviderSystem.Singleton crowdSkinProvider = null!;
    float time;

    protected override void OnCreate()
    {
        skins = Entities.Query().Present<AnimationEventStateComponent, DynamicBuffer<AnimationEventBufferElement>>()
            .Present<SkinAnimatorData, ShaderPlaybackTime>().Present<ShaderTimeOffset, ShaderAnimSpeed>();
        RunsOnlyWith(skins);
        RunsOnlyWith(Entities.Query().Present<CrowdSkinProviderSystem.Singleton>());
    }

    protected override void OnUpdate()
    {
        crowdSkinProvider = Entities.Singleton<CrowdSkinProviderSystem.Singleton>();
        time = (float)World.Time.ElapsedTime;
        skins.RunParallel(this);
    }

    public void Execute(Chunk chunk)
    {
        var states = chunk.Write<AnimationEventStateComponent>();
        var passed = chunk.Read<DynamicBuffer<AnimationEventBufferElement>>();
        var animators = chunk.Read<SkinAnimatorData>();
        var playback = chunk.Read<ShaderPlaybackTime>();
        var offsets = chunk.Read<ShaderTimeOffset>();
        var speeds = chunk.Read<ShaderAnimSpeed>();
        foreach (var i in chunk)
        {
            var clip = crowdSkinProvider.GetLocalAnimationIndex(animators[i].SkinIndex, animators[i].CurrentAnimationHash);
            // A negative index skips the skin and leaves its state untouched, so the next valid
            // check still compares with the older clip and time.
            if (clip < 0)
                continue;
            var skin = crowdSkinProvider.AnimationBlob.SkinDataArray[animators[i].SkinIndex];
            var now = LoadGPUSkinUtils.GetPlaybackTime(playback[i].Value, offsets[i].Value, speeds[i].Value, time);
            Check(ref states[i], passed[i], skin, clip, LoadGPUSkinUtils.GetTimeInClip(now, skin.Clips[clip].ClipLength));
        }
    }

    static void Check(
        ref AnimationEventStateComponent state,
        DynamicBuffer<AnimationEventBufferElement> passed,
        SkinAnimationData skin,
        int clip,
        float now)
    {
        var before = state.CurrentClipIndex;
        var last = state.LastCheckTime;
        state.LastCheckTime = now;
        state.CurrentClipIndex = clip;
        if (before != clip)
        {
            // Events that were left in the previous clip are still raised.
            if ((uint)before < (uint)skin.Clips.Length)
                Pass(skin.ClipEvents[before], last, skin.Clips[before].ClipLength, passed);
            // The next check only clears this flag and stores its time. With checks at 0.2, 0.25
            // and 0.3 seconds into a new clip, the third is the first to raise its events, those
            // after 0.25 and up to 0.3.
            state.IsFirstFrame = true;
        }
        else if (state.IsFirstFrame)
            state.IsFirstFrame = false;
        else if (now >= last)
            Pass(skin.ClipEvents[clip], last, now, passed);
        else
            PassEnd(skin.ClipEvents[clip], last, now, skin.Clips[clip].ClipLength, passed);
    }

    static void Pass(AnimationEventBlobData[] events, float after, float until, DynamicBuffer<AnimationEventBufferElement> passed)
    {
        // The start is excluded and the end included, so an event exactly at the time of one check
        // isn't raised again by the next.
        foreach (ref readonly var e in events.AsSpan())
            if (e.Time > after && e.Time <= until)
                passed.Add(new(e.FunctionHash, e.FloatParam, e.IntParam));
    }

    /// <summary>Collects the events when the clip has started again from the beginning.</summary>
    static void PassEnd(
        AnimationEventBlobData[] events,
        float after,
        float until,
        float end,
        DynamicBuffer<AnimationEventBufferElement> passed)
    {
        // With a clip of 1 second, a last check at 0.9 and a present time of 0.1, events at 0.95
        // and 0.05 are added, but not one at 0.5.
        foreach (ref readonly var e in events.AsSpan())
            if (e.Time > after && e.Time <= end || e.Time <= until)
                passed.Add(new(e.FunctionHash, e.FloatParam, e.IntParam));
    }
}
