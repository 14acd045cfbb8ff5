namespace Streethaul.Content;

using static MathF;

/// <summary>
/// The sound of a six-cylinder diesel engine: three combustions a turn, each with a thump in the exhaust and a knock in the engine block.
/// The cylinders differ a little, which gives the sound its slow, uneven rhythm.
/// </summary>
static class EngineNoise
{
    public const float IdleRpm = 600, RunningRpm = 1300; // engine speeds at which the loops were made

    /// <summary>
    /// Number of cycles in a loop; a cycle is two turns of the engine. All loops have the same number, so that they stay in phase.
    /// </summary>
    const int Cycles = 39;

    /// <summary>Strength of each cylinder, and its delay as a share of the time between two combustions.</summary>
    static readonly (float Strength, float Late)[] cylinders =
    [
        (1.12f, 0), (0.9f, 0.05f), (1.04f, 0.02f), (0.82f, 0.07f), (1.08f, 0.01f), (0.94f, 0.04f)
    ];

    public static AudioClip Idle() => Make("EngineIdle", IdleRpm, thumpSeconds: 0.0032f, knock: 0.42f, growl: 0.25f);
    public static AudioClip Coasting() => Make("EngineCoasting", RunningRpm, thumpSeconds: 0.0024f, knock: 0.22f, growl: 0.2f);
    public static AudioClip Pulling() => Make("EnginePulling", RunningRpm, thumpSeconds: 0.0014f, knock: 0.4f, growl: 0.5f);

    /// <param name="thumpSeconds">Length of a thump. The shorter it is, the harder the exhaust sounds.</param>
    /// <param name="knock">Loudness of the engine block relative to the exhaust.</param>
    /// <param name="growl">Loudness of the gas in the pipes relative to the exhaust.</param>
    static AudioClip Make(string name, float rpm, float thumpSeconds, float knock, float growl)
    {
        var random = new Random(4);
        float Hiss() => 2 * random.NextSingle() - 1;
        var exhaust = AddCombustions(rpm, random, t => t / thumpSeconds * Exp(-t / thumpSeconds))
            .HighPass(45)
            .HighPass(45)
            .Resonate(125, 1.5f, 1.2f)
            .Resonate(240, 2, 1.6f);
        var pipes = AddCombustions(rpm, random, t => Hiss() * Exp(-t * 130)).LowPass(520).HighPass(140).Resonate(340, 2, 1);
        var block = AddCombustions(rpm, random, t => Hiss() * Exp(-t * 330)).HighPass(500)
            .Resonate(950, 3, 2)
            .Resonate(1750, 3, 1.4f)
            .LowPass(2100);
        return exhaust.Level(0.3f)
            .Add(pipes.Level(0.3f), growl)
            .Add(block.Level(0.3f), knock)
            .Distort(0.8f)
            .LowPass(5000)
            .HighPass(25)
            .Level(0.2f)
            .ToClipUnscaled(name);
    }

    /// <summary>Adds the wave once for every combustion.</summary>
    static SoundBuffer AddCombustions(float rpm, Random random, Func<float, float> wave)
    {
        var count = Cycles * cylinders.Length;
        var interval = 120 / rpm / cylinders.Length;
        var sound = new SoundBuffer(count * interval);
        for (var i = 0; i < count; i++)
        {
            var (strength, late) = cylinders[i % cylinders.Length];
            strength *= 0.88f + 0.24f * random.NextSingle();
            sound.Add((i + late + 0.025f * random.NextSingle()) * interval, 0.04f, t => strength * wave(t));
        }
        return sound;
    }

    /// <summary>The sound of the fan and the axle's gears. Its pitch rises with the road speed, whatever the gear.</summary>
    public static AudioClip Driveline()
    {
        const float length = 5;
        return new SoundBuffer(length, seed: 6).Noise().LowPass(420).HighPass(110).Resonate(310, 14, 1.5f).ToClip("Driveline");
    }

    /// <summary>The sound of a gear change: a puff of the gearbox's air cylinder, and the knock of the gear.</summary>
    public static AudioClip Shift() =>
        new SoundBuffer(0.35f, seed: 7).Noise().HighPass(1400).LowPass(4500).Shape(t => Min(1, t * 25) * Exp(-t * 6) * (1 - t))
            .Add(0.16f, 0.18f, t => 0.25f * (Sin(Tau * 120 * t) + 0.5f * Sin(Tau * 310 * t)) * Exp(-t * 45)).ToClip("Shift", 0.7f);
}
