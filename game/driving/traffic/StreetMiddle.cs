using System.Numerics;

namespace Streethaul.Driving;

/// <summary>
/// The middle of a street's asphalt, on which traffic drives. The asphalt is bent along the street's
/// curve; the street's waypoints are too few to follow it, and lead up to four metres beside it.
/// </summary>
public static class StreetMiddle
{
    /// <summary>Metres between the curve and the line.</summary>
    const float Tolerance = 0.1f;

    /// <summary>Metres before its end in which a line may leave the middle, to get to a place beside it.</summary>
    const float LastMetres = 8;

    /// <summary>Without a curve the asphalt lies straight between the waypoints.</summary>
    public static List<Vector3> Of(Road road)
    {
        var line = LineMath.FlattenSpline(road.splinePoints, Tolerance);
        return [.. (line.Count > 0 ? line : road.roadWaypointPoints!.AsEnumerable()).Select(static point => point.OnGround())];
    }

    /// <summary>Moves the end of a line to a place near it.</summary>
    public static void MoveEnd(List<Vector3> line, Vector3 place)
    {
        var end = line[^1];
        while (line.Count > 1 && Vector3.Distance(line[^1], place) < LastMetres)
        {
            end = line[^1];
            line.RemoveAt(line.Count - 1);
        }
        var way = end - line[^1];
        if (way.Length() > LastMetres)
            line.Add(end - way.Normalized() * LastMetres);
        line.Add(place);
    }
}
