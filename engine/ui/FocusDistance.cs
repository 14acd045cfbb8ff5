using System.Numerics;

namespace Streethaul.Engine;

/// <summary>Rates widgets to which an arrow key could move the focus.</summary>
static class FocusDistance
{
    /// <summary>What a gap beside the row costs for the keys left and right. It costs much, so that the focus stays in the row.</summary>
    const float OffRowWeight = 8;

    /// <summary>What a gap beside the column costs for the keys up and down, which may leave it.</summary>
    const float OffColumnWeight = 3;

    /// <summary>
    /// The cost of moving the focus between two widgets; the lowest is chosen. It is infinite for a widget that doesn't lie in the
    /// direction. Gaps across the direction cost more than gaps along it.
    /// </summary>
    public static float Between(RectTransform from, RectTransform to, Vector2 direction)
    {
        var (minA, maxA) = Edges(from);
        var (minB, maxB) = Edges(to);
        var ahead = Vector2.Dot((minB + maxB - minA - maxA) / 2, direction);
        if (ahead <= 1)
            return float.PositiveInfinity;
        var side = new Vector2(MathF.Abs(direction.Y), MathF.Abs(direction.X));
        var gapAhead = direction.X + direction.Y > 0 ? Vector2.Dot(minB - maxA, direction) : Vector2.Dot(maxB - minA, direction);
        if (gapAhead < -ahead / 2)
            return float.PositiveInfinity;
        var gapAside = MathF.Max(0, MathF.Max(Vector2.Dot(minB - maxA, side), Vector2.Dot(minA - maxB, side)));
        var offset = MathF.Abs(Vector2.Dot((minB + maxB - minA - maxA) / 2, side));
        return MathF.Max(0, gapAhead) + gapAside * (direction.X != 0 ? OffRowWeight : OffColumnWeight) + offset * 0.1f;
    }

    /// <summary>
    /// The cost of moving the focus from the last widget of a row or column to its other end. It is infinite for a widget that isn't in
    /// the same row or column, and lowest for the farthest one.
    /// </summary>
    public static float Around(RectTransform from, RectTransform to, Vector2 direction)
    {
        var (minA, maxA) = Edges(from);
        var (minB, maxB) = Edges(to);
        var side = new Vector2(MathF.Abs(direction.Y), MathF.Abs(direction.X));
        var behind = Vector2.Dot((minA + maxA - minB - maxB) / 2, direction);
        var isInLine = Vector2.Dot(maxA - minB, side) > 0 && Vector2.Dot(maxB - minA, side) > 0;
        return behind > 1 && isInLine ? -behind : float.PositiveInfinity;
    }

    static (Vector2 Min, Vector2 Max) Edges(RectTransform rect)
    {
        var matrix = rect.ToPixels;
        var a = Vector2.Transform(rect.Corner, matrix);
        var b = Vector2.Transform(rect.Corner + rect.Size, matrix);
        return (Vector2.Min(a, b), Vector2.Max(a, b));
    }
}
