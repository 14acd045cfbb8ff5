namespace Streethaul.Maps;

/// <summary>
/// Builds a graph from the lines of roads. Lines are connected where they have exactly the same point. So crossing streets are connected,
/// and also the two parts of a street that was cut at the border between two tiles.
/// </summary>
sealed class RoadNetworkBuilder
{
    readonly Dictionary<MapPoint, int> uses = [];
    readonly Dictionary<MapPoint, int> junctions = [];
    readonly List<MapPoint> points = [];
    readonly List<MapRoad> roads = [];

    public static RoadNetwork Build(IEnumerable<MapRoadLine> lines)
    {
        var builder = new RoadNetworkBuilder();
        var all = lines.ToList();
        foreach (var line in all)
            builder.CountUses(line.Points);
        foreach (var line in all)
            builder.AddRoads(line);
        return MainNetwork.Of(new([.. builder.junctions.Keys], [.. builder.roads], [.. builder.points]));
    }

    void CountUses(MapPoint[] line)
    {
        foreach (var point in line)
            uses[point] = uses.GetValueOrDefault(point) + 1;
    }

    /// <summary>Divides the line at each point that is used more than once, by another line or by itself.</summary>
    void AddRoads(MapRoadLine line)
    {
        var start = 0;
        for (var i = 1; i < line.Points.Length; i++)
        {
            if (i < line.Points.Length - 1 && uses[line.Points[i]] == 1)
                continue;
            AddRoad(line, line.Points.AsSpan(start..(i + 1)));
            start = i;
        }
    }

    void AddRoad(MapRoadLine line, ReadOnlySpan<MapPoint> part)
    {
        double length = 0;
        for (var i = 1; i < part.Length; i++)
            length += MapPoint.Distance(part[i - 1], part[i]);
        roads.Add(new(Junction(part[0]), Junction(part[^1]), points.Count, part.Length, length, line.CostFactor, line.IsOneWay));
        points.AddRange(part);
    }

    int Junction(MapPoint position)
    {
        if (!junctions.TryGetValue(position, out var junction))
            junctions[position] = junction = junctions.Count;
        return junction;
    }
}
