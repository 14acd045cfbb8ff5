using System.Numerics;

namespace Streethaul.Engine;

/// <summary>Something that happens at a moment of a clip, a shot for example.</summary>
/// <param name="Time">Seconds from the clip's start.</param>
/// <param name="Number">This and what follows is told to whoever listens.</param>
public readonly record struct ClipEvent(string Name, float Time, float Number = 0, int Integer = 0, string Text = "");

/// <summary>A movement as poses at even times. It moves on the spot, and the last frame of a loop equals its first.</summary>
public sealed class AnimationClip(string name, params SkeletonPose[] frames)
{
    public const int FrameRate = 30; // frames a second

    public string Name => name;
    public IReadOnlyList<SkeletonPose> Frames => frames;

    /// <summary>Seconds from the first frame to the last.</summary>
    public float Length => (frames.Length - 1) / (float)FrameRate;

    public IReadOnlyList<ClipEvent> Events { get; init; } = [];

    /// <summary>
    /// Adds a share of the pose at a place between 0, the first frame, and 1. The first part of a mixture has what counts already as 0.
    /// </summary>
    internal void Mix(SkeletonPose into, float place, float share, float before)
    {
        var at = Math.Clamp(place, 0, 1) * (frames.Length - 1);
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
