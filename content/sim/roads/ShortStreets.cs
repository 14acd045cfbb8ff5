using Streethaul.Sim.Roads.Runtime;

namespace Streethaul.Content;

/// <summary>
/// Closes lanes between two junctions that are too short to wait in. A car that waited there would block the junction behind it, and
/// together with others also the one ahead. A lane without an alternative route stays open.
/// </summary>
static class ShortStreets
{
    /// <summary>Length in metres of a lane in which a car can wait without reaching into the junction behind it.</summary>
    const float RoomToWait = 12;

    /// <summary>Runs before the roads are added to the running city. The shortest lanes are closed first.</summary>
    public static void Close(IReadOnlyList<RuntimeSegmentCustom> roads)
    {
        var links = new LaneLinks(roads);
        var lanes = from road in roads
                    where road.StraightRoad
                    let length = Vector3.Distance(road.Nodes[0].Position, road.Nodes[1].Position)
                    where length < RoomToWait
                    orderby length
                    from start in road.Nodes
                    from lane in LaneLinks.PathsFrom(start)
                    select (start, lane);
        foreach (var (start, lane) in lanes)
            if (start.Weight > 0 && links.JoinsJunctions(lane) && links.IsUnnecessary(lane))
                LaneLinks.Close(start);
    }
}
