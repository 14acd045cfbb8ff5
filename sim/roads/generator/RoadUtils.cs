namespace Streethaul.Sim.Roads;

/// <summary>Measures lines of points and iterates along them.</summary>
public static partial class RoadUtils
{
    const float ShortestSegment = 1e-4f;

    /// <summary>Receives points along a line, each with the index of the waypoint before it.</summary>
    public interface IRoadProcessor
    {
        void Process(Vector3 position, int waypointIndex);
    }

    public static float GetLineLength(List<Vector3> points)
    {
        float length = 0;
        for (var i = 0; i + 1 < points.Count; i++)
            length += Vector3.Distance(points[i], points[i + 1]);
        return length;
    }

    public static Vector3 GetTangent(List<Vector3> points, bool start) =>
        start ? (points[1] - points[0]).Normalized() : (points[^1] - points[^2]).Normalized();

    /// <summary>The line's direction after a point, or before the last point.</summary>
    public static Vector3 GetTangent(List<Vector3> points, int index, bool inverse)
    {
        var start = Math.Min(index, points.Count - 2);
        var tangent = (points[start + 1] - points[start]).Normalized();
        return inverse ? -tangent : tangent;
    }

    /// <summary>
    /// Calls back for points at equal distances. A point at the end of a segment belongs to the next segment. If
    /// <paramref name="notifyLastIndex"/> is true, the last segment gets a call even if no point lies on it.
    /// </summary>
    public static void IterateAlongRoad(List<Vector3> waypoints, float interval, Action<Vector3, int> processCallback, bool notifyLastIndex)
    {
        ArgumentOutOfRangeException.ThrowIfNegativeOrZero(interval);
        processCallback(waypoints[0], 0);
        float carried = 0;
        var last = 0;
        for (var i = 0; i + 1 < waypoints.Count; i++)
        {
            var start = waypoints[i];
            var direction = (waypoints[i + 1] - start).Normalized();
            var length = Vector3.Distance(start, waypoints[i + 1]);
            var offset = interval - carried;
            for (; offset < length; offset += interval)
            {
                processCallback(start + direction * offset, i);
                last = i;
            }
            carried = length - (offset - interval);
        }
        if (notifyLastIndex && last < waypoints.Count - 2)
            processCallback(waypoints[^2], waypoints.Count - 2);
    }

    /// <summary>Like the other method, but without allocating. Here, a point at the end of a segment belongs to that segment.</summary>
    public static void IterateAlongRoad<T>(List<Vector3>? waypoints, float interval, ref T processor, bool notifyLastIndex)
        where T : struct, IRoadProcessor
    {
        ArgumentOutOfRangeException.ThrowIfNegativeOrZero(interval);
        if (waypoints is null || waypoints.Count < 2)
            return;
        processor.Process(waypoints[0], 0);
        float carried = 0;
        var last = 0;
        for (var i = 0; i + 1 < waypoints.Count; i++)
        {
            var start = waypoints[i];
            var length = Vector3.Distance(start, waypoints[i + 1]);
            if (length < ShortestSegment)
                continue;
            var direction = (waypoints[i + 1] - start) / length;
            var offset = interval - carried;
            for (; offset <= length; offset += interval)
            {
                processor.Process(start + direction * offset, i);
                last = i;
            }
            carried = length - (offset - interval);
        }
        if (notifyLastIndex && last < waypoints.Count - 2)
            processor.Process(waypoints[^2], waypoints.Count - 2);
    }
}
