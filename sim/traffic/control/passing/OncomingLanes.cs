using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// Finds the lane that leads past a place in the opposite direction. The road graph knows it only within a road piece. Elsewhere, all
/// paths of the city are searched, once for each stretch of a lane: a car that can't pass yet tries again twice a second.
/// </summary>
sealed class OncomingLanes
{
    /// <summary>Seconds after which all stretches are searched again, because new streets may have been loaded.</summary>
    const double KeptSeconds = 10;

    /// <summary>Metres between the middles of two lanes that lie beside each other.</summary>
    const float Farthest = 5.25f;

    readonly Dictionary<(int Path, int Stretch), int> found = [];
    IntervalTimer expiry = new(KeptSeconds);

    internal void ForgetOld(double now)
    {
        if (expiry.TryRestart(now))
            found.Clear();
    }

    /// <summary>Returns the lane's path, or -1 if there is none, or if other paths cross the car's own.</summary>
    internal int Find(PathGraphSystem.Singleton graph, in RoadAhead.Place place)
    {
        var known = graph.GetOppositePath(place.Path);
        if (known != -1 || graph.GetIntersectedPaths(place.Path).Length > 0)
            return known;
        var stretch = (place.Path, HashMapHelper.GetHashMapPosition(place.Position.Flat()));
        if (!found.TryGetValue(stretch, out var lane) || lane != -1 && !IsBeside(graph, lane, place))
            found[stretch] = lane = Search(graph, place);
        return lane;
    }

    static bool IsBeside(PathGraphSystem.Singleton graph, int path, in RoadAhead.Place place) =>
        graph.Exist(path) && DistanceTo(graph, path, place) < Farthest;

    static int Search(PathGraphSystem.Singleton graph, RoadAhead.Place place) =>
        graph.FindNearest(place.Position, path => DistanceTo(graph, path, place), within: Farthest);

    /// <summary>Returns infinity if the path doesn't lead in the opposite direction.</summary>
    static float DistanceTo(PathGraphSystem.Singleton graph, int path, in RoadAhead.Place place)
    {
        const float opposite = -0.9f; // cosine
        var distance = Vector3.Distance(graph.GetClosestPoint(path, place.Position, out var segment), place.Position);
        return Vector3.Dot(graph.GetDirection(path, segment), place.Direction) < opposite ? distance : float.PositiveInfinity;
    }
}
