namespace Streethaul.Content;

using static MathF;

/// <summary>Sounds of the cars and people in the street.</summary>
static class StreetNoise
{
    /// <summary>A four-cylinder engine in a low gear, and tyres. Played faster, both rise in pitch together.</summary>
    public static AudioClip CarEngine()
    {
        const float hertz = 58, seconds = 0.0016f;
        const int combustions = 240;
        ReadOnlySpan<float> cylinders = [1, 0.9f, 1.06f, 0.86f];
        var random = new Random(81);
        var exhaust = new SoundBuffer(combustions / hertz);
        for (var i = 0; i < combustions; i++)
        {
            var strength = cylinders[i % cylinders.Length] * (0.9f + 0.2f * random.NextSingle());
            exhaust.Add((i + 0.03f * random.NextSingle()) / hertz, 0.02f, t => strength * t / seconds * Exp(-t / seconds));
        }
        var tyres = new SoundBuffer(combustions / hertz, seed: 82).Noise().LowPass(1000).HighPass(280);
        return exhaust.HighPass(55).HighPass(55).Resonate(175, 2, 1.2f).Resonate(420, 2, 0.7f).LowPass(2600).Level(0.2f)
            .Add(tyres.Level(0.2f), 0.9f).Level(0.16f).ToClipUnscaled("CarEngine");
    }

    // Each horn has two tones, about a third apart.
    public static AudioClip CarHorn() => Horn("CarHorn", 415, 520);
    public static AudioClip SmallCarHorn() => Horn("SmallCarHorn", 470, 560);
    public static AudioClip HeavyHorn() => Horn("HeavyHorn", 310, 370);

    static AudioClip Horn(string name, float low, float high)
    {
        var sound = new SoundBuffer(1);
        foreach (var hertz in (ReadOnlySpan<float>)[low, high])
            sound.Tone(hertz, overtones: 11, shift: 0.4f, fading: 0.6f);
        return sound.Distort(0.5f).HighPass(250).LowPass(3800).Level(0.16f).ToClipUnscaled(name);
    }

    /// <summary>Many people talking, too mixed to make out a word.</summary>
    public static AudioClip Crowd()
    {
        const float length = 14;
        const int talkers = 14;
        var random = new Random(91);
        var sound = new SoundBuffer(length, seed: 92);
        for (var talker = 0; talker < talkers; talker++)
        {
            var voice = 95 + 130 * random.NextSingle();
            var gain = 0.3f + 0.7f * random.NextSingle();
            for (var at = length * random.NextSingle() / talkers; at < length;)
            {
                var syllable = 0.1f + 0.16f * random.NextSingle();
                AddSyllable(sound, at, syllable, voice * (0.88f + 0.26f * random.NextSingle()), gain, random);
                var isEndOfSentence = random.Next(9) == 0;
                at += syllable + (isEndOfSentence ? 0.5f + 1.5f * random.NextSingle() : 0.03f);
            }
        }
        return sound.LowPass(2400)
            .Add(new SoundBuffer(length, seed: 93).Noise().LowPass(700).HighPass(200).Level(0.01f))
            .Level(0.12f)
            .ToClipUnscaled("Crowd");
    }

    // Cries of frightened people.
    public static AudioClip HighCry() => Cry("HighCry", 620);
    public static AudioClip LowCry() => Cry("LowCry", 330);

    /// <summary>An "ah" that starts high and falls.</summary>
    static AudioClip Cry(string name, float voice)
    {
        const float length = 0.55f, attack = 0.05f;
        var sound = new SoundBuffer(length + 0.05f);
        for (var k = 1; k * voice < 4500; k++)
        {
            var loudness = (Exp(-Pow((k * voice - 950) / 380, 2)) + 0.5f * Exp(-Pow((k * voice - 1500) / 400, 2)) + 0.12f) / Sqrt(k);
            var overtone = k;
            sound.Add(0, length, t =>
            {
                // The number of vibrations so far. The pitch falls by more than a third of its value, and trembles.
                var turns = voice * (t * 1.05f - 0.35f * t * t) + 0.6f * Sin(Tau * 7 * t);
                return loudness * Sin(Tau * overtone * turns) * Min(t / attack, 1) * Pow(1 - t / length, 0.7f);
            });
        }
        return sound.HighPass(250).LowPass(4200).Level(0.2f).ToClipUnscaled(name);
    }

    /// <summary>Adds the overtones of a voice. A vowel is recognised by two pitches at which overtones are louder.</summary>
    static void AddSyllable(SoundBuffer sound, float start, float length, float voice, float gain, Random random)
    {
        var first = 300 + 450 * random.NextSingle();
        var second = 900 + 1200 * random.NextSingle();
        var overtones = new List<(float Hertz, float Loudness)>();
        for (var k = 1; k * voice < 2400; k++)
        {
            var hertz = k * voice;
            var loudness = gain * (Exp(-Pow((hertz - first) / 170, 2)) + 0.35f * Exp(-Pow((hertz - second) / 220, 2)));
            if (loudness > 0.03f)
                overtones.Add((hertz, loudness));
        }
        sound.Add(start, length, t =>
        {
            var sum = 0f;
            foreach (var (hertz, loudness) in overtones)
                sum += loudness * Sin(Tau * hertz * t);
            return sum * Sin(PI * t / length);
        });
    }
}
