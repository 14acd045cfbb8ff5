/*
 * Synthesises the short sounds of the interface: a click from two decaying tones, and jingles for
 * which Bells adds one ringing tone with a higher partial per entry to a single buffer.
 */
namespace Streethaul.Content;

using static MathF;

static class InterfaceNoise
{
    public static AudioClip Click() =>
        new SoundBuffer(0.07f)
            .Add(0, 0.07f, t => (Sin(Tau * 1150 * t) + 0.4f * Sin(Tau * 2300 * t)) * Exp(-t * 95) * Min(1, t * 2000))
            .ToClip("Click", 0.4f);

    /// <summary>Two quick bells, like those of a cash register.</summary>
    public static AudioClip Paid() => Bells("Paid", [(0, 783.99f), (0.09f, 1046.5f)]);

    /// <summary>Four bells with rising pitch.</summary>
    public static AudioClip Reward() => Bells("Reward", [(0, 523.25f), (0.11f, 659.26f), (0.22f, 783.99f), (0.36f, 1046.5f)]);

    static AudioClip Bells(string name, ReadOnlySpan<(float Start, float Hertz)> bells)
    {
        const float ringing = 1.4f;
        // The last entry sets the length, so it must start latest: 0.09 + 1.4 + 0.01 = 1.5 seconds
        // for Paid. In a shorter buffer its tail would wrap round to the start.
        var sound = new SoundBuffer(bells[^1].Start + ringing + 0.01f);
        foreach (var (start, hertz) in bells)
            sound.Add(
                start,
                ringing,
                t =>
                    (Sin(Tau * hertz * t) + 0.35f * Sin(Tau * 2.76f * hertz * t) * Exp(-t * 6))
                        * Exp(-t * 3.4f)
                        * Min(1, t * 500)
                        * Min(1, (ringing - t) * 10));
        return sound.ToClip(name, 0.6f);
    }
}
