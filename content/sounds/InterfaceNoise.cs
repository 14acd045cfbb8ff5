namespace Streethaul.Content;

using static MathF;

static class InterfaceNoise
{
    public static AudioClip Click() =>
        new Tape(0.07f).Add(0, 0.07f, t => (Sin(Tau * 1150 * t) + 0.4f * Sin(Tau * 2300 * t)) * Exp(-t * 95) * Min(1, t * 2000)).ToClip("Click", 0.4f);

    /// <summary>Four bells upwards.</summary>
    public static AudioClip Reward()
    {
        var tape = new Tape(1.8f);
        foreach (var (start, hertz) in (ReadOnlySpan<(float, float)>)[(0, 523.25f), (0.11f, 659.26f), (0.22f, 783.99f), (0.36f, 1046.5f)])
            tape.Add(start, 1.4f, t => (Sin(Tau * hertz * t) + 0.35f * Sin(Tau * 2.76f * hertz * t) * Exp(-t * 6)) * Exp(-t * 3.4f) * Min(1, t * 500) * Min(1, (1.4f - t) * 10));
        return tape.ToClip("Reward", 0.6f);
    }
}
