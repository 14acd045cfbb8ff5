using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// Tells what lies beyond a long sharp bend. Cars there may stand close beside this one, but it has a long way to drive until it reaches
/// them. If it stopped for them, it would often block the very cars for which they wait.
/// </summary>
static class Bends
{
    /// <summary>Cosine of the angle by which the road has to turn, which is 120 degrees.</summary>
    const float SharpCosine = -0.5f;

    /// <summary>Metres in which every car can stop in such a bend.</summary>
    const float LongWay = 10;

    /// <summary>Whether such a bend lies between the car and a waypoint of its path, or of the next one.</summary>
    internal static bool IsBeyond(PathGraphSystem.Singleton graph, in CarHashData car, int path, int waypoint)
    {
        // PERF: mostly, the other car is on the same straight part of the path, or this one on the last part. Then the waypoints needn't be
        // read.
        if (path == car.PathIndex && waypoint == car.LocalPathNodeIndex
            || car.LocalPathNodeIndex >= graph.GetPathData(car.PathIndex).NodeCount - 1)
            return false;
        var ahead = graph.GetRouteNodes(car.PathIndex);
        if (Vector3.Dot(DirectionTo(ahead, car.LocalPathNodeIndex), DirectionTo(graph.GetRouteNodes(path), waypoint)) >= SharpCosine)
            return false;
        var last = path == car.PathIndex ? waypoint - 1 : ahead.Length - 1;
        var metres = Vector3.Distance(car.Position, ahead[car.LocalPathNodeIndex].Position);
        for (var i = car.LocalPathNodeIndex; i < last; i++)
            metres += Vector3.Distance(ahead[i].Position, ahead[i + 1].Position);
        return metres > LongWay;
    }

    static Vector3 DirectionTo(ReadOnlySpan<RouteNodeData> nodes, int waypoint)
    {
        var end = Math.Max(waypoint, 1);
        return (nodes[end].Position - nodes[end - 1].Position).Flat().Normalized();
    }
}
