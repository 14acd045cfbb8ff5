using System.Numerics;

namespace Streethaul.Splines;

/// <summary>
/// Tells whether roads can be built in a few seconds. Building compares each road with those near it, so the time depends on how densely
/// they lie, and hardly on their number: the densest map tile has a thousand roads and needs less than one second.
/// </summary>
sealed class RoadDensity
{
    const float Step = 5; // metres between the points of a road that are counted

    // Edge lengths in metres of the squares in which they are counted.
    const float Neighborhood = 50;
    const float Place = 10;

    /// <summary>
    /// How many pairs of points in the same neighborhood there may be in all. The densest map tile has a quarter as many.
    /// </summary>
    const long MostPairs = 2_000_000;

    /// <summary>How many roads may lead through one place. Each of them is joined to all others there. Map tiles have up to ten.</summary>
    const int MostAtOnePlace = 12;

    readonly Dictionary<(int X, int Z), int> pointsNear = [];
    readonly Dictionary<(int X, int Z), (int Count, PackedRoad Last)> roadsAt = [];
    long pairs;

    /// <summary>Returns what is too much, or null if the roads can be built.</summary>
    public static string? FindExcess(List<PackedRoad> roads)
    {
        var density = new RoadDensity();
        // The search ends at the first excess, so that it is quick for any file.
        return roads.SelectMany(road => PointsAlong(road.Points), density.Add).FirstOrDefault(static excess => excess is not null);
    }

    string? Add(PackedRoad road, Vector3 point)
    {
        var near = CellOf(point, Neighborhood);
        var points = pointsNear.GetValueOrDefault(near);
        pointsNear[near] = points + 1;
        pairs += points * 2 + 1;
        if (pairs > MostPairs)
            return "So many roads close to each other";

        var place = CellOf(point, Place);
        if (!roadsAt.TryGetValue(place, out var known) || known.Last != road)
            roadsAt[place] = known = (known.Count + 1, road);
        return known.Count > MostAtOnePlace ? $"More than {MostAtOnePlace} roads through one place" : null;
    }

    static (int X, int Z) CellOf(Vector3 point, float size) => ((int)MathF.Floor(point.X / size), (int)MathF.Floor(point.Z / size));

    static IEnumerable<Vector3> PointsAlong(List<Vector3> line)
    {
        yield return line[0];
        var untilNext = Step;
        for (var i = 1; i < line.Count; i++)
        {
            var length = Vector3.Distance(line[i - 1], line[i]);
            for (; untilNext < length; untilNext += Step)
                yield return Vector3.Lerp(line[i - 1], line[i], untilNext / length);
            untilNext -= length;
        }
        yield return line[^1];
    }
}
