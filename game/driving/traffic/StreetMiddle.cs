using System.Numerics;

namespace Streethaul.Driving;

/// <summary>
/// Finds the middle of a street's asphalt, on which traffic drives. The asphalt follows the street's
/// curve. The street's waypoints are too few for that, and lie up to four metres beside it.
/// </summary>
public static class StreetMiddle
{
    /// <summary>Largest distance in metres between the curve and the line that replaces it.</summary>
    const float Tolerance = 0.1f;

    /// <summary>Metres at the end of a line in which it may leave the middle, to reach a point beside it.</summary>
    const float EndLength = 8;

    /// <summary>If a road has no curve, its asphalt lies straight between the waypoints.</summary>
    public static List<Vector3> Of(Road road)
    {
        var line = LineMath.FlattenSpline(road.splinePoints, Tolerance);
        return [.. (line.Count > 0 ? line : road.roadWaypointPoints!.AsEnumerable()).Select(static point => point.OnGround())];
    }

    /// <summary>Moves the end of a line to a place near it.</summary>
    public static void MoveEnd(List<Vector3> line, Vector3 place)
    {
        var end = line[^1];
        while (line.Count > 1 && Vector3.Distance(line[^1], place) < EndLength)
        {
            end = line[^1];
            line.RemoveAt(line.Count - 1);
        }
        var offset = end - line[^1];
        if (offset.Length() > EndLength)
            line.Add(end - offset.Normalized() * EndLength);
        line.Add(place);
    }
}
