using System.Runtime.InteropServices;

namespace Streethaul.Content;

/// <summary>Moves smoothly through several postures. Whatever two successive postures have in common doesn't move between them.</summary>
sealed class PostureTrack
{
    static readonly int values = Marshal.SizeOf<Posture>() / sizeof(float);

    readonly ClipCurve[] curves;

    /// <param name="loop">Seconds after which the track starts again, or 0 for a track that ends.</param>
    public PostureTrack(float loop, params (float Time, Posture Posture)[] keys)
    {
        curves = new ClipCurve[values];
        for (var i = 0; i < values; i++)
            curves[i] = new ClipCurve(loop, [.. keys.Select(key => (key.Time, Values(ref key.Posture)[i]))]);
    }

    public Posture At(float time)
    {
        var posture = new Posture();
        var result = Values(ref posture);
        for (var i = 0; i < values; i++)
            result[i] = curves[i].At(time);
        return posture;
    }

    /// <summary>Returns all values of a posture. This works because it consists only of floats.</summary>
    static Span<float> Values(ref Posture posture) => MemoryMarshal.Cast<Posture, float>(MemoryMarshal.CreateSpan(ref posture, 1));
}
