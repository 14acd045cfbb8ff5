namespace Streethaul.Content;

using static MathF;

/// <summary>Everything that a truck lets one hear.</summary>
static class TruckNoise
{
    /// <summary>
    /// A six-cylinder diesel at 750 turns a minute: three combustions a turn, each a short burst that the block and the
    /// exhaust ring to, none quite like the next.
    /// </summary>
    public static AudioClip Engine()
    {
        const int cylinders = 6, cycles = 12;
        const float cycle = 120 / 750f, length = cycles * cycle;
        var random = new Random(4);
        var strength = Enumerable.Range(0, cylinders).Select(_ => 0.88f + 0.24f * random.NextSingle()).ToArray();
        var delay = Enumerable.Range(0, cylinders).Select(_ => 0.002f * random.NextSingle()).ToArray();
        var tape = new Tape(length, seed: 5);
        for (var i = 0; i < cylinders * cycles; i++)
            tape.Add(i * cycle / cylinders + delay[i % cylinders], 0.09f, Burst(strength[i % cylinders], random));
        var intake = new Tape(length, seed: 6).Noise().LowPass(900).HighPass(150);
        return tape.Add(intake, 0.5f).LowPass(4200).HighPass(55).Drive(1.1f).ToClip("Engine");
    }

    static Func<float, float> Burst(float strength, Random random) => t => strength *
        (0.7f * Sin(Tau * 62 * t) * Exp(-t * 45) + 0.8f * Sin(Tau * 131 * t) * Exp(-t * 60) + 0.7f * Sin(Tau * 345 * t) * Exp(-t * 95)
        + 0.45f * Sin(Tau * 790 * t) * Exp(-t * 170) + 0.7f * (2 * random.NextSingle() - 1) * Exp(-t * 190));

    /// <summary>Rolling on asphalt.</summary>
    public static AudioClip Tyres()
    {
        var hum = new Tape(3, seed: 9).Noise().LowPass(170).HighPass(50);
        return new Tape(3, seed: 8).Noise().LowPass(1100).HighPass(260).Add(hum, 2).ToClip("Tyres");
    }

    /// <summary>Two trumpets a third apart, blown by compressed air that takes a moment to come.</summary>
    public static AudioClip Horn()
    {
        const float length = 1;
        var tape = new Tape(length, seed: 3);
        foreach (var hertz in (ReadOnlySpan<float>)[185, 233])
            tape.Add(0, length, t =>
            {
                var sum = 0f;
                for (var k = 1; k < 16; k++) sum += Sin(Tau * k * hertz * t + 0.3f * k) / Pow(k, 0.8f);
                return sum;
            });
        return tape.Drive(0.5f).LowPass(4200).ToClip("Horn", 0.7f);
    }

    /// <summary>Air let out of the brakes.</summary>
    public static AudioClip AirBrake() =>
        new Tape(0.8f, seed: 12).Noise().HighPass(1500).LowPass(8500).Shape(t => Min(1, t * 60) * Exp(-t * 5) * (1 - t)).ToClip("AirBrake", 0.7f);

    /// <summary>The relay that switches the turn signals: on with the higher, off with the lower tick.</summary>
    public static AudioClip RelayOn() => Tick("RelayOn", 2300);
    public static AudioClip RelayOff() => Tick("RelayOff", 1650);

    static AudioClip Tick(string name, float hertz) =>
        new Tape(0.05f).Add(0, 0.05f, t => (Sin(Tau * hertz * t) + 0.6f * Sin(Tau * hertz * 2.7f * t)) * Exp(-t * 230)).ToClip(name, 0.6f);

    /// <summary>A kingpin falls into its lock: a heavy blow, then the jaws.</summary>
    public static AudioClip Hitch()
    {
        var tape = new Tape(0.9f, seed: 21);
        Blow(tape, 0, 1, 75);
        Blow(tape, 0.17f, 0.5f, 130);
        return tape.Drive(1.2f).ToClip("Hitch");
    }

    /// <summary>Bodywork that hits something.</summary>
    public static AudioClip Crash()
    {
        var tape = new Tape(1.1f, seed: 22);
        Blow(tape, 0, 1.3f, 92);
        var sheet = new Tape(1.1f, seed: 23).Noise().LowPass(3200).Shape(t => Exp(-t * 16) * (1 - t));
        return tape.Add(sheet, 2.6f).HighPass(50).Drive(1.4f).ToClip("Crash");
    }

    /// <summary>A wheel that drops into a hole or strikes a kerb.</summary>
    public static AudioClip Bump()
    {
        var tape = new Tape(0.35f, seed: 24).Add(0, 0.35f, t => Sin(Tau * (105 - 80 * t) * t) * Exp(-t * 18));
        return tape.Add(new Tape(0.35f, seed: 25).Noise().LowPass(700).Shape(t => Exp(-t * 14)), 2.5f).HighPass(45).ToClip("Bump", 0.7f);
    }

    static void Blow(Tape tape, float start, float strength, float hertz)
    {
        tape.Add(start, 0.6f, t => strength * Sin(Tau * hertz * t) * Exp(-t * 16));
        foreach (var ring in (ReadOnlySpan<float>)[3.3f, 5.9f, 9.7f, 15.2f])
            tape.Add(start, 0.6f, t => 0.22f * strength * Sin(Tau * hertz * ring * t) * Exp(-t * (8 + ring)));
    }
}
