using System.Numerics;

namespace Streethaul.Driving;

/// <summary>
/// One leg of the job's route, and where the truck is on it. It knows the props beside each of its segments, which lie between two points
/// of the route.
/// </summary>
sealed class RouteLeg(Vector3[] route)
{
    /// <summary>Distance in metres beyond which the truck counts as off the route.</summary>
    const float offRouteDistance = 60;

    /// <summary>Number of segments before and after the current one that are searched first; all others only if that fails.</summary>
    const int segmentSearchWindow = 6;

    readonly Dictionary<int, List<RouteSegmentRoadSideFeature>> segments = [];
    readonly float[] distances = DistancesAlong(route);

    public Vector3[] Route => route;

    /// <summary>-1 while the truck is off the route.</summary>
    public int CurrentSegment { get; private set; } = -1;
    public float DistanceAlong { get; private set; }

    static float[] DistancesAlong(Vector3[] route)
    {
        var distances = new float[route.Length];
        for (var i = 1; i < route.Length; i++)
            distances[i] = distances[i - 1] + Vector3.Distance(route[i - 1], route[i]);
        return distances;
    }

    public void Remove(RouteSegmentRoadSideFeature segmentFeature)
    {
        if (segments.TryGetValue(segmentFeature.segmentIndex, out var propsOfSegment))
            propsOfSegment.Remove(segmentFeature);
    }

    public void Add(RouteSegmentRoadSideFeature segmentFeature)
    {
        if (!segments.TryGetValue(segmentFeature.segmentIndex, out var propsOfSegment))
            segments[segmentFeature.segmentIndex] = propsOfSegment = [];
        propsOfSegment.Add(segmentFeature);
    }

    /// <summary>Finds the truck's place on the leg. Returns true if <see cref="CurrentSegment"/> has changed.</summary>
    public bool Follow(Vector3 position)
    {
        var previous = CurrentSegment;
        var best = -1;
        var nearest = float.MaxValue;
        if (previous >= 0)
            Search(position, Math.Max(0, previous - segmentSearchWindow), Math.Min(route.Length - 2, previous + segmentSearchWindow),
                ref best, ref nearest);
        if (nearest > offRouteDistance * offRouteDistance)
            Search(position, 0, route.Length - 2, ref best, ref nearest);
        CurrentSegment = nearest <= offRouteDistance * offRouteDistance ? best : -1;
        return CurrentSegment != previous;
    }

    void Search(Vector3 position, int first, int last, ref int best, ref float nearest)
    {
        for (var i = first; i <= last; i++)
        {
            var distance = TileRouteSegmentRoadSideProps.FlatDistanceToSegmentSqr(position, route[i], route[i + 1]);
            if (distance >= nearest)
                continue;
            best = i;
            nearest = distance;
            DistanceAlong =
                distances[i] + Vector3.Distance(route[i], LineMath.ProjectPointOnLineAndClamp(route[i], route[i + 1], position));
        }
    }

    /// <summary>Collects the props beside the route, from some metres behind the truck to some metres ahead of it.</summary>
    public void Collect(float behind, float ahead, HashSet<SpawnPositionFeature> result)
    {
        if (CurrentSegment < 0)
            return;
        for (var i = CurrentSegment; i >= 0 && (i == CurrentSegment || distances[i + 1] >= DistanceAlong - behind); i--)
            AddProps(i, result);
        for (var i = CurrentSegment + 1; i <= route.Length - 2 && distances[i] <= DistanceAlong + ahead; i++)
            AddProps(i, result);
    }

    void AddProps(int segment, HashSet<SpawnPositionFeature> result)
    {
        if (!segments.TryGetValue(segment, out var propsOfSegment))
            return;
        foreach (var segmentFeature in propsOfSegment)
            foreach (var prop in segmentFeature.props)
                result.Add(prop);
    }
}
