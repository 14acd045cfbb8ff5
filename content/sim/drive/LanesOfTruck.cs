using Streethaul.Driving;
using Streethaul.Sim.Roads;

namespace Streethaul.Content;

/// <summary>
/// Finds the lanes and turns on which the player's truck drives. It counts as being on every turn that it may still take, except those
/// that its route excludes.
/// </summary>
sealed class LanesOfTruck(Body truck, CityTraffic traffic, PlannedTurns planned)
{
    /// <summary>Largest distance in metres from the truck's front to its lane. Long vehicles swing out.</summary>
    const float LargestOffset = 3;

    /// <summary>Cosine of the largest angle between the truck and its lane.</summary>
    const float SmallestCosine = 0.6f;

    /// <summary>The truck counts as being on a path from this many metres before its beginning.</summary>
    const float EarlyEntry = 0.5f;

    readonly List<int> candidates = [], fitting = [];

    public List<int> Taken { get; } = [];

    /// <param name="vehicles">The truck, and its trailer if there is one.</param>
    public void Find(PathGraphSystem.Singleton graph, List<Body> vehicles)
    {
        var front = VehicleBox.FrontOf(truck);
        candidates.Clear();
        foreach (var path in Taken)
        {
            candidates.Add(path);
            foreach (var next in graph.GetConnectedPaths(path))
                candidates.Add(next);
        }
        FindFitting(graph, candidates, front);
        if (fitting.Count == 0)
            FindFitting(graph, traffic.FindPaths(truck.Position, LargestOffset), front);

        // When the truck swings out, it may be off every lane for a moment. Then it keeps the lanes that it still covers.
        if (fitting.Count == 0)
        {
            Taken.RemoveAll(path => !vehicles.Exists(vehicle => LaneOverlap.Of(graph, path, vehicle) is not null));
            return;
        }
        var rear = VehicleBox.RearOf(vehicles[^1]);
        Taken.RemoveAll(path => !fitting.Contains(path) && (!IsPast(graph, path, front) || IsPast(graph, path, rear)));
        foreach (var path in fitting)
            if (!Taken.Contains(path))
                Taken.Add(path);
    }

    void FindFitting(PathGraphSystem.Singleton graph, List<int> among, Vector3 front)
    {
        fitting.Clear();
        foreach (var path in among)
            if (!fitting.Contains(path) && Fits(graph, path, front) && !planned.Exclude(graph, path))
                fitting.Add(path);
    }

    bool Fits(PathGraphSystem.Singleton graph, int path, Vector3 front)
    {
        var on = graph.GetClosestPoint(path, front, out var segment);
        return Vector3.DistanceSquared(on.OnGround(), front.OnGround()) < LargestOffset * LargestOffset
            && Vector3.Dot(graph.GetDirection(path, segment), truck.Transform.Forward) > SmallestCosine
            && !IsBefore(graph, path, front)
            && !IsPast(graph, path, front);
    }

    public static bool IsBefore(PathGraphSystem.Singleton graph, int path, Vector3 point)
    {
        graph.GetClosestPoint(path, point, out var nearest);
        return nearest == 0 && Vector3.Dot(point - graph.GetStartPosition(path), graph.GetDirection(path, 0)) < -EarlyEntry;
    }

    public static bool IsPast(PathGraphSystem.Singleton graph, int path, Vector3 point)
    {
        var last = graph.GetRouteNodes(path).Length - 1;
        graph.GetClosestPoint(path, point, out var nearest);
        return nearest >= last - 1 && Vector3.Dot(point - graph.GetEndPosition(path), graph.GetDirection(path, last)) > 0;
    }
}
