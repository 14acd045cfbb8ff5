/*
 * Writes a clip as an uncompressed 16-bit WAV file named after it, replacing an existing one.
 */
using System.Runtime.InteropServices;
using Streethaul.Engine;

namespace Streethaul.Bench;

static class WaveFile
{
    public static void Write(string folder, AudioClip clip)
    {
        Directory.CreateDirectory(folder);
        using var file = new BinaryWriter(File.Create(Path.Combine(folder, clip.Name + ".wav")));
        var bytes = MemoryMarshal.AsBytes(clip.Samples.AsSpan());
        const short plainSamples = 1, bits = 16;
        file.Write("RIFF"u8);
        // The size of all that follows this field: 4 bytes for WAVE, 24 for the format chunk, 8
        // for the header of the data, and the samples.
        file.Write(36 + bytes.Length);
        file.Write("WAVEfmt "u8);
        file.Write(16);
        file.Write(plainSamples);
        file.Write((short)clip.Channels);
        file.Write(clip.SampleRate);
        file.Write(clip.SampleRate * clip.Channels * sizeof(short));
        file.Write((short)(clip.Channels * sizeof(short)));
        file.Write(bits);
        file.Write("data"u8);
        file.Write(bytes.Length);
        file.Write(bytes);
    }
}
