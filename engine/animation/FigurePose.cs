namespace Streethaul.Engine;

/// <summary>
/// How a figure stands: two poses of its <see cref="PoseTexture"/>, named by
/// the texels at which they begin, and how much the second one counts.
/// </summary>
public readonly record struct FigurePose(int From, int To, float Share)
{
    /// <summary>For a figure that has no clip yet, and isn't drawn.</summary>
    public static FigurePose None => new(-1, -1, 0);

    public bool IsNone => From < 0;

    /// <summary>0 to 1: a figure that comes into sight far away grows from nothing.</summary>
    public float Size { get; init; } = 1;
}
