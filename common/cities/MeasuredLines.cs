using System.Numerics;

namespace Streethaul.Common;

/// <summary>Points a metre apart along lines on the ground. They measure distances independently of the game's own geometry.</summary>
sealed class MeasuredLines
{
    const float Cell = 16;

    readonly Dictionary<(int, int), List<Vector2>> cells = [];

    public static Vector2 Flat(Vector3 point) => new(point.X, point.Z);

    public void AddLine(IReadOnlyList<Vector3> line)
    {
        for (var i = 1; i < line.Count; i++)
            for (float step = 0, steps = MathF.Floor(Vector3.Distance(line[i - 1], line[i])) + 1; step <= steps; step++)
            {
                var point = Flat(Vector3.Lerp(line[i - 1], line[i], step / steps));
                if (!cells.TryGetValue(CellOf(point), out var here))
                    cells[CellOf(point)] = here = [];
                here.Add(point);
            }
    }

    static (int X, int Y) CellOf(Vector2 point) => ((int)MathF.Floor(point.X / Cell), (int)MathF.Floor(point.Y / Cell));

    /// <summary>
    /// The distance from a closed ring or a single point to the nearest mark: 0 if a mark lies inside, and the limit if none is within it.
    /// </summary>
    public float DistanceTo(Vector2[] ring, float limit)
    {
        var low = CellOf(ring.Aggregate(Vector2.Min) - new Vector2(limit));
        var high = CellOf(ring.Aggregate(Vector2.Max) + new Vector2(limit));
        for (var x = low.X; x <= high.X; x++)
            for (var y = low.Y; y <= high.Y; y++)
                if (cells.TryGetValue((x, y), out var here))
                    foreach (var mark in here)
                        limit = MathF.Min(limit, Distance(ring, mark));
        return limit;
    }

    static float Distance(Vector2[] ring, Vector2 point)
    {
        var nearest = float.MaxValue;
        var isInside = false;
        for (int i = 0, j = ring.Length - 1; i < ring.Length; j = i++)
        {
            var a = ring[i];
            var side = ring[j] - ring[i];
            var share = Math.Clamp(Vector2.Dot(point - a, side) / MathF.Max(side.LengthSquared(), 1e-6f), 0, 1);
            nearest = MathF.Min(nearest, Vector2.DistanceSquared(point, a + side * share));
            isInside ^= point.Y < a.Y != point.Y < ring[j].Y && point.X < a.X + (point.Y - a.Y) * side.X / side.Y;
        }
        return isInside ? 0 : MathF.Sqrt(nearest);
    }
}
