namespace Streethaul.Engine;

/// <summary>A sound, recorded or generated, as 16-bit samples. A sound with a position in the world needs a single channel.</summary>
public sealed class AudioClip(string name, int sampleRate, int channels, short[] samples)
{
    public string Name => name;
    public int SampleRate => sampleRate;
    public int Channels => channels;
    public short[] Samples => samples;
    public float Length => samples.Length / (float)(sampleRate * channels);
}
