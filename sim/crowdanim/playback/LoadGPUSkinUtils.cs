namespace Streethaul.Sim.CrowdAnim;

/// <summary>Where a crowd skin is in its clip. Clips follow the world's time, so nothing has to be written while they play.</summary>
public static class LoadGPUSkinUtils
{
    /// <param name="playbackTime">-1 to follow the world's time.</param>
    public static float GetPlaybackTime(float playbackTime, float timeOffset, float animSpeed, float timestamp) =>
        playbackTime != -1 ? playbackTime : GetPlaybackTime(timestamp, timeOffset, animSpeed);

    public static float GetPlaybackTime(float timestamp, float timeOffset, float animSpeed) => (timestamp + timeOffset) * animSpeed;

    public static float GetNormalizedPlaybackTime(float time, float clipLength) => time % clipLength / clipLength;

    /// <summary>The offset from the world's time with which a clip is at the given place now. It may be negative.</summary>
    public static float PlaybackToGlobalTimeOffset(float timestamp, float playbackAnimationTime, float clipLength, float animSpeed)
    {
        var offset = (MathF.Floor(timestamp / clipLength) * clipLength + playbackAnimationTime) / animSpeed - timestamp;
        return offset < 0 ? offset + clipLength / animSpeed : offset;
    }

    /// <summary>
    /// Lets a clip that follows the world's time go on from where it is. Else it
    /// would jump by the whole time of the drive, slower or faster.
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
