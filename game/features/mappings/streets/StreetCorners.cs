using System.Numerics;

namespace Streethaul.Features;

/// <summary>
/// Rounds the corners of streets, except where another street joins: rounding removes the corner's point, to which the other street is
/// connected.
/// </summary>
sealed class StreetCorners
{
    const float SquareTurn = 0.25f, Cut = 8;

    readonly HashSet<Vector2d> seen = [], shared = [];

    public void Clear()
    {
        seen.Clear();
        shared.Clear();
    }

    /// <summary>Must be called with every position of every street before the first call of <see cref="Round"/>.</summary>
    public void AddPosition(Vector2d coordinate)
    {
        if (!seen.Add(coordinate))
            shared.Add(coordinate);
    }

    /// <param name="coordinates">Latitude and longitude of each of the points.</param>
    public List<Vector3> Round(List<Vector3> points, Vector2d[] coordinates)
    {
        var rounded = new List<Vector3>(points.Count + 4) { points[0] };
        for (int start = 0, end = 1; end < points.Count; end++)
        {
            if (end + 1 < points.Count && !shared.Contains(coordinates[end]))
                continue;
            rounded.AddRange(Smoothing.InterpolateCorners(points.GetRange(start, end - start + 1), SquareTurn, Cut).Skip(1));
            start = end;
        }
        return rounded;
    }
}
