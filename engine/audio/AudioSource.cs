namespace Streethaul.Engine;

/// <summary>Recorded or made sound: 16-bit samples, one channel for sounds with a place.</summary>
public sealed class AudioClip(string name, int sampleRate, int channels, short[] samples)
{
    public string Name => name;
    public int SampleRate => sampleRate;
    public int Channels => channels;
    public short[] Samples => samples;
    public float Length => samples.Length / (float)(sampleRate * channels);
}

/// <summary>Plays one clip at its object's place.</summary>
public sealed class AudioSource : Component
{
    public AudioClip? Clip;
    public float Volume = 1;
    public float Pitch = 1;
    public bool Loops;

    /// <summary>0 is heard the same everywhere, 1 comes from the object's place.</summary>
    public float SpatialBlend = 1;

    public bool IsPlaying { get; private set; }

    /// <summary>Seconds into the clip.</summary>
    public float Time { get; internal set; }

    public void Play() => (IsPlaying, Time) = (Clip is not null, 0);
    public void Stop() => IsPlaying = false;
}
