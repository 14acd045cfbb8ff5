using Streethaul.Sim;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;

namespace Streethaul.Content;

/// <summary>
/// Stops cars before turns that lead onto ground which a long vehicle needs. Cars that are already in the junction, behind it, or ahead of
/// the vehicle in its own lane can leave. If they had to wait there, they would block the vehicle, and it would wait for them.
/// </summary>
sealed class ClosedTurns(ChosenTurns chosenTurns)
{
    /// <summary>Metres between the middles of the long vehicle and of a car that touch each other side by side.</summary>
    const float Beside = 2.35f;

    /// <summary>Metres behind a turn within which a car that has left it may still be in the long vehicle's way.</summary>
    const float BehindTurn = 15;

    /// <summary>Obstacles for cars, at the places where they have to wait.</summary>
    public List<CarHashData> Barriers { get; } = [];

    /// <param name="own">The paths on which the long vehicle is.</param>
    public void Find(PathGraphSystem.Singleton graph, CityTraffic traffic, List<int> own, Entity vehicle)
    {
        Barriers.Clear();
        if (traffic.KeptFree is not { Count: > 0 } needed)
            return;
        foreach (var path in traffic.FindPaths(needed[0], Vector3.Distance(needed[0], needed[^1]) + BehindTurn))
            if (graph.GetIntersectedPaths(path).Length > 0
                && chosenTurns.Contains(path)
                && !own.Contains(path)
                && !Follows(graph, path, own)
                && LeadsOnto(graph, path, needed))
                Barriers.Add(BarrierBefore(graph, path, vehicle));
    }

    /// <summary>Whether the turn follows one of these paths, or follows the street behind it.</summary>
    static bool Follows(PathGraphSystem.Singleton graph, int turn, List<int> paths, int streets = 1)
    {
        foreach (var before in graph.GetConnectedByPaths(turn))
            if (paths.Contains(before) || streets > 0 && Follows(graph, before, paths, streets - 1))
                return true;
        return false;
    }

    static bool LeadsOnto(PathGraphSystem.Singleton graph, int turn, List<Vector3> needed)
    {
        var end = graph.GetEndPosition(turn);
        foreach (var place in needed)
        {
            if (IsOn(turn, place))
                return true;
            if (Vector3.DistanceSquared(place, end) < BehindTurn * BehindTurn)
                foreach (var lane in graph.GetConnectedPaths(turn))
                    if (IsOn(lane, place))
                        return true;
        }
        return false;

        bool IsOn(int path, Vector3 place) =>
            Vector3.DistanceSquared(graph.GetClosestPoint(path, place).OnGround(), place.OnGround()) < Beside * Beside;
    }

    static CarHashData BarrierBefore(PathGraphSystem.Singleton graph, int turn, Entity vehicle) => new()
    {
        MainEntity = vehicle,
        Position = graph.GetStartPosition(turn),
        Forward = graph.GetDirection(turn, 0),
        Rotation = Rotations.Look(graph.GetDirection(turn, 0)),
        Bounds = new BoundsComponent { Extents = new(1, 1, 0.5f) },
        Destination = graph.GetEndPosition(turn),
        CurrentNodeIndex = -1,
        DestinationNodeIndex = -1,
        PathIndex = turn,
        NextPathIndex = -1,
        LocalPathNodeIndex = 0, // so it is behind all cars that are already on the turn
        Priority = graph.GetPathData(turn).Priority,
        DistanceToEnd = graph.GetPathData(turn).PathLength,
        States = State.IsIdle,
    };
}
