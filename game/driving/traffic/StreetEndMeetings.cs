using System.Numerics;

namespace Streethaul.Driving;

/// <summary>
/// Finds where the streets of a tile meet, and extends their lines to there. The map cuts streets off some metres before a junction;
/// traffic needs all roads of a junction to end in one common point. Two junctions that share one surface get a common point as well.
/// </summary>
sealed class StreetEndMeetings
{
    /// <summary>Largest distance in metres between two street ends whose asphalt touches although the map doesn't join them.</summary>
    const float WidestGap = 5;

    /// <summary>Metres within which two points count as the same.</summary>
    const float SamePoint = 0.1f;

    /// <summary>
    /// One end of a road. The road is identified by its array of waypoints, because junctions refer to roads by the same array.
    /// </summary>
    readonly record struct StreetEnd(Vector3[] Waypoints, RoadJunctionConnection Connection)
    {
        public Vector3 Place => (Connection == RoadJunctionConnection.Start ? Waypoints[0] : Waypoints[^1]).OnGround();
    }

    /// <summary>Street ends whose asphalt leads straight to the centre of their junction, with that centre.</summary>
    readonly Dictionary<StreetEnd, Vector3> inJunctions = [];

    /// <summary>Street ends that lie beside the point where they must end, with that point.</summary>
    readonly Dictionary<StreetEnd, Vector3> joined = [];

    public StreetEndMeetings(Tile tile, List<Road> roads)
    {
        var junctions = tile.GetFeatures<EasyJunction>(EasyJunction.Slot) ?? [];
        var lines = tile.GetFeatures<Line>(Line.FinalizedSlot) ?? [];
        foreach (var junction in junctions)
        {
            var ownPoint = junction.intersectionPoint.OnGround();
            var middle = MiddleOfSurface(ownPoint, junctions);
            foreach (var road in junction.junctionRoads)
                if (lines.ElementAtOrDefault(road.tileBlockIndex)?.roadWaypointPoints is { } waypoints)
                    (middle == ownPoint ? inJunctions : joined)[new StreetEnd(waypoints, road.roadConnection)] = middle;
        }
        JoinLooseEnds(roads, junctions);
    }

    /// <summary>
    /// Where streets join another one from both sides, a tile may have two junctions a few metres apart without a street between them. Cars
    /// would cross there without looking out for each other, so both junctions become one. The new junction lies where more roads meet,
    /// because signals can only stand there.
    /// </summary>
    static Vector3 MiddleOfSurface(Vector3 ownPoint, List<EasyJunction> junctions)
    {
        var onSurface = junctions.FindAll(junction => AreClose(junction.intersectionPoint.OnGround(), ownPoint));
        return onSurface.MaxBy(static junction => junction.RoadCount)!.intersectionPoint.OnGround();
    }

    /// <summary>Joins street ends that belong to no junction: to a junction close by, or else to each other.</summary>
    void JoinLooseEnds(List<Road> roads, List<EasyJunction> junctions)
    {
        var looseEnds = roads.Select(road => road.roadWaypointPoints!)
            .SelectMany(waypoints =>
                (StreetEnd[])[new(waypoints, RoadJunctionConnection.Start), new(waypoints, RoadJunctionConnection.End)])
            .Where(end => !inJunctions.ContainsKey(end)).ToList();
        foreach (var end in looseEnds)
        {
            if (joined.ContainsKey(end))
                continue;
            var junction = junctions.MinBy(junction => Vector3.DistanceSquared(junction.intersectionPoint.OnGround(), end.Place));
            if (junction is not null && AreClose(junction.intersectionPoint.OnGround(), end.Place))
                joined[end] = MiddleOfSurface(junction.intersectionPoint.OnGround(), junctions);
            else if (looseEnds.FindAll(other => !joined.ContainsKey(other) && AreClose(other.Place, end.Place)) is { Count: > 1 } meeting)
                foreach (var each in meeting)
                    joined[each] = end.Place;
        }
    }

    static bool AreClose(Vector3 a, Vector3 b) => Vector3.Distance(a, b) < WidestGap;

    /// <summary>Extends a road's line to where the road meets others. The line's last point must be the given end of the road.</summary>
    public void ExtendToMeeting(Road road, RoadJunctionConnection connection, List<Vector3> line)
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
