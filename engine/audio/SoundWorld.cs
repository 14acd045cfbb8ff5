using System.Numerics;

namespace Streethaul.Engine;

/// <summary>
/// All playing sounds of one host. They are heard from the scene's <see cref="AudioListener"/>, or else from the main camera.
/// </summary>
public sealed class SoundWorld
{
    /// <summary>
    /// The limit for sounds at the same time. Players can't tell more apart, and each costs the mixer time. Sounds that are always played
    /// count towards it, but are never left out.
    /// </summary>
    const int MostVoices = 48;
    const float Silent = 0.001f;

    internal readonly List<AudioSource> Playing = [];
    internal readonly List<AudioListener> Listeners = [];
    readonly List<(float Loudness, Voice Voice)> distant = [];
    readonly SoundPicture picture = new();
    readonly Host host;

    SoundWorld(Host host)
    {
        this.host = host;
        host.FrameEnded += Advance;
    }

    /// <summary>The volume of all sounds, 0 to 1.</summary>
    public float Volume = 1;

    /// <summary>The volume of all music, 0 to 1.</summary>
    public float MusicVolume = 1;

    /// <summary>Sets a volume by its name, Volume or MusicVolume, in decibels. Returns false for any other name.</summary>
    public bool SetDecibels(string name, float decibels)
    {
        var share = MathF.Pow(10, decibels / 20);
        if (name == nameof(Volume))
            Volume = share;
        else if (name == nameof(MusicVolume))
            MusicVolume = share;
        else
            return false;
        return true;
    }

    public bool TryGetDecibels(string name, out float decibels)
    {
        float? share = name == nameof(Volume) ? Volume : name == nameof(MusicVolume) ? MusicVolume : null;
        decibels = 20 * MathF.Log10(share ?? 1);
        return share is not null;
    }

    public static SoundWorld Of(Host host) => host.ServiceOrNew(static host => new SoundWorld(host));

    /// <summary>Whether a sound waits because the game is paused. Sounds of the world do; music and clicks go on.</summary>
    bool IsWaiting(AudioSource source) => source.SpatialBlend > 0 && host.Time.Scale <= 0;

    void Advance()
    {
        foreach (var source in Playing)
            if (source.IsPlaying && !IsWaiting(source))
                source.Advance(host.Time.UnscaledDelta);
        Playing.RemoveAll(static s => !s.IsPlaying);
    }

    /// <summary>Everything that can be heard now. The same object is filled again in every frame.</summary>
    public SoundPicture Take()
    {
        var listener = Listeners.LastOrDefault()?.Transform ?? VisibleWorld.Of(host).MainCamera?.Transform;
        picture.ListenerPosition = listener?.Position ?? Vector3.Zero;
        picture.ListenerRotation = listener?.Rotation ?? Quaternion.Identity;
        picture.Volume = Math.Clamp(Volume, 0, 1);
        picture.Voices.Clear();
        distant.Clear();
        foreach (var source in Playing)
            if (source is { IsPlaying: true, Clip: { } clip } && !IsWaiting(source))
                Add(source, clip);
        AddLoudest();
        return picture;
    }

    void Add(AudioSource source, AudioClip clip)
    {
        var voice = VoiceOf(source, clip);
        if (float.IsPositiveInfinity(source.FarDistance))
        {
            picture.Voices.Add(voice);
            return;
        }
        var distance = Vector3.Distance(voice.Position, picture.ListenerPosition);
        voice = voice with { Volume = voice.Volume * Fade(distance / source.FarDistance) };
        var loudness = voice.Volume * voice.Reach / MathF.Max(distance, voice.Reach);
        if (loudness > Silent)
            distant.Add((loudness, voice));
    }

    /// <summary>
    /// Returns the volume for a share of the sound's farthest distance: full up to two thirds of it, and then less and less, so that no
    /// sound ends abruptly.
    /// </summary>
    static float Fade(float shareOfDistance) => Math.Clamp(3 * (1 - shareOfDistance), 0, 1);

    /// <summary>
    /// Adds the loudest sounds up to the limit. The position of the others advances silently, so they can come back at any time.
    /// </summary>
    void AddLoudest()
    {
        var free = Math.Max(MostVoices - picture.Voices.Count, 0);
        if (distant.Count > free)
            distant.Sort(static (a, b) => b.Loudness.CompareTo(a.Loudness));
        var count = Math.Min(distant.Count, free);
        for (var i = 0; i < count; i++)
            picture.Voices.Add(distant[i].Voice);
    }

    /// <summary>
    /// Describes a playing sound for the device. With a spatial blend below 1, it is moved closer to the listener, in the same direction.
    /// </summary>
    Voice VoiceOf(AudioSource s, AudioClip clip) => new(
        s.InstanceId,
        s.Starts,
        clip,
        Vector3.Lerp(picture.ListenerPosition, s.Transform.Position, Math.Clamp(s.SpatialBlend, 0, 1)),
        s.IsMusic ? s.Volume * MusicVolume : s.Volume,
        s.Pitch,
        s.Reach,
        s.Loops,
        s.Time);
}
