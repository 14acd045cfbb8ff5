namespace Streethaul.Sim.Roads;


public static partial class RoadUtils
{
    const float CoincidentSquared = 0.01f;

    /// <summary>
    /// Keeps the two ends, bends of at least the angle, and a point each time the distance has grown beyond the least one. Points
    /// nearer to the previous one than <paramref name="minDistance"/> go in any case. Returns how many have gone.
    /// </summary>
    public static int StripPoints(List<Vector3> points, float maxStripAngle, float minStripDistance, int iterations, float minDistance)
    {
        int before = points.Count;
        for (int i = 0; i < iterations; i++)
            StripOnce(points, maxStripAngle, minStripDistance, minDistance);
        return before - points.Count;
    }

    /// <summary>Writes the points that stay to the front of the list, so that none is moved twice.</summary>
    static void StripOnce(List<Vector3> points, float maxStripAngle, float minStripDistance, float minDistance)
    {
        if (points.Count < 3)
            return;
        int kept = 1;
        float stripped = 0;
        for (int i = 1; i + 1 < points.Count; i++)
        {
            Vector3 previous = points[kept - 1];
            Vector3 point = points[i];
            Vector3 next = points[i + 1];
            if (Stays())
            {
                points[kept++] = point;
                stripped = 0;
            }

            bool Stays()
            {
                bool bends = Angles.Between((point - previous).Normalized(), (next - point).Normalized()) >= maxStripAngle;
                if (bends && Vector3.DistanceSquared(point, previous) >= CoincidentSquared)
                    return true;
                if (minStripDistance <= 0)
                    return false;
                stripped += Vector3.Distance(point, previous);
                if (stripped <= minStripDistance)
                    return false;
                bool isLastInnerPoint = i == points.Count - 2;
                if (isLastInnerPoint && Vector3.Distance(point, next) <= minStripDistance)
                    return false;
                return minDistance <= 0 || Vector3.Distance(point, previous) >= minDistance;
            }
        }
        points[kept++] = points[^1];
        points.RemoveRange(kept, points.Count - kept);
    }
}
