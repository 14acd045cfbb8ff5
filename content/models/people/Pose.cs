namespace Streethaul.Content;

/// <summary>Degrees of a limb's two joints; positive swings the upper part forwards and bends the lower one.</summary>
public readonly record struct Limb(float Swing, float Bend);

/// <summary>How a person stands at one moment.</summary>
public readonly record struct Pose(Limb LeftLeg, Limb RightLeg, Limb LeftArm, Limb RightArm, float Lean = 0, float Rise = 0, float HeadTurn = 0)
{
    /// <summary>Metres that two steps cover: feet don't slide when the phase follows the way walked.</summary>
    public const float StrideLength = 1.5f;

    public static readonly Pose Standing = new(new(1, 3), new(-1, 2), new(2, 12), new(-2, 9));

    /// <summary>Phase runs from 0 to 1 over two steps.</summary>
    public static Pose Walking(float phase)
    {
        var (s, c) = MathF.SinCos(phase * MathF.Tau);
        return new Pose(
            new(26 * s, 6 + 40 * MathF.Max(0, c)), new(-26 * s, 6 + 40 * MathF.Max(0, -c)),
            new(-24 * s, 18), new(24 * s, 18), Lean: 3, Rise: -0.035f * s * s);
    }

    /// <summary>Moves the hands about while talking; phase as above.</summary>
    public static Pose Talking(float phase)
    {
        var (s, c) = MathF.SinCos(phase * MathF.Tau);
        return new Pose(new(2, 3), new(-3, 4), new(24 + 12 * s, 72 + 14 * c), new(8 + 4 * c, 25 + 6 * s), HeadTurn: 10 * s);
    }
}
