namespace Streethaul.Content;

/// <summary>
/// Sound in the making, one channel. The end leads back to the start: what is added past it goes on at the beginning, and
/// filters know what came before, so that loops have no seam.
/// </summary>
sealed class Tape(float seconds, int seed = 1)
{
    public const int Rate = 44100;

    readonly float[] samples = new float[(int)(seconds * Rate)];
    readonly Random random = new(seed);

    public int Length => samples.Length;
    public float this[int sample] => sample < samples.Length ? samples[sample] : 0;

    /// <summary>Adds a wave, given by the seconds since it began.</summary>
    public Tape Add(float start, float length, Func<float, float> wave)
    {
        var first = (int)(start * Rate);
        var count = (int)(length * Rate);
        for (var i = 0; i < count; i++)
            samples[(first + i) % samples.Length] += wave(i / (float)Rate);
        return this;
    }

    public Tape Add(Tape other, float gain = 1)
    {
        for (var i = 0; i < samples.Length; i++)
            samples[i] += other.samples[i % other.samples.Length] * gain;
        return this;
    }

    public Tape Noise(float gain = 1)
    {
        for (var i = 0; i < samples.Length; i++)
            samples[i] += gain * (2 * random.NextSingle() - 1);
        return this;
    }

    /// <summary>Changes the loudness; the wave gets the share of the tape that has run, 0 to 1.</summary>
    public Tape Shape(Func<float, float> gain)
    {
        for (var i = 0; i < samples.Length; i++)
            samples[i] *= gain(i / (float)samples.Length);
        return this;
    }

    /// <summary>Rounds off what is too loud.</summary>
    public Tape Drive(float gain)
    {
        for (var i = 0; i < samples.Length; i++)
            samples[i] = MathF.Tanh(samples[i] * gain);
        return this;
    }

    public Tape LowPass(float hertz)
    {
        var share = 1 - MathF.Exp(-MathF.Tau * hertz / Rate);
        float first = 0, second = 0;
        // Twice round: the second time the filter begins with what the end left in it.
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

    public Tape HighPass(float hertz)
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

    /// <summary>Adds what a body would add that rings at this pitch; the sharper, the longer and the more like a tone.</summary>
    public Tape Ring(float hertz, float sharpness, float gain)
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

    /// <summary>Sets the mean loudness, which is what the ear compares.</summary>
    public Tape Level(float mean)
    {
        var gain = mean / MathF.Sqrt(samples.Average(s => s * s));
        return Shape(_ => gain);
    }

    /// <summary>As loud as the numbers allow, times the given peak.</summary>
    public AudioClip ToClip(string name, float peak = 0.85f)
    {
        var gain = peak / Peak;
        return Shape(_ => gain).AsItIs(name);
    }

    public AudioClip AsItIs(string name) => new(name, Rate, 1, Array.ConvertAll(samples, ToShort));

    /// <summary>For sounds without a place, which are then all round the listener and not in the middle of his head.</summary>
    public static AudioClip Stereo(string name, Tape left, Tape right, float peak)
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
