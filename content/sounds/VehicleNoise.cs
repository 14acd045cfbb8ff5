namespace Streethaul.Content;

using static MathF;

/// <summary>Sounds of parked cars and of trams.</summary>
static class VehicleNoise
{
    /// <summary>
    /// A starter motor, which slows down at each compression of the engine. The sound is as long as drivers need to start their car.
    /// </summary>
    public static AudioClip Starter()
    {
        const float length = 2.8f, compressions = 7.5f;
        var motor = new SoundBuffer(length).Add(0, length, t =>
        {
            var turns = 290 * t + 0.7f * Sin(Tau * compressions * t);
            var effort = 0.65f - 0.35f * Cos(Tau * compressions * t);
            var sum = 0f;
            for (var k = 1; k < 6; k++)
                sum += Sin(Tau * k * turns) / k;
            return sum * effort;
        });
        var engine = new SoundBuffer(length, seed: 121)
            .Noise()
            .LowPass(600)
            .HighPass(90)
            .Shape(t => Pow(0.5f - 0.5f * Cos(Tau * compressions * length * t), 3));
        return motor.Level(0.1f)
            .Add(engine.Level(0.2f))
            .HighPass(80)
            .LowPass(2800)
            .Shape(t => Min(1, 40 * Min(t, 1 - t)))
            .ToClip("Starter", 0.7f);
    }

    public static AudioClip DoorOpens()
    {
        var sound = new SoundBuffer(0.4f).Add(0.05f, 0.3f, t => 0.5f * Sin(Tau * 165 * t) * Exp(-t * 30));
        AddLatch(sound, 0, 0.5f, 1700);
        AddLatch(sound, 0.04f, 0.4f, 1150);
        return sound.Add(new SoundBuffer(0.4f, seed: 123).Noise().LowPass(1200).Shape(t => Min(1, t * 20) * Exp(-t * 12) * (1 - t)), 0.5f)
            .HighPass(70)
            .ToClip("DoorOpens", 0.6f);
    }

    public static AudioClip DoorShuts()
    {
        var sound = new SoundBuffer(0.5f).Add(0.03f, 0.4f, t => (Sin(Tau * 88 * t) + 0.5f * Sin(Tau * 141 * t)) * Exp(-t * 20));
        AddLatch(sound, 0, 0.25f, 1300);
        return sound.Add(new SoundBuffer(0.5f, seed: 115).Noise().LowPass(800).Shape(t => Min(1, t * 40) * Exp(-t * 16)), 1.5f)
            .HighPass(50)
            .ToClip("DoorShuts", 0.6f);
    }

    /// <summary>A door with two leaves, moved by compressed air.</summary>
    public static AudioClip TramDoor()
    {
        var air = new SoundBuffer(1.1f, seed: 125).Noise().HighPass(900).LowPass(5000).Shape(t => Min(1, t * 25) * Exp(-t * 4) * (1 - t));
        return air.Add(0.75f, 0.3f, t => 0.3f * (Sin(Tau * 110 * t) + 0.5f * Sin(Tau * 260 * t)) * Exp(-t * 28))
            .HighPass(60)
            .ToClip("TramDoor", 0.6f);
    }

    static void AddLatch(SoundBuffer sound, float start, float strength, float hertz) => sound.Add(start, 0.12f, t =>
        strength * (Sin(Tau * hertz * t) + 0.6f * Sin(Tau * hertz * 2.7f * t) + 0.5f * Sin(Tau * hertz * 0.23f * t)) * Exp(-t * 70));

    /// <summary>Electric motors with their gears, and wheels on rails.</summary>
    public static AudioClip TramHum()
    {
        const float length = 6;
        // Each frequency fits into the length a whole number of times, so that the
        // loop has no seam. The two motors differ a little, so their sum pulsates.
        var motors = new SoundBuffer(length).Add(
            0,
            length,
            static t =>
                Sin(Tau * 100 * t)
                    + 0.6f * Sin(Tau * 200.5f * t)
                    + 0.45f * Sin(Tau * 301 * t)
                    + 0.4f * Sin(Tau * 300 * t)
                    + 0.25f * Sin(Tau * 602 * t)
                    + 0.12f * Sin(Tau * 903 * t));
        var wheels = new SoundBuffer(length, seed: 127).Noise().LowPass(700).HighPass(120).Resonate(430, 4, 1);
        return motors.Level(0.13f).Add(wheels.Level(0.1f)).ToClipUnscaled("TramHum");
    }

    /// <summary>A bell that the driver strikes three times a second.</summary>
    public static AudioClip TramBell()
    {
        const int strokes = 3;
        var sound = new SoundBuffer(1);
        for (var stroke = 0; stroke < strokes; stroke++)
            foreach (var (hertz, gain, decay) in (ReadOnlySpan<(float, float, float)>)
            [
                (780, 1, 5), (1560, 0.5f, 7), (2130, 0.6f, 9), (3290, 0.35f, 14), (4570, 0.2f, 20)
            ])
                sound.Add(stroke / (float)strokes, 1, t => gain * Sin(Tau * hertz * t) * Exp(-t * decay) * (1 - t));
        return sound.Level(0.16f).ToClipUnscaled("TramBell");
    }
}
