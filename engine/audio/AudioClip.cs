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
