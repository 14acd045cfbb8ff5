namespace Streethaul.Content;

/// <summary>
/// A sound with one channel, while it is being made. Its end leads back to its start, so that it can be played as a loop without a seam:
/// what is added past the end continues at the start, and filters at the start know the sound at the end.
/// </summary>
sealed class SoundBuffer(float seconds, int seed = 1)
{
    public const int Rate = 44100; // samples a second

    readonly float[] samples = new float[(int)(seconds * Rate)];
    readonly Random random = new(seed);

    public int Length => samples.Length;
    public float this[int sample] => sample < samples.Length ? samples[sample] : 0;

    /// <summary>Adds a wave. The function gets the seconds since the wave's start.</summary>
    public SoundBuffer Add(float start, float length, Func<float, float> wave)
    {
        var first = (int)(start * Rate);
        var count = (int)(length * Rate);
        for (var i = 0; i < count; i++)
            samples[(first + i) % samples.Length] += wave(i / (float)Rate);
        return this;
    }

    public SoundBuffer Add(SoundBuffer other, float gain = 1)
    {
        for (var i = 0; i < samples.Length; i++)
            samples[i] += other.samples[i % other.samples.Length] * gain;
        return this;
    }

    /// <summary>Adds the tone of a horn to the whole sound.</summary>
    /// <param name="overtones">How many there are, counting the tone itself.</param>
    /// <param name="shift">Phase in radians by which each overtone is ahead of the next lower one.</param>
    /// <param name="fading">With a higher value, high overtones are softer.</param>
    public SoundBuffer Tone(float hertz, int overtones, float shift, float fading) => Add(0, seconds, t =>
    {
        var sum = 0f;
        for (var k = 1; k <= overtones; k++)
            sum += MathF.Sin(MathF.Tau * k * hertz * t + shift * k) / MathF.Pow(k, fading);
        return sum;
    });

    public SoundBuffer Noise(float gain = 1)
    {
        for (var i = 0; i < samples.Length; i++)
            samples[i] += gain * (2 * random.NextSingle() - 1);
        return this;
    }

    /// <summary>Changes the loudness over time. The function gets the time as a share of the whole sound, from 0 to 1.</summary>
    public SoundBuffer Shape(Func<float, float> gain)
    {
        for (var i = 0; i < samples.Length; i++)
            samples[i] *= gain(i / (float)samples.Length);
        return this;
    }

    /// <summary>Distorts loud parts softly, so that they stay below 1.</summary>
    public SoundBuffer Distort(float gain)
    {
        for (var i = 0; i < samples.Length; i++)
            samples[i] = MathF.Tanh(samples[i] * gain);
        return this;
    }

    public SoundBuffer LowPass(float hertz)
    {
        var share = 1 - MathF.Exp(-MathF.Tau * hertz / Rate);
        float first = 0, second = 0;
        // The filter runs over the sound twice, so that the second time it starts with its state from the end.
        for (var i = 0; i < 2 * samples.Length; i++)
        {
            var at = i % samples.Length;
            first += (samples[at] - first) * share;
            second += (first - second) * share;
            if (i >= samples.Length)
                samples[at] = second;
        }
        return this;
    }

    public SoundBuffer HighPass(float hertz)
    {
        var share = 1 - MathF.Exp(-MathF.Tau * hertz / Rate);
        var level = 0f;
        for (var i = 0; i < 2 * samples.Length; i++)
        {
            var at = i % samples.Length;
            level += (samples[at] - level) * share;
            if (i >= samples.Length)
                samples[at] -= level;
        }
        return this;
    }

    /// <summary>Adds resonance at a pitch. The higher the sharpness, the longer it lasts and the more it sounds like a tone.</summary>
    public SoundBuffer Resonate(float hertz, float sharpness, float gain)
    {
        var step = 2 * MathF.Sin(MathF.PI * hertz / Rate);
        float position = 0, speed = 0;
        for (var i = 0; i < 2 * samples.Length; i++)
        {
            var at = i % samples.Length;
            position += step * speed;
            speed += step * (samples[at] - position - speed / sharpness);
            if (i >= samples.Length)
                samples[at] += gain * speed / sharpness;
        }
        return this;
    }

    /// <summary>Sets the mean loudness, by which people judge how loud a sound is.</summary>
    public SoundBuffer Level(float mean)
    {
        var gain = mean / MathF.Sqrt(samples.Average(s => s * s));
        return Shape(_ => gain);
    }

    /// <summary>Makes a clip whose loudest sample has the given value; 1 is the maximum.</summary>
    public AudioClip ToClip(string name, float peak = 0.85f)
    {
        var gain = peak / Peak;
        return Shape(_ => gain).ToClipUnscaled(name);
    }

    public AudioClip ToClipUnscaled(string name) => new(name, Rate, 1, Array.ConvertAll(samples, ToShort));

    /// <summary>Makes a stereo clip, for sounds that surround the listener.</summary>
    public static AudioClip Stereo(string name, SoundBuffer left, SoundBuffer right, float peak)
    {
        var both = new short[2 * left.Length];
        var gain = peak / MathF.Max(left.Peak, right.Peak);
        for (var i = 0; i < left.Length; i++)
        {
            both[2 * i] = ToShort(left[i] * gain);
            both[2 * i + 1] = ToShort(right[i] * gain);
        }
        return new AudioClip(name, Rate, 2, both);
    }

    float Peak => MathF.Max(samples.Max(), -samples.Min());

    static short ToShort(float sample) => (short)(Math.Clamp(sample, -1, 1) * short.MaxValue);
}
