namespace Streethaul.Engine;

/// <summary>A movement as poses at even times. It moves on the spot, and the last frame of a loop equals its first.</summary>
public sealed class AnimationClip(string name, params SkeletonPose[] frames)
{
    public const int FrameRate = 30; // frames a second

    public string Name => name;
    public IReadOnlyList<SkeletonPose> Frames => frames;

    /// <summary>Seconds from the first frame to the last.</summary>
    public float Length => (frames.Length - 1) / (float)FrameRate;
}
