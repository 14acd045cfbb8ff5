namespace Streethaul.Content;

using static MathF;

/// <summary>The music of the title: a calm electric piano with bass and drums. Its 16 bars form a loop.</summary>
static class Music
{
    const int Bars = 16;
    const float Beat = 60 / 92f, Bar = 4 * Beat;

    /// <summary>
    /// The chord of each bar, as MIDI note numbers: 69 is the A of 440 hertz. The bass plays the first note an octave lower.
    /// </summary>
    static readonly int[][] verse = [[57, 60, 64, 67, 71], [53, 57, 60, 64, 67], [48, 55, 59, 62, 64], [55, 59, 62, 66, 69]];
    static readonly int[][] bridge = [[50, 57, 60, 64, 65], [55, 59, 62, 65, 69], [52, 55, 59, 62, 66], [57, 61, 64, 67, 70]];

    public static AudioClip Title()
    {
        var voices = new SoundBuffer[Bars];
        Parallel.For(0, Bars, bar => voices[bar] = PlayBar(bar));
        var sound = new SoundBuffer(Bars * Bar);
        for (var bar = 0; bar < Bars; bar++)
            Splice(sound, voices[bar], bar * Bar);
        return sound.ToClip("Title", 0.7f);
    }

    static void Splice(SoundBuffer sound, SoundBuffer part, float start) =>
        sound.Add(start, part.Length / (float)SoundBuffer.Rate, t => part[(int)(t * SoundBuffer.Rate + 0.5f)]);

    /// <summary>Makes one bar. Its last notes ring on into the next bar, so the sound is longer than the bar.</summary>
    static SoundBuffer PlayBar(int bar)
    {
        var random = new Random(bar % 8 + 100);
        var chord = (bar / 4 == 2 ? bridge : verse)[bar % 4];
        var sound = new SoundBuffer(Bar + 3, seed: bar);
        foreach (var (beat, length) in (ReadOnlySpan<(float, float)>)[(0, 1.4f), (1.5f, 0.9f), (2.75f, 1.1f)])
            for (var i = 0; i < chord.Length; i++)
                Piano(sound, beat * Beat + 0.006f * i, chord[i], length * Beat, 0.1f);
        foreach (var beat in (ReadOnlySpan<float>)[0, 1.5f, 2.5f, 3.5f])
            Bass(sound, beat * Beat, chord[0] - 12);
        if (bar >= 4)
            Melody(sound, chord, random);
        Drums(sound, random);
        return sound;
    }

    /// <summary>Plays single notes of the bar's chord. Each is a neighbour of the note before, so that they sound like a melody.</summary>
    static void Melody(SoundBuffer sound, int[] chord, Random random)
    {
        var note = random.Next(2, chord.Length);
        for (var eighth = random.Next(2); eighth < 7; eighth += random.Next(1, 4))
        {
            Lead(sound, eighth * Beat / 2, chord[note] + 12);
            note += note == 1 || note < chord.Length - 1 && random.Next(2) == 0 ? 1 : -1;
        }
    }

    static float Hertz(int key) => 440 * Pow(2, (key - 69) / 12f);

    static void Piano(SoundBuffer sound, float start, int key, float length, float gain)
    {
        var f = Tau * Hertz(key);
        sound.Add(start, length + 0.5f, t => gain * Sin(f * t + 1.6f * Exp(-t * 5) * Sin(f * t)) * Exp(-t * 1.6f) * Edges(t, length));
    }

    static void Bass(SoundBuffer sound, float start, int key)
    {
        var f = Tau * Hertz(key);
        sound.Add(start, 0.4f * Beat + 0.5f, t => 0.2f * Tanh(1.5f * Sin(f * t)) * Exp(-t * 2.2f) * Edges(t, 0.4f * Beat));
    }

    static void Lead(SoundBuffer sound, float start, int key)
    {
        var f = Tau * Hertz(key);
        sound.Add(
            start,
            0.5f * Beat + 0.5f,
            t => 0.06f * Sin(f * t + 0.6f * Sin(2 * f * t) * Exp(-t * 3)) * Exp(-t * 2) * Edges(t, 0.5f * Beat));
    }

    /// <summary>Fades a note in and out. Without this it would begin and end with a click.</summary>
    static float Edges(float t, float length) => Min(1, t / 0.008f) * Math.Clamp((length + 0.5f - t) / 0.3f, 0, 1);

    static void Drums(SoundBuffer sound, Random random)
    {
        for (var eighth = 0; eighth < 8; eighth++)
        {
            var isOff = eighth % 2 == 1;
            var gain = isOff ? 0.05f : 0.03f;
            sound.Add(
                (eighth + (isOff ? 0.12f : 0)) * Beat / 2,
                0.09f,
                t => gain * (2 * random.NextSingle() - 1) * Min(1, t * 400) * Exp(-t * 55));
        }
        foreach (var beat in (ReadOnlySpan<float>)[0, 2])
            sound.Add(beat * Beat, 0.2f, t => 0.3f * Sin(Tau * (58 * t + 2.2f * (1 - Exp(-t * 30)))) * Exp(-t * 16));
    }
}
