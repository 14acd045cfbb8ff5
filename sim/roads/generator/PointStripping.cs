namespace Streethaul.Sim.Roads;

public static partial class RoadUtils
{
    const float CoincidentSquared = 0.01f;

    /// <summary>
    /// Like <see cref="StripPath"/>, but also removes points that are closer than <paramref name="minDistance"/> to the previous one, and
    /// the last one before the end if it is near the end. In bends, it only removes points at the same position.
    /// </summary>
    public static int StripPoints(List<Vector3> points, float maxStripAngle, float minStripDistance, int iterations, float minDistance) =>
        Strip(points, new(maxStripAngle, minStripDistance) { RemovesCrowded = true, LeastDistance = minDistance }, iterations);

    static int Strip(List<Vector3> points, StripRules rules, int iterations)
    {
        var before = points.Count;
        for (var i = 0; i < iterations; i++)
            StripOnce(points, rules);
        return before - points.Count;
    }

    /// <summary>Moves the points that stay to the front of the list, so that each is moved only once.</summary>
    static void StripOnce(List<Vector3> points, StripRules rules)
    {
        if (points.Count < 3)
            return;
        var kept = 1;
        float stripped = 0;
        for (var i = 1; i + 1 < points.Count; i++)
        {
            var isLast = i == points.Count - 2;
            if (!rules.Keep(points[kept - 1], points[i], points[i + 1], isLast, ref stripped))
                continue;
            points[kept++] = points[i];
            stripped = 0;
        }
        points[kept++] = points[^1];
        points.RemoveRange(kept, points.Count - kept);
    }

    readonly record struct StripRules(float MaxStripAngle, float MinStripDistance)
    {
        public bool RemovesCrowded { get; init; }
        public float LeastDistance { get; init; }

        /// <param name="isLast">The line has only its end behind this point.</param>
        /// <param name="stripped">Sum of the distances from the previous point that stayed to all points removed since then.</param>
        public bool Keep(Vector3 previous, Vector3 point, Vector3 next, bool isLast, ref float stripped)
        {
            var bends = Angles.Between((point - previous).Normalized(), (next - point).Normalized()) >= MaxStripAngle;
            if (bends && !(RemovesCrowded && Vector3.DistanceSquared(point, previous) < CoincidentSquared))
                return true;
            if (MinStripDistance <= 0)
                return false;
            stripped += Vector3.Distance(point, previous);
            return stripped > MinStripDistance && !(RemovesCrowded && IsCrowded(previous, point, next, isLast));
        }

        bool IsCrowded(Vector3 previous, Vector3 point, Vector3 next, bool isLast) =>
            isLast && Vector3.Distance(point, next) <= MinStripDistance || Vector3.Distance(point, previous) < LeastDistance;
    }
}
