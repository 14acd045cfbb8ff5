using System.Numerics;

namespace Streethaul.Geometry;

/// <summary>Finds an outline around points: from each point it goes on to that near neighbour which lies farthest to the right.</summary>
public static class ConcaveHullNearestNeighbors
{
    /// <summary>
    /// Returns a ring that begins at the leftmost point and isn't closed. The more neighbours (<paramref name="k"/>) are compared, the
    /// smoother it is.
    /// </summary>
    public static List<Vector2> ComputeConcaveHull(List<Vector2>? points, int k)
    {
        if (points is not { Count: >= 3 })
            throw new ArgumentException("At least 3 points required to compute a concave hull.");
        if (k < 3)
            throw new ArgumentException("K must be at least 3 to form a polygon.");
        var previousDirection = -Vector2.UnitY;
        var currentPoint = points.OrderBy(p => p.X).ThenBy(p => p.Y).First();
        var hull = new List<Vector2> { currentPoint };
        var visited = new HashSet<Vector2> { currentPoint };
        while (true)
        {
            // HACK: if no neighbour is left, the result is (0, 0). So a real point at (0, 0) ends the search too.
            var next = GetKNearestNeighbors(points, currentPoint, k)
                .OrderBy(p => AngleBetween(previousDirection, currentPoint, p)).FirstOrDefault(p => !visited.Contains(p));
            if (next == Vector2.Zero)
                return hull;
            hull.Add(next);
            visited.Add(next);
            previousDirection = (next - currentPoint).Normalized();
            currentPoint = next;
        }
    }

    /// <summary>Returns the nearest points, nearest first. They include the target if it is one of the points.</summary>
    public static List<Vector2> GetKNearestNeighbors(List<Vector2> points, Vector2 target, int k) =>
        [.. points.OrderBy(p => Vector2.Distance(p, target)).Take(k)];

    /// <summary>
    /// The angle in degrees from the direction to the candidate, counter-clockwise. Exactly backwards it is 180, never -180.
    /// </summary>
    public static float AngleBetween(Vector2 previousDir, Vector2 current, Vector2 candidate)
    {
        var direction = (candidate - current).Normalized();
        var side = GeneralGeometry.cross(previousDir, direction);
        var angle = Rotations.Degrees(MathF.Atan2(MathF.Abs(side), Vector2.Dot(previousDir, direction)));
        return side < 0 ? -angle : angle;
    }
}
