namespace Streethaul.Content.Samples;

using static MathF;

/// <summary>Generates the sounds of guns, hits, explosions and steps.</summary>
static class CombatNoise
{
    /// <summary>A heavy bullet from a short barrel, and its echo from the houses.</summary>
    public static AudioClip Revolver() => Shot("Revolver", seconds: 0.9f, hertz: 150, crackle: 5200, decay: 11, seed: 101);

    /// <summary>A shorter shot with less echo, because the next one follows at once.</summary>
    public static AudioClip TommyGun() => Shot("TommyGun", seconds: 0.35f, hertz: 190, crackle: 6400, decay: 22, seed: 104);

    static AudioClip Shot(string name, float seconds, float hertz, float crackle, float decay, int seed)
    {
        var crack = new SoundBuffer(seconds, seed).Noise().HighPass(500).LowPass(crackle).Shape(t => Exp(-t * seconds * 60));
        var echo = new SoundBuffer(seconds, seed + 1)
            .Noise()
            .LowPass(900)
            .HighPass(120)
            .Shape(t => Min(1, t * seconds * 25) * Exp(-t * seconds * decay) * (1 - t));
        var boom = new SoundBuffer(seconds).Add(0, seconds, t => Sin(Tau * (hertz * t - hertz * 0.9f * t * t)) * Exp(-t * 26));
        return crack.Add(echo, 1.6f).Add(boom, 1.3f).Distort(1.6f).HighPass(60).ToClip(name);
    }

    /// <summary>The magazine is taken out, another one goes in, and the lock snaps shut.</summary>
    public static AudioClip Reload()
    {
        var sound = new SoundBuffer(1.2f, seed: 107);
        Clack(sound, 0.05f, 0.5f, 1500);
        Clack(sound, 0.55f, 0.8f, 1050);
        Clack(sound, 0.95f, 0.7f, 1800);
        Clack(sound, 1.02f, 1, 1250);
        return sound.HighPass(200).ToClip("Reload", 0.6f);
    }

    static void Clack(SoundBuffer sound, float start, float strength, float hertz) => sound.Add(start, 0.12f, t =>
        strength * (Sin(Tau * hertz * t) + 0.6f * Sin(Tau * hertz * 2.7f * t) + 0.5f * Sin(Tau * hertz * 0.23f * t)) * Exp(-t * 70));

    /// <summary>A bullet hits sheet metal.</summary>
    public static AudioClip BulletHit()
    {
        var sound = new SoundBuffer(0.4f);
        foreach (var (hertz, gain) in (ReadOnlySpan<(float, float)>)[(310, 1), (870, 0.7f), (1730, 0.5f), (2960, 0.35f), (4130, 0.2f)])
            sound.Add(0, 0.4f, t => gain * Sin(Tau * hertz * t) * Exp(-t * (14 + hertz / 120)) * (1 - t / 0.4f));
        return sound.Add(new SoundBuffer(0.4f, seed: 109).Noise().HighPass(1800).Shape(t => Exp(-t * 60)), 0.8f)
            .Distort(1.2f)
            .ToClip("BulletHit", 0.7f);
    }

    /// <summary>A car explodes: first a deep thud, then fire and falling pieces.</summary>
    public static AudioClip Blast()
    {
        const float length = 2.6f;
        var thud = new SoundBuffer(length).Add(0, length, t => Sin(Tau * 20 * (1 - Exp(-t * 5)) + Tau * 32 * t) * Exp(-t * 3.2f));
        var fire = new SoundBuffer(length, seed: 111)
            .Noise()
            .LowPass(620)
            .HighPass(45)
            .Shape(t => Min(1, t * 300) * Exp(-t * 5.5f) * (1 - t));
        var crack = new SoundBuffer(length, seed: 112).Noise().LowPass(4200).HighPass(300).Shape(t => Exp(-t * 45));
        var sound = thud.Add(fire, 4).Add(crack, 1.2f);
        var random = new Random(113);
        for (var piece = 0; piece < 9; piece++)
            Clack(sound, 0.7f + 1.5f * random.NextSingle(), 0.12f + 0.1f * random.NextSingle(), 400 + 900 * random.NextSingle());
        return sound.Distort(1.5f).HighPass(30).ToClip("Blast", 0.95f);
    }

    // Two different steps of a shoe on asphalt. The heel comes first.
    public static AudioClip Step() => Step("Step", heel: 115, seed: 117);
    public static AudioClip OtherStep() => Step("OtherStep", heel: 104, seed: 118);

    static AudioClip Step(string name, float heel, int seed)
    {
        var sound = new SoundBuffer(0.22f).Add(0, 0.15f, t => Sin(Tau * heel * t) * Exp(-t * 55));
        var sole = new SoundBuffer(0.22f, seed)
            .Noise()
            .LowPass(2600)
            .HighPass(400)
            .Shape(t => Exp(-t * 22) + 0.5f * Exp(-Pow((t - 0.4f) * 9, 2)) * (1 - t));
        return sound.Add(sole, 0.7f).HighPass(60).ToClip(name, 0.5f);
    }
}
