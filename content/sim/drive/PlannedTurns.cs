using Streethaul.Sim.Roads;
using Streethaul.Splines;

namespace Streethaul.Content;

/// <summary>
/// Knows which turns lead away from the route on the driver's map. Cars don't expect a slow truck there, as if they saw its turn signals.
/// Otherwise a car would wait in the junction for a truck that never comes its way, and often block it.
/// </summary>
sealed class PlannedTurns(Body truck, Func<Vector3[]> route)
{
    /// <summary>Speed in m/s. A faster truck may miss the turn of its route, so cars must expect it on every turn.</summary>
    const float TurningSpeed = 4;

    /// <summary>Metres behind a turn at which its distance to the route is measured.</summary>
    const float Behind = 8;

    /// <summary>Turns whose distances to the route differ by less than this, in metres, lead into lanes of the same street.</summary>
    const float SameStreet = 6;

    public bool Exclude(PathGraphSystem.Singleton graph, int turn)
    {
        if (truck.Velocity.Length() > TurningSpeed
            || graph.GetIntersectedPaths(turn).Length == 0
            || route() is not { Length: > 1 } line)
            return false;
        var away = DistanceBehind(graph, turn, line);
        foreach (var lane in graph.GetConnectedByPaths(turn))
            foreach (var other in graph.GetConnectedPaths(lane))
                if (DistanceBehind(graph, other, line) < away - SameStreet)
                    return true;
        return false;
    }

    static float DistanceBehind(PathGraphSystem.Singleton graph, int turn, Vector3[] line)
    {
        var last = graph.GetRouteNodes(turn).Length - 1;
        return LineUtility.DistanceOnGround(line, graph.GetEndPosition(turn) + graph.GetDirection(turn, last) * Behind);
    }
}
