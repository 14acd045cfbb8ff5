using System.Numerics;

namespace Streethaul.Engine;

/// <summary>
/// A level piece of ground on which one can walk. Pieces that touch or overlap, and
/// differ by no more than a step, are one ground; the higher one lies on top.
/// </summary>
/// <param name="Corners">In order, either way round; x and z.</param>
/// <param name="Height">Metres.</param>
/// <param name="Area">From 0 to 31. Whoever looks for a way can leave areas out.</param>
public sealed record WalkableOutline(IReadOnlyList<Vector2> Corners, float Height, int Area = 0)
{
    /// <summary>The highest step that one takes between two pieces, in metres.</summary>
    public const float StepHeight = 0.5f;

    public static WalkableOutline Rectangle(Vector2 least, Vector2 most, float height = 0, int area = 0) =>
        new([least, new Vector2(most.X, least.Y), most, new Vector2(least.X, most.Y)], height, area);
}
