namespace Streethaul.Content;

using static MathF;

/// <summary>The sounds of a truck, other than those of its engine.</summary>
static class TruckNoise
{
    /// <summary>Tyres on asphalt. The sound varies a little, as asphalt does.</summary>
    public static AudioClip Tyres()
    {
        const float length = 9;
        var hum = new SoundBuffer(length, seed: 9).Noise().LowPass(170).HighPass(50);
        return new SoundBuffer(length, seed: 8).Noise().LowPass(900).HighPass(260).Add(hum, 2.5f)
            .Shape(t => 1 + 0.07f * Sin(Tau * 3 * t) + 0.05f * Sin(Tau * 7 * t + 2)).ToClip("Tyres");
    }

    /// <summary>Two tones, a third apart.</summary>
    public static AudioClip Horn()
    {
        var sound = new SoundBuffer(1);
        foreach (var hertz in (ReadOnlySpan<float>)[185, 233])
            sound.Tone(hertz, overtones: 15, shift: 0.3f, fading: 0.8f);
        return sound.Distort(0.5f).LowPass(4200).ToClip("Horn", 0.7f);
    }

    /// <summary>Air let out of the brakes.</summary>
    public static AudioClip AirBrake() =>
        new SoundBuffer(0.8f, seed: 12)
            .Noise()
            .HighPass(1500)
            .LowPass(6000)
            .Shape(t => Min(1, t * 60) * Exp(-t * 5) * (1 - t))
            .ToClip("AirBrake", 0.7f);

    /// <summary>The relay of the turn signals. It ticks higher when it switches on than when it switches off.</summary>
    public static AudioClip RelayOn() => Tick("RelayOn", 1900);
    public static AudioClip RelayOff() => Tick("RelayOff", 1400);

    static AudioClip Tick(string name, float hertz) =>
        new SoundBuffer(0.08f).Add(
            0, 0.08f,
            t =>
                (Sin(Tau * hertz * t) + 0.4f * Sin(Tau * hertz * 2.3f * t)) * Exp(-t * 230)
                    + 0.5f * Sin(Tau * hertz / 3.1f * t) * Exp(-t * 110))
            .ToClip(name, 0.6f);

    /// <summary>The kingpin drops into its lock: a heavy blow, then a lighter one of the jaws that close.</summary>
    public static AudioClip Hitch()
    {
        var sound = new SoundBuffer(0.9f, seed: 21);
        Blow(sound, 0, 1, 75);
        Blow(sound, 0.17f, 0.5f, 130);
        return sound.Distort(1.2f).ToClip("Hitch");
    }

    /// <summary>Sheet metal that hits something, bends and rattles.</summary>
    public static AudioClip Crash()
    {
        var sound = new SoundBuffer(1.1f, seed: 22);
        Blow(sound, 0, 1.3f, 92);
        var random = new Random(26);
        for (var piece = 1; piece <= 7; piece++)
            Blow(sound, 0.06f * piece * (0.7f + 0.4f * random.NextSingle()), 0.55f / (1 + piece), 150 + 260 * random.NextSingle());
        var sheet = new SoundBuffer(1.1f, seed: 23).Noise().LowPass(3200).Shape(t => Min(1, t * 1000) * Exp(-t * 9) * (1 - t));
        return sound.Add(sheet, 2.6f).HighPass(50).Distort(1.4f).ToClip("Crash");
    }

    /// <summary>A wheel that drops into a hole or strikes a kerb.</summary>
    public static AudioClip Bump()
    {
        var sound = new SoundBuffer(0.35f, seed: 24).Add(0, 0.35f, t => Sin(Tau * (105 - 80 * t) * t) * Exp(-t * 22));
        return sound.Add(new SoundBuffer(0.35f, seed: 25).Noise().LowPass(700).Shape(t => Min(1, t * 300) * Exp(-t * 9) * (1 - t)), 2.5f)
            .HighPass(45).ToClip("Bump", 0.7f);
    }

    static void Blow(SoundBuffer sound, float start, float strength, float hertz)
    {
        sound.Add(start, 0.6f, t => strength * Sin(Tau * hertz * t) * Exp(-t * 16));
        foreach (var ring in (ReadOnlySpan<float>)[3.3f, 5.9f, 9.7f, 15.2f])
            sound.Add(start, 0.6f, t => 0.22f * strength * Sin(Tau * hertz * ring * t) * Exp(-t * (8 + ring)));
    }
}
