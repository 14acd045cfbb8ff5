using System.Numerics;

namespace Streethaul.Driving;

/// <summary>
/// Where the streets of a tile meet. Their lines end where the map cut them, and the junction may lie some metres off: here they all
/// run on into its middle, so that the roads of one junction have one point in common. So have those of two junctions on one surface.
/// </summary>
sealed class StreetEndMeetings
{
    /// <summary>Metres between two ends whose round asphalt is one surface, although the map doesn't join them.</summary>
    const float WidestGap = 5;

    /// <summary>Metres between points that are one.</summary>
    const float SamePoint = 0.1f;

    /// <summary>A road is known by its waypoints, which it shares with the line that a junction names.</summary>
    readonly record struct StreetEnd(Vector3[] Waypoints, RoadJunctionConnection Connection)
    {
        public Vector3 Place => (Connection == RoadJunctionConnection.Start ? Waypoints[0] : Waypoints[^1]).OnGround();
    }

    /// <summary>Ends whose asphalt leads straight into the middle.</summary>
    readonly Dictionary<StreetEnd, Vector3> inJunctions = [];

    /// <summary>Ends that lie beside the place to which they lead.</summary>
    readonly Dictionary<StreetEnd, Vector3> joined = [];

    public StreetEndMeetings(Tile tile, List<Road> roads)
    {
        var junctions = tile.GetFeatures<EasyJunction>(EasyJunction.Slot) ?? [];
        var lines = tile.GetFeatures<Line>(Line.FinalizedSlot) ?? [];
        foreach (var junction in junctions)
        {
            var own = junction.intersectionPoint.OnGround();
            var middle = MiddleOfSurface(own, junctions);
            foreach (var road in junction.junctionRoads)
                if (lines.ElementAtOrDefault(road.tileBlockIndex)?.roadWaypointPoints is { } waypoints)
                    (middle == own ? inJunctions : joined)[new StreetEnd(waypoints, road.roadConnection)] = middle;
        }
        JoinLooseEnds(roads, junctions);
    }

    /// <summary>
    /// Where streets lead into another one from both sides, a tile may have two junctions a few metres
    /// apart, and no street between them. Cars would cross each other's way there without looking, so
    /// both become one. It lies where most roads meet, since signals stand only there.
    /// </summary>
    static Vector3 MiddleOfSurface(Vector3 own, List<EasyJunction> junctions)
    {
        var onSurface = junctions.FindAll(junction => AreClose(junction.intersectionPoint.OnGround(), own));
        return onSurface.MaxBy(static junction => junction.RoadCount)!.intersectionPoint.OnGround();
    }

    /// <summary>To a junction that has left them out, or else to each other.</summary>
    void JoinLooseEnds(List<Road> roads, List<EasyJunction> junctions)
    {
        var loose = roads.Select(road => road.roadWaypointPoints!)
            .SelectMany(waypoints =>
                (StreetEnd[])[new(waypoints, RoadJunctionConnection.Start), new(waypoints, RoadJunctionConnection.End)])
            .Where(end => !inJunctions.ContainsKey(end)).ToList();
        foreach (var end in loose)
        {
            if (joined.ContainsKey(end))
                continue;
            var junction = junctions.MinBy(junction => Vector3.DistanceSquared(junction.intersectionPoint.OnGround(), end.Place));
            if (junction is not null && AreClose(junction.intersectionPoint.OnGround(), end.Place))
                joined[end] = MiddleOfSurface(junction.intersectionPoint.OnGround(), junctions);
            else if (loose.FindAll(other => !joined.ContainsKey(other) && AreClose(other.Place, end.Place)) is { Count: > 1 } meeting)
                foreach (var each in meeting)
                    joined[each] = end.Place;
        }
    }

    static bool AreClose(Vector3 a, Vector3 b) => Vector3.Distance(a, b) < WidestGap;

    /// <summary>For a line whose last point is that end of the road.</summary>
    public void RunInto(Road road, RoadJunctionConnection connection, List<Vector3> line)
    {
        var end = new StreetEnd(road.roadWaypointPoints!, connection);
        if (inJunctions.TryGetValue(end, out var middle))
        {
            if (Vector3.Distance(line[^1], middle) < SamePoint)
                line.RemoveAt(line.Count - 1);
            line.Add(middle);
        }
        else if (joined.TryGetValue(end, out middle))
            StreetMiddle.MoveEnd(line, middle);
    }
}
