using Streethaul.Sim.Roads.Runtime;

namespace Streethaul.Content;

/// <summary>
/// Closes lanes between two crossings that are too short to wait in. Whoever waited there would block the crossing behind
/// him, and with others who turn there the one ahead too. A lane that is the only way to somewhere stays open.
/// </summary>
static class ShortStreets
{
    /// <summary>Metres in which a car can wait, and leave the crossing behind it free.</summary>
    const float RoomToWait = 12;

    /// <summary>Before the roads come into the world. The shortest lanes go first.</summary>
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
        {
            if (start.Weight == 0 || !links.JoinsCrossings(lane) || !links.CanDoWithout(lane))
                continue;
            start.Weight = 0;
            start.ChanceToSpawn = 0;
        }
    }
}
