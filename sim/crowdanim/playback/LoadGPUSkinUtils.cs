namespace Streethaul.Sim.CrowdAnim;

/// <summary>Computes the playback time of crowd skins. Clips follow the world time, so that no component changes while they play.</summary>
public static class LoadGPUSkinUtils
{
    /// <param name="playbackTime">-1 to follow the world time.</param>
    public static float GetPlaybackTime(float playbackTime, float timeOffset, float animSpeed, float timestamp) =>
        playbackTime != -1 ? playbackTime : GetPlaybackTime(timestamp, timeOffset, animSpeed);

    public static float GetPlaybackTime(float timestamp, float timeOffset, float animSpeed) => (timestamp + timeOffset) * animSpeed;

    /// <summary>
    /// The time since the clip last began, in seconds. It is 0 for a clip of a single frame, which has no length. PERF: the remainder
    /// operator is a slow function of the C library. With doubles, this is just as exact.
    /// </summary>
    public static float GetTimeInClip(float time, float clipLength) =>
        clipLength > 0 ? (float)(time - Math.Floor((double)time / clipLength) * clipLength) : 0;

    /// <summary>The same as a share of the clip, from 0 to 1.</summary>
    public static float GetNormalizedPlaybackTime(float time, float clipLength) =>
        clipLength > 0 ? GetTimeInClip(time, clipLength) / clipLength : 0;

    /// <summary>Returns the offset from the world time with which the clip is now at the given playback time. It may be negative.</summary>
    public static float PlaybackToGlobalTimeOffset(float timestamp, float playbackAnimationTime, float clipLength, float animSpeed)
    {
        var start = clipLength > 0 ? MathF.Floor(timestamp / clipLength) * clipLength : 0;
        var offset = (start + playbackAnimationTime) / animSpeed - timestamp;
        return offset < 0 ? offset + clipLength / animSpeed : offset;
    }

    /// <summary>
    /// Changes the speed of a clip that follows the world time, and adapts its offset.
    /// Otherwise the clip would jump, because its playback time is the world time multiplied by the speed.
    /// </summary>
    public static void ChangeSpeed(ref ShaderAnimSpeed animSpeed, ref ShaderTimeOffset timeOffset, float newSpeed, float timestamp)
    {
        if (animSpeed.Value == newSpeed)
            return;
        if (animSpeed.Value > 0 && newSpeed > 0)
            timeOffset.Value = (timestamp + timeOffset.Value) * animSpeed.Value / newSpeed - timestamp;
        animSpeed.Value = newSpeed;
    }
}
