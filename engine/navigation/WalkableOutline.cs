using System.Numerics;

namespace Streethaul.Engine;

/// <summary>
/// A level piece of walkable ground. Pieces are connected if they touch or overlap and differ in height by no more than a step. Where they
/// overlap, the higher one counts; the lower one remains only if there is room to walk under the other.
/// </summary>
/// <param name="Corners">The corners (x and z) in order, in either direction.</param>
/// <param name="Height">The height in metres.</param>
/// <param name="Area">A number from 0 to 31. A search for a path can exclude areas.</param>
public sealed record WalkableOutline(IReadOnlyList<Vector2> Corners, float Height, int Area = 0)
{
    /// <summary>The highest step between two connected pieces, in metres.</summary>
    public const float StepHeight = 0.5f;

    public static WalkableOutline Rectangle(Vector2 least, Vector2 most, float height = 0, int area = 0) =>
        new([least, new Vector2(most.X, least.Y), most, new Vector2(least.X, most.Y)], height, area);
}
