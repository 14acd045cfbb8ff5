namespace Streethaul.Content;

using static MathF;

/// <summary>
/// A six-cylinder diesel: three combustions a turn, each a thump in the exhaust and a knock on the block. No cylinder is
/// quite like the next, which makes the slow lope under the hum.
/// </summary>
static class EngineNoise
{
    /// <summary>Turns a minute at which the loops are made.</summary>
    public const float IdleRpm = 600, RunningRpm = 1300;

    /// <summary>Two turns each. The same in every loop, so that they stay in step.</summary>
    const int Cycles = 39;

    /// <summary>How strong each cylinder is, and how late in shares of the time between two.</summary>
    static readonly (float Strength, float Late)[] cylinders =
    [
        (1.12f, 0), (0.9f, 0.05f), (1.04f, 0.02f), (0.82f, 0.07f), (1.08f, 0.01f), (0.94f, 0.04f)
    ];

    public static AudioClip Idle() => Make("EngineIdle", IdleRpm, thumpSeconds: 0.0032f, knock: 0.42f, growl: 0.25f);
    public static AudioClip Coasting() => Make("EngineCoasting", RunningRpm, thumpSeconds: 0.0024f, knock: 0.22f, growl: 0.2f);
    public static AudioClip Pulling() => Make("EnginePulling", RunningRpm, thumpSeconds: 0.0014f, knock: 0.4f, growl: 0.5f);

    /// <param name="thumpSeconds">The shorter, the harder the exhaust barks.</param>
    /// <param name="knock">Loudness of the block beside that of the exhaust.</param>
    /// <param name="growl">Loudness of the gas that rushes through the pipes.</param>
    static AudioClip Make(string name, float rpm, float thumpSeconds, float knock, float growl)
    {
        var random = new Random(4);
        float Hiss() => 2 * random.NextSingle() - 1;
        var exhaust = Fire(rpm, random, t => t / thumpSeconds * Exp(-t / thumpSeconds))
            .HighPass(45)
            .HighPass(45)
            .Ring(125, 1.5f, 1.2f)
            .Ring(240, 2, 1.6f);
        var pipes = Fire(rpm, random, t => Hiss() * Exp(-t * 130)).LowPass(520).HighPass(140).Ring(340, 2, 1);
        var block = Fire(rpm, random, t => Hiss() * Exp(-t * 330)).HighPass(500).Ring(950, 3, 2).Ring(1750, 3, 1.4f).LowPass(2100);
        return exhaust.Level(0.3f)
            .Add(pipes.Level(0.3f), growl)
            .Add(block.Level(0.3f), knock)
            .Drive(0.8f)
            .LowPass(5000)
            .HighPass(25)
            .Level(0.2f)
            .AsItIs(name);
    }

    /// <summary>Lays the wave on a tape once for every combustion.</summary>
    static Tape Fire(float rpm, Random random, Func<float, float> wave)
    {
        var count = Cycles * cylinders.Length;
        var interval = 120 / rpm / cylinders.Length;
        var tape = new Tape(count * interval);
        for (var i = 0; i < count; i++)
        {
            var (strength, late) = cylinders[i % cylinders.Length];
            strength *= 0.88f + 0.24f * random.NextSingle();
            tape.Add((i + late + 0.025f * random.NextSingle()) * interval, 0.04f, t => strength * wave(t));
        }
        return tape;
    }

    /// <summary>The fan and the faint song of the axle's gears, which rise with the road speed whatever the gear.</summary>
    public static AudioClip Driveline()
    {
        const float length = 5;
        return new Tape(length, seed: 6).Noise().LowPass(420).HighPass(110).Ring(310, 14, 1.5f).ToClip("Driveline");
    }

    /// <summary>The gearbox's air cylinder: a puff, and the knock of the gear going in.</summary>
    public static AudioClip Shift() =>
        new Tape(0.35f, seed: 7).Noise().HighPass(1400).LowPass(4500).Shape(t => Min(1, t * 25) * Exp(-t * 6) * (1 - t))
            .Add(0.16f, 0.18f, t => 0.25f * (Sin(Tau * 120 * t) + 0.5f * Sin(Tau * 310 * t)) * Exp(-t * 45)).ToClip("Shift", 0.7f);
}
