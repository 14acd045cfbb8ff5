using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Content.Samples;

/// <summary>Whether vehicles get from each lane of a route to the next, and from the last to the first.</summary>
static class RouteWay
{
    /// <summary>Lanes: to the piece at the end of the road, round, and back.</summary>
    const int LongestTurn = 3;

    /// <summary>The lanes behind which the route has a gap. Where a road ends, vehicles turn round.</summary>
    public static IEnumerable<Path> FindGaps(TrafficRoute route)
    {
        var lanes = route.Routes;
        for (var i = 0; i < lanes.Count; i++)
        {
            var next = lanes[(i + 1) % lanes.Count];
            if (!ChangesLane(route, lanes[i], next) && !GoesOn(lanes[i], next) && !TurnsRound(lanes[i], next))
                yield return lanes[i];
        }
    }

    /// <summary>Vehicles don't leave a lane again to which they have only just changed, and trams never do.</summary>
    static bool ChangesLane(TrafficRoute route, Path lane, Path next) =>
        !RunsOnRails(route)
        && route.GetNodeType(lane) == TrafficRoute.NodeType.StartTransition
        && route.GetTransition(lane, isSource: true)?.TargetPath == next;

    static bool RunsOnRails(TrafficRoute route) => route is TrafficPublicRoute { trafficPublicType: TrafficPublicType.Train };

    public static bool GoesOn(Path lane, Path next) => TownLine.WaysOnFrom(lane).Contains(next);

    /// <summary>Vehicles come back on the lane on which they went.</summary>
    static bool TurnsRound(Path lane, Path next) =>
        IsOpen(lane) && next.SourceTrafficNode == lane.ConnectedTrafficNode && next.SourceLaneIndex == Math.Max(lane.ConnectedLaneIndex, 0);

    /// <summary>The road ends behind this lane.</summary>
    static bool IsOpen(Path lane) => lane.ConnectedTrafficNode is { NodeIsMerged: false } && !TownLine.WaysOnFrom(lane).Any();

    /// <summary>What somebody has to know who left a gap behind this lane.</summary>
    public static string DescribeGap(TrafficRoute route, Path lane) =>
        RunsOnRails(route) && route.GetTransition(lane, isSource: true) is not null ? "Trams can't change lanes."
        : IsOpen(lane) || lane.ConnectedTrafficNode is { } end && IsClosed(end)
            ? "Where a road ends, vehicles turn round and come back on the same lane."
        : "Each lane has to begin where the one before it ends, and the last one leads back to the first.";

    /// <summary>Puts in how one turns round at the end of a road: nobody can draw that, because it is made only when one drives.</summary>
    public static IEnumerable<Path> WithTurns(Path[] lanes)
    {
        for (var i = 0; i < lanes.Length; i++)
        {
            yield return lanes[i];
            var next = lanes[(i + 1) % lanes.Length];
            if (lanes[i].ConnectedTrafficNode is not { } end || next.SourceTrafficNode != end || !IsClosed(end))
                continue;
            foreach (var turn in Find(lanes[i], next, LongestTurn) ?? [])
                yield return turn;
        }
    }

    /// <summary>The town has closed the road there with a piece that nobody has laid.</summary>
    static bool IsClosed(TrafficNode end) =>
        end.TryToGetConnectedExternalNode() is { } neighbour && EditedNetwork.NumberOf(EditedNetwork.PieceOf(neighbour)!) == 0;

    static Path[]? Find(Path from, Path to, int most)
    {
        if (GoesOn(from, to))
            return [];
        foreach (var way in most > 0 ? TownLine.WaysOnFrom(from) : [])
        {
            if (Find(way, to, most - 1) is { } rest)
                return [way, .. rest];
        }
        return null;
    }
}
