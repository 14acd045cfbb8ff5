using System.Numerics;

namespace Streethaul.Engine;

/// <summary>The sound output. It gets everything that can be heard in one call a frame.</summary>
public interface IAudioDevice
{
    void Play(SoundPicture picture);
}

/// <summary>
/// One playing sound. If <paramref name="Start"/> changes for an id, the sound is started again at <paramref name="Time"/>.
/// </summary>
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

/// <summary>All sounds of one frame as plain data. A voice that is missing from the next frame has ended.</summary>
public sealed class SoundPicture
{
    public Vector3 ListenerPosition;
    public Quaternion ListenerRotation = Quaternion.Identity;
    public float Volume = 1;
    public readonly List<Voice> Voices = [];
}
