using Streethaul.Sim.Npc;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Content.Samples;

/// <summary>
/// Checks whether vehicles get from each lane of a route to the next, and from the last to the first. Finds lanes that close such gaps.
/// </summary>
static class RouteGaps
{
    /// <summary>Largest number of lanes for turning round: one to the piece at the end of the road, one round it, and one back.</summary>
    const int LongestTurn = 3;

    /// <summary>Metres by which a connection may be longer if a bus needn't turn round at the end of a road.</summary>
    const float LongestDetour = 400;

    /// <summary>Returns the lanes after which the route has a gap. Turning round at the end of a road is no gap.</summary>
    public static IEnumerable<Path> FindGaps(TrafficRoute route)
    {
        var lanes = route.Routes;
        for (var i = 0; i < lanes.Count; i++)
        {
            var next = lanes[(i + 1) % lanes.Count];
            if (!ChangesLane(route, lanes[i], next) && !LeadsTo(lanes[i], next) && !TurnsRound(lanes[i], next))
                yield return lanes[i];
        }
    }

    /// <summary>Vehicles can't change lanes twice in a row, and trams never change lanes.</summary>
    static bool ChangesLane(TrafficRoute route, Path lane, Path next) =>
        !RunsOnRails(route)
        && route.GetNodeType(lane) == TrafficRoute.NodeType.StartTransition
        && route.GetTransition(lane, isSource: true)?.TargetPath == next;

    static bool RunsOnRails(TrafficRoute route) => route is TrafficPublicRoute { trafficPublicType: TrafficPublicType.Train };

    public static bool LeadsTo(Path lane, Path next) => TransitLinePlanner.PathsAfter(lane).Contains(next);

    /// <summary>When vehicles turn round, they come back on the lane with the same number.</summary>
    static bool TurnsRound(Path lane, Path next) =>
        IsOpen(lane) && next.SourceTrafficNode == lane.ConnectedTrafficNode && next.SourceLaneIndex == Math.Max(lane.ConnectedLaneIndex, 0);

    /// <summary>Returns whether the road ends after this lane.</summary>
    static bool IsOpen(Path lane) => lane.ConnectedTrafficNode is { NodeIsMerged: false } && !TransitLinePlanner.PathsAfter(lane).Any();

    /// <summary>Returns the lanes with which a route can go on after this one. Where a road ends, vehicles turn round.</summary>
    public static IEnumerable<Path> LanesAfter(Path lane) => IsOpen(lane)
        ? lane.ConnectedTrafficNode!.Lanes.SelectMany(static side => side.paths).Where(next => TurnsRound(lane, next))
        : TransitLinePlanner.PathsAfter(lane);

    /// <summary>
    /// Finds the shortest connection from a lane to another, or round and back to itself. Returns all lanes after the first one, or null if
    /// there is no connection.
    /// </summary>
    /// <param name="route">The connection avoids the lanes of this route if it can.</param>
    public static Path[]? FindConnection(Path from, Path to, TrafficRoute route) =>
        FindConnection(from, to, route.Routes) ?? FindConnection(from, to, []);

    static Path[]? FindConnection(Path from, Path to, IReadOnlyCollection<Path> avoided)
    {
        if (from == to)
            return FindRound(from, avoided);
        var search = new RouteSearch<Path>(200);
        search.Begin(from, 0);
        while (search.TryTakeBest(out var lane))
        {
            if (lane == to)
                return [.. search.RouteTo(lane).Skip(1)];
            foreach (var next in LanesAfter(lane))
            {
                if (next == to || !avoided.Contains(next) && !PassesPlace(next, to))
                    search.Relax(lane, next, next.GetPathLength() + (IsOpen(lane) ? LongestDetour : 0), 0);
            }
        }
        return null;
    }

    static Path[]? FindRound(Path lane, IReadOnlyCollection<Path> avoided) => LanesAfter(lane)
        .Where(next => next != lane && !PassesPlace(next, lane))
        .Select(next => FindConnection(next, lane, avoided) is { } rest ? (Path[])[next, .. rest] : null)
        .OfType<Path[]>()
        .MinBy(static connection => connection.Sum(static lane => lane.GetPathLength() + (IsOpen(lane) ? LongestDetour : 0)));

    /// <summary>Whether the lane leads to a parking place, or to a stop at which the connection doesn't end.</summary>
    static bool PassesPlace(Path lane, Path to) =>
        TownPieces.StandsBesideRoad(lane.ConnectedTrafficNode) && lane.ConnectedTrafficNode != to.SourceTrafficNode;

    /// <summary>Returns a message that helps the user to close the gap after this lane.</summary>
    public static string DescribeGap(TrafficRoute route, Path lane) =>
        RunsOnRails(route) && route.GetTransition(lane, isSource: true) is not null ? "Trams can't change lanes."
        : IsOpen(lane) || lane.ConnectedTrafficNode is { } end && IsClosed(end)
            ? "Where a road ends, vehicles turn round and come back on the same lane."
        : "Each lane has to begin where the one before it ends, and the last one leads back to the first.";

    /// <summary>
    /// Inserts the paths on which vehicles turn round at the end of a road. The user can't draw them, because they are created only for
    /// driving.
    /// </summary>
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

    /// <summary>Returns whether the town has closed the road here. Pieces that the town adds have no number.</summary>
    static bool IsClosed(TrafficNode end) =>
        end.TryToGetConnectedExternalNode() is { } neighbour && EditedNetwork.NumberOf(EditedNetwork.PieceOf(neighbour)!) == 0;

    static Path[]? Find(Path from, Path to, int most)
    {
        if (LeadsTo(from, to))
            return [];
        foreach (var path in most > 0 ? TransitLinePlanner.PathsAfter(from) : [])
        {
            if (Find(path, to, most - 1) is { } remaining)
                return [path, .. remaining];
        }
        return null;
    }
}
