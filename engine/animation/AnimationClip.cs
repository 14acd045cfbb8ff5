using System.Numerics;

namespace Streethaul.Engine;

/// <summary>An event at a certain time of a clip, for example a shot.</summary>
/// <param name="Time">Seconds from the clip's start.</param>
/// <param name="Number">A value for the code that handles the event, as are the parameters after it.</param>
public readonly record struct ClipEvent(string Name, float Time, float Number = 0, int Integer = 0, string Text = "");

/// <summary>A movement as poses at equal intervals. The figure stays in place, and the last frame of a loop equals its first.</summary>
public sealed class AnimationClip(string name, params SkeletonPose[] frames)
{
    public const int FrameRate = 30; // frames per second

    public string Name => name;
    public IReadOnlyList<SkeletonPose> Frames => frames;

    /// <summary>The seconds from the first frame to the last.</summary>
    public float Length => (frames.Length - 1) / (float)FrameRate;

    public IReadOnlyList<ClipEvent> Events { get; init; } = [];

    /// <summary>
    /// Mixes the pose at a position of the clip (0 is the first frame, 1 the last) into another pose, with its share of the whole mixture.
    /// <paramref name="before"/> is the sum of the shares that have already been mixed in.
    /// </summary>
    internal void Mix(SkeletonPose into, float position, float share, float before)
    {
        var at = Math.Clamp(position, 0, 1) * (frames.Length - 1);
        var first = Math.Min((int)at, frames.Length - 1);
        var from = frames[first];
        var to = frames[Math.Min(first + 1, frames.Length - 1)];
        var between = at - first;
        var part = share / (share + before);
        into.Hips = Vector3.Lerp(into.Hips, Vector3.Lerp(from.Hips, to.Hips, between), part);
        for (var i = 0; i < into.Rotations.Length; i++)
            into.Rotations[i] = Quaternion.Slerp(into.Rotations[i], Quaternion.Slerp(from.Rotations[i], to.Rotations[i], between), part);
    }
}
