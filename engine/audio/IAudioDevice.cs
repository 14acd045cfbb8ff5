using System.Numerics;

namespace Streethaul.Engine;

/// <summary>The whole border to sound: one call a frame with everything that is heard.</summary>
public interface IAudioDevice
{
    void Play(SoundPicture picture);
}

/// <summary>One playing sound. A new <paramref name="Start"/> under the same id begins anew at <paramref name="Time"/>.</summary>
public readonly record struct Voice(
    int Id,
    int Start,
    AudioClip Clip,
    Vector3 Position,
    float Volume,
    float Pitch,
    float Reach,
    bool Loops,
    float Time);

/// <summary>What one frame sounds like, as plain data. Voices that are no longer in it have ended.</summary>
public sealed class SoundPicture
{
    public Vector3 Ear;
    public Quaternion EarRotation = Quaternion.Identity;
    public float Volume = 1;
    public readonly List<Voice> Voices = [];
}
