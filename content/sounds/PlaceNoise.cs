/*
 * Builds background loops from filtered noise, to which events are added at seeded random or fixed
 * times. City and Rain fill one buffer for each ear and join them with SoundBuffer.Stereo; the
 * garage and the water jet use one channel. The loops close without a jump because SoundBuffer
 * carries what runs past the end round to the start, and because shorter beds are repeated a whole
 * number of times.
 */
namespace Streethaul.Content;

using static MathF;

/// <summary>Background sounds of places, made as loops without an audible seam.</summary>
static class PlaceNoise
{
    /// <summary>Distant traffic, single cars that pass a few streets away, and a bird now and then.</summary>
    public static AudioClip City()
    {
        // The length must stay a whole multiple of humLength, here 8 × 7, or the repeated hum
        // would break off where the loop closes.
        const float length = 56, humLength = 7;
        var random = new Random(31);
        SoundBuffer Hum(int seed) => new SoundBuffer(length).Add(new SoundBuffer(humLength, seed).Noise().LowPass(320).HighPass(90));
        var left = Hum(32);
        var right = Hum(33);
        // A car takes 4 to 7 seconds, so this must last at least 7: past its end the indexer gives
        // silence.
        var tyres = new SoundBuffer(humLength, seed: 34).Noise().LowPass(750).HighPass(180);
        for (var i = 0; i < 8; i++)
        {
            var (from, to) = random.Next(2) == 0 ? (left, right) : (right, left);
            AddPassingCar(
                from,
                to,
                tyres,
                (i + random.NextSingle()) * length / 8,
                4 + 3 * random.NextSingle(),
                0.4f + 0.6f * random.NextSingle());
        }
        for (var i = 0; i < 5; i++)
            AddBird(i % 2 == 0 ? left : right, (i + random.NextSingle()) * length / 5, random);
        return SoundBuffer.Stereo("City", left, right, 0.6f);
    }

    static void AddPassingCar(SoundBuffer from, SoundBuffer to, SoundBuffer tyres, float start, float seconds, float gain)
    {
        // Rounding recovers the sample's index, since the float t may fall just short of it. The
        // swell goes from 0 to 2 and back, so halfway through each side gets 2 × 0.5 = 1 times the
        // gain.
        float Heard(float t) => gain * tyres[(int)(t * SoundBuffer.Rate + 0.5f)] * (1 - Cos(Tau * t / seconds));
        from.Add(start, seconds, t => Heard(t) * (1 - t / seconds));
        to.Add(start, seconds, t => Heard(t) * t / seconds);
    }

    /// <summary>Adds two to four short whistles that rise and fall.</summary>
    static void AddBird(SoundBuffer sound, float start, Random random)
    {
        const float length = 0.11f;
        var hertz = 2600 + 1500 * random.NextSingle();
        var speed = 8 + 10 * random.NextSingle();
        for (var call = random.Next(2, 5); call > 0; call--)
            sound.Add(start + call * 0.16f, length, t => 0.015f * Sin(Tau * hertz * t + 24 * Sin(Tau * speed * t)) * Sin(PI * t / length));
    }

    /// <summary>A hall with a fan, and tools that are used at its far end.</summary>
    public static AudioClip Garage()
    {
        const float length = 40, fanLength = 8;
        var fan = new SoundBuffer(fanLength, seed: 51).Noise(0.5f).LowPass(320).HighPass(60);
        // Added after the filters, so that they don't weaken it. In 8 seconds the tones make 800
        // and 1200 whole turns, so the repeats join smoothly.
        fan.Add(0, fanLength, t => 0.012f * Sin(Tau * 100 * t) + 0.006f * Sin(Tau * 150 * t));
        var sound = new SoundBuffer(length).Add(fan);
        // The fraction varies the pitch from blow to blow: 4.1 × 13 = 53.3 leaves about 0.3, which
        // raises the tones by 3 percent.
        foreach (var start in (ReadOnlySpan<float>)[4.1f, 4.9f, 5.6f, 17.4f, 29.2f, 29.85f])
            AddToolOnSteel(sound, start, start * 13 % 1);
        return sound.ToClip("Garage", 0.6f);
    }

    /// <summary>Adds a blow and its two echoes from the walls.</summary>
    static void AddToolOnSteel(SoundBuffer sound, float start, float pitch)
    {
        foreach (var (delay, gain) in (ReadOnlySpan<(float, float)>)[(0, 0.05f), (0.07f, 0.025f), (0.16f, 0.012f)])
            foreach (var hertz in (ReadOnlySpan<float>)[930, 2140, 3370])
                sound.Add(start + delay, 0.7f, t => gain * Sin(Tau * hertz * (1 + 0.1f * pitch) * t) * Exp(-t * 11));
    }

    /// <summary>Soft noise, and drops on the roof of the cab.</summary>
    public static AudioClip Rain() => SoundBuffer.Stereo("Rain", RainAtOneEar(61), RainAtOneEar(64), 0.6f);

    /// <summary>
    /// The drops use seed and the noise seed + 1, so the two ears need seeds at least two apart to
    /// share no random sequence.
    /// </summary>
    static SoundBuffer RainAtOneEar(int seed)
    {
        const float length = 13;
        var random = new Random(seed);
        var sound = new SoundBuffer(length, seed + 1)
            .Noise(0.5f)
            .LowPass(2600)
            .HighPass(450)
            .Shape(t => 1 + 0.15f * Sin(Tau * 2 * t + seed));
        for (var drop = 0; drop < 900; drop++)
        {
            var hertz = 500 + 2200 * random.NextSingle();
            // The fourth power makes loud drops rare: a draw of 0.5 gives 0.04 + 0.3 × 0.0625,
            // about 0.06, while the top is 0.34.
            var gain = 0.04f + 0.3f * Pow(random.NextSingle(), 4);
            sound.Add(random.NextSingle() * length, 0.012f, t => gain * Sin(Tau * hertz * t) * Exp(-t * 550));
        }
        return sound;
    }

    /// <summary>A jet of water on sheet metal.</summary>
    public static AudioClip WaterSpray() =>
        new SoundBuffer(3, seed: 71)
            .Noise()
            .HighPass(900)
            .LowPass(5000)
            .Add(new SoundBuffer(3, seed: 72).Noise().LowPass(600).HighPass(200), 0.9f)
            .Shape(t => 1 + 0.12f * Sin(Tau * 21 * t) + 0.08f * Sin(Tau * 34 * t)).ToClip("WaterSpray", 0.6f);
}
