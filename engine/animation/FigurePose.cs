namespace Streethaul.Engine;

/// <summary>
/// The pose of a figure as a mixture of two poses in a <see cref="PoseTexture"/>. From and To are the indices of their first pixels;
/// Share is the share of the second pose.
/// </summary>
public readonly record struct FigurePose(int From, int To, float Share)
{
    /// <summary>The value for a figure that has no clip yet and isn't drawn.</summary>
    public static FigurePose None => new(-1, -1, 0);

    public bool IsNone => From < 0;

    /// <summary>A scale from 0 to 1. Figures that appear far away grow from 0, which is less noticeable.</summary>
    public float Size { get; init; } = 1;
}
