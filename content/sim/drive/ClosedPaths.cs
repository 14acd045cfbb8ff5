using Streethaul.Sim;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;

namespace Streethaul.Content;

/// <summary>
/// Stops cars before ground that a long vehicle needs for its turn. Cars that are already there, or in the junction, can leave.
/// </summary>
sealed class ClosedPaths(ChosenTurns chosenTurns)
{
    /// <summary>
    /// Metres between the middles of the long vehicle and of a car that touch each other side by side. In a turn, the vehicle's front
    /// reaches farther out than its middle.
    /// </summary>
    const float Beside = 3;

    /// <summary>
    /// Metres behind a junction. If the vehicle needs a lane there, cars wait before the junction, because on the lane they would block it.
    /// </summary>
    const float BehindJunction = 12;

    /// <summary>Distance in metres between the points of a lane that are checked.</summary>
    const float Step = 2;

    readonly HashSet<int> closedLanes = [];

    /// <summary>What cars see where they have to wait.</summary>
    public List<CarHashData> Barriers { get; } = [];

    /// <param name="own">The paths on which the long vehicle is.</param>
    public void Find(PathGraphSystem.Singleton graph, CityTraffic traffic, List<int> own, Entity vehicle)
    {
        Barriers.Clear();
        closedLanes.Clear();
        if (traffic.KeptFree is not { Count: > 0 } needed)
            return;
        var paths = traffic.FindPaths(needed[0], Vector3.Distance(needed[0], needed[^1]) + BehindJunction);
        foreach (int lane in paths)
            if (!IsTurn(graph, lane) && !own.Contains(lane) && FirstOn(graph, lane, needed) is { } place
                && Vector3.Distance(place, graph.GetStartPosition(lane)) > BehindJunction)
            {
                closedLanes.Add(lane);
                Barriers.Add(BarrierAt(graph, lane, place, vehicle));
            }
        foreach (int turn in paths)
            if (IsTurn(graph, turn) && !own.Contains(turn) && chosenTurns.Contains(turn) && !ComesFromClosedLane(graph, turn)
                && LeadsOver(graph, turn, needed))
                Barriers.Add(BarrierAt(graph, turn, graph.GetStartPosition(turn), vehicle));
    }

    static bool IsTurn(PathGraphSystem.Singleton graph, int path) => graph.GetIntersectedPaths(path).Length > 0;

    bool ComesFromClosedLane(PathGraphSystem.Singleton graph, int turn)
    {
        foreach (int lane in graph.GetConnectedByPaths(turn))
            if (closedLanes.Contains(lane))
                return true;
        return false;
    }

    /// <summary>Whether the vehicle needs ground on the turn, or on the first metres of the lane behind it.</summary>
    static bool LeadsOver(PathGraphSystem.Singleton graph, int turn, List<Vector3> needed)
    {
        if (FirstOn(graph, turn, needed) is not null)
            return true;
        foreach (int lane in graph.GetConnectedPaths(turn))
            if (FirstOn(graph, lane, needed) is { } place && Vector3.Distance(place, graph.GetStartPosition(lane)) <= BehindJunction)
                return true;
        return false;
    }

    /// <summary>The first place on a path where a car would touch the long vehicle.</summary>
    static Vector3? FirstOn(PathGraphSystem.Singleton graph, int path, List<Vector3> needed)
    {
        var points = graph.GetRouteNodes(path);
        for (int i = 1; i < points.Length; i++)
        {
            Vector3 from = points[i - 1].Position, to = points[i].Position;
            float length = Vector3.Distance(from, to);
            for (float along = 0; along < length; along += Step)
            {
                var place = from + (to - from) * (along / length);
                foreach (var point in needed)
                    if (Vector3.DistanceSquared(place.OnGround(), point.OnGround()) < Beside * Beside)
                        return place;
            }
        }
        return null;
    }

    static CarHashData BarrierAt(PathGraphSystem.Singleton graph, int path, Vector3 place, Entity vehicle)
    {
        graph.GetClosestPoint(path, place, out int segment);
        var direction = graph.GetDirection(path, segment);
        return new CarHashData
        {
            MainEntity = vehicle,
            Position = place,
            Forward = direction,
            Rotation = Rotations.Look(direction),
            Bounds = new BoundsComponent { Extents = new(1, 1, 0.5f) },
            Destination = graph.GetEndPosition(path),
            CurrentNodeIndex = -1,
            DestinationNodeIndex = -1,
            PathIndex = path,
            NextPathIndex = -1,
            LocalPathNodeIndex = Math.Min(segment + 1, graph.GetRouteNodes(path).Length - 1),
            Priority = graph.GetPathData(path).Priority,
            DistanceToEnd = Vector3.Distance(place, graph.GetEndPosition(path)),
            States = State.IsIdle,
        };
    }
}
