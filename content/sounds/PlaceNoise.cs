namespace Streethaul.Content;

using static MathF;

/// <summary>What one hears of places: loops that nobody notices the seam of.</summary>
static class PlaceNoise
{
    /// <summary>Traffic far away, cars that pass a few streets on, a bird now and then.</summary>
    public static AudioClip City()
    {
        const float length = 20;
        var random = new Random(31);
        var tape = new Tape(length, seed: 32).Noise().LowPass(320).HighPass(90).Shape(t => 1 + 0.25f * Sin(Tau * 2 * t) + 0.15f * Sin(Tau * 5 * t + 1));
        for (var i = 0; i < 5; i++) tape.Add(PassingCar(length, random.NextSingle(), 0.04f + 0.04f * random.NextSingle(), seed: 40 + i), 0.35f);
        for (var i = 0; i < 11; i++) AddBird(tape, random.NextSingle() * length, random);
        return tape.ToClip("City");
    }

    static Tape PassingCar(float length, float at, float width, int seed) => new Tape(length, seed).Noise().LowPass(750).HighPass(180).Shape(t =>
    {
        var away = IEEERemainder(t - at, 1) / width;
        return Exp(-away * away);
    });

    /// <summary>Two to four short whistles that rise and fall.</summary>
    static void AddBird(Tape tape, float start, Random random)
    {
        const float length = 0.11f;
        var (hertz, speed) = (2600 + 1500 * random.NextSingle(), 8 + 10 * random.NextSingle());
        for (var call = random.Next(2, 5); call > 0; call--)
            tape.Add(start + call * 0.16f, length, t => 0.02f * Sin(Tau * hertz * t + 24 * Sin(Tau * speed * t)) * Sin(PI * t / length));
    }

    /// <summary>A hall with a fan, and somebody at work at its far end.</summary>
    public static AudioClip Garage()
    {
        const float length = 16;
        var tape = new Tape(length, seed: 51).Noise(0.5f).LowPass(320).HighPass(60);
        tape.Add(0, length, t => 0.02f * Sin(Tau * 100 * t) + 0.012f * Sin(Tau * 150 * t));
        foreach (var start in (ReadOnlySpan<float>)[2.1f, 2.9f, 3.6f, 10.4f, 11.1f]) AddToolOnSteel(tape, start, start * 13 % 1);
        return tape.ToClip("Garage", 0.6f);
    }

    /// <summary>The blow comes back twice from the walls.</summary>
    static void AddToolOnSteel(Tape tape, float start, float pitch)
    {
        foreach (var (delay, gain) in (ReadOnlySpan<(float, float)>)[(0, 0.05f), (0.07f, 0.025f), (0.16f, 0.012f)])
            foreach (var hertz in (ReadOnlySpan<float>)[930, 2140, 3370])
                tape.Add(start + delay, 0.7f, t => gain * Sin(Tau * hertz * (1 + 0.1f * pitch) * t) * Exp(-t * 11));
    }

    public static AudioClip Rain()
    {
        const float length = 6;
        var random = new Random(61);
        var tape = new Tape(length, seed: 62).Noise(0.5f).LowPass(7500).HighPass(700).Add(new Tape(length, seed: 63).Noise(0.4f).LowPass(420).HighPass(90));
        for (var drop = 0; drop < 1000; drop++)
        {
            var (hertz, gain) = (1500 + 5000 * random.NextSingle(), 0.04f + 0.2f * random.NextSingle());
            tape.Add(random.NextSingle() * length, 0.006f, t => gain * Sin(Tau * hertz * t) * Exp(-t * 900));
        }
        return tape.ToClip("Rain");
    }

    /// <summary>A jet of water on sheet metal.</summary>
    public static AudioClip WaterSpray() =>
        new Tape(3, seed: 71).Noise().HighPass(900).LowPass(9000).Add(new Tape(3, seed: 72).Noise().LowPass(600).HighPass(200), 0.9f)
            .Shape(t => 1 + 0.12f * Sin(Tau * 21 * t) + 0.08f * Sin(Tau * 34 * t)).ToClip("WaterSpray");
}
