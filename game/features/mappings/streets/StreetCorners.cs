using System.Numerics;

namespace Streethaul.Features;

/// <summary>
/// Rounds the corners of streets, but for those where another street joins: cut off, they would leave it without a connection.
/// </summary>
sealed class StreetCorners
{
    const float SquareTurn = 0.25f, Cut = 8;

    readonly HashSet<Vector2d> seen = [], shared = [];

    public void Forget()
    {
        seen.Clear();
        shared.Clear();
    }

    /// <summary>Every position of every street goes through here before the first corner is rounded.</summary>
    public void Note(Vector2d coordinate)
    {
        if (!seen.Add(coordinate))
            shared.Add(coordinate);
    }

    /// <param name="coordinates">Those of the points.</param>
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
