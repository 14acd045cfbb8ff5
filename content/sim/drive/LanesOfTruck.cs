using Streethaul.Driving;
using Streethaul.Sim.Roads;

namespace Streethaul.Content;

/// <summary>
/// The lanes and turns on which the player's truck is. As nobody knows where he is
/// going, he counts as being on every turn that he may still be taking.
/// </summary>
sealed class LanesOfTruck(Body truck, CityTraffic traffic)
{
    /// <summary>Metres from the truck's front to a lane on which it is; long vehicles swing out.</summary>
    const float Beside = 3;

    /// <summary>Cosine between the truck and such a lane.</summary>
    const float Along = 0.6f;

    /// <summary>Metres before its beginning from which the truck counts as being on a turn.</summary>
    const float Before = 0.5f;

    readonly List<int> candidates = [], fitting = [];

    public List<int> Taken { get; } = [];

    /// <param name="last">The truck, or the trailer behind it: a lane is left when that is past its end.</param>
    public void Find(PathGraphSystem.Singleton graph, Body last)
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
            FindFitting(graph, traffic.FindPaths(truck.Position, Beside), front);

        // Swinging out can take the truck off every lane for a moment: then it is still where it was.
        if (fitting.Count == 0)
            return;
        Taken.RemoveAll(path => !fitting.Contains(path) && (!IsPast(graph, path, front) || IsPast(graph, path, VehicleBox.RearOf(last))));
        foreach (var path in fitting)
            if (!Taken.Contains(path))
                Taken.Add(path);
    }

    void FindFitting(PathGraphSystem.Singleton graph, List<int> among, Vector3 front)
    {
        fitting.Clear();
        foreach (var path in among)
            if (!fitting.Contains(path) && Fits(graph, path, front))
                fitting.Add(path);
    }

    bool Fits(PathGraphSystem.Singleton graph, int path, Vector3 front)
    {
        var on = graph.GetClosestPoint(path, front, out var segment);
        return Vector3.DistanceSquared(on.OnGround(), front.OnGround()) < Beside * Beside
            && Vector3.Dot(graph.GetDirection(path, segment), truck.Transform.Forward) > Along
            && !IsBefore(graph, path, front)
            && !IsPast(graph, path, front);
    }

    public static bool IsBefore(PathGraphSystem.Singleton graph, int path, Vector3 point)
    {
        graph.GetClosestPoint(path, point, out var nearest);
        return nearest == 0 && Vector3.Dot(point - graph.GetStartPosition(path), graph.GetDirection(path, 0)) < -Before;
    }

    public static bool IsPast(PathGraphSystem.Singleton graph, int path, Vector3 point)
    {
        var last = graph.GetRouteNodes(path).Length - 1;
        graph.GetClosestPoint(path, point, out var nearest);
        return nearest >= last - 1 && Vector3.Dot(point - graph.GetEndPosition(path), graph.GetDirection(path, last)) > 0;
    }
}
