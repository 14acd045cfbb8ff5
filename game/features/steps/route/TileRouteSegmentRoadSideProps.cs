/*
 * Assigns each object to the closest segment within the maximum distance, and leaves out objects
 * that are farther away. For each leg, FindCandidates first narrows the route down to a few
 * segments, and FindNearest then measures the exact distance to these only. The groups of both
 * legs collect in one list, so an object near both legs is in a group of each. The lookup and the
 * candidates are shared fields that are valid for one leg at a time.
 */
using System.Numerics;

namespace Streethaul.Features;

/// <summary>
/// Groups the objects beside the streets by the nearest segment of the route. Both legs of the route are grouped separately.
/// </summary>
public sealed class TileRouteSegmentRoadSideProps(FeatureSlot consumedSlot, float maxDistanceFromRoute) : TileStep
{
    readonly FeatureSlot _consumedSlot = consumedSlot;
    readonly float _maxDistanceFromRoute = maxDistanceFromRoute;
    readonly Dictionary<int, RouteSegmentRoadSideFeature> segmentLookup = [];
    readonly List<int> candidateSegments = [];
    List<RouteSegmentRoadSideFeature> segmentFeatures = [];

    /// <summary>The groups of the tile that was processed last.</summary>
    public IReadOnlyList<RouteSegmentRoadSideFeature> SegmentFeatures => segmentFeatures;

    public override string StepTitle => $"Group road side spawns of slot {_consumedSlot} by route segment";

    public override void ProcessTile(Tile tile, TileConfiguration configuration)
    {
        segmentFeatures = [];
        var props = tile.GetFeatures<PolygonalSpawnPositionFeature>(_consumedSlot) ?? [];
        if (props.Count == 0 || RouteInTile.ToPickup.Length == 0)
            return;
        AssignPropsToLeg(eRouteLeg.SpawnToPickup, RouteInTile.ToPickup, props);
        AssignPropsToLeg(eRouteLeg.PickupToDestination, RouteInTile.ToDestination, props);
    }

    public void AssignPropsToLeg(eRouteLeg leg, Vector3[] route, List<PolygonalSpawnPositionFeature> props)
    {
        // Segment numbers start at 0 again in each leg, so old entries would mix the objects of
        // both legs. The list of groups isn't cleared here, because it holds both.
        segmentLookup.Clear();
        FindCandidates(route, props);
        if (candidateSegments.Count == 0)
            return;
        foreach (var prop in props)
        {
            if (FindNearest(route, prop.position) is not { } segment)
                continue;
            if (!segmentLookup.TryGetValue(segment, out var entry))
            {
                // A group is created with its first object, so there are no empty ones. Its
                // position is the middle of the segment, and segment + 1 exists because
                // FindCandidates stops one point before the route's end.
                entry = segmentLookup[segment] = new RouteSegmentRoadSideFeature(leg, segment, (route[segment] + route[segment + 1]) / 2);
                segmentFeatures.Add(entry);
            }
            entry.props.Add(prop);
        }
    }

    /// <summary>Finds the segments of the route that lie near the objects. Most don't, because a route leads through many tiles.</summary>
    void FindCandidates(Vector3[] route, List<PolygonalSpawnPositionFeature> props)
    {
        candidateSegments.Clear();
        var (low, high) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        foreach (var prop in props)
            (low, high) = (Vector3.Min(low, prop.position), Vector3.Max(high, prop.position));
        for (var i = 0; i + 1 < route.Length; i++)
        {
            var from = Vector3.Min(route[i], route[i + 1]);
            var to = Vector3.Max(route[i], route[i + 1]);
            // Compares the segment's bounding box with that of all objects, widened by the maximum
            // distance. If the objects reach from X = 100 to 300 and the distance is 20, a segment
            // from X = 330 to 400 is left out, because 330 is more than 320.
            if (to.X >= low.X - _maxDistanceFromRoute && from.X <= high.X + _maxDistanceFromRoute
                && to.Z >= low.Z - _maxDistanceFromRoute && from.Z <= high.Z + _maxDistanceFromRoute)
                candidateSegments.Add(i);
        }
    }

    int? FindNearest(Vector3[] route, Vector3 position)
    {
        int? nearest = null;
        // Starting with the limit itself leaves out objects at or beyond the maximum distance. If
        // two segments are equally near, the earlier one is kept.
        var smallest = _maxDistanceFromRoute * _maxDistanceFromRoute;
        foreach (var i in candidateSegments)
        {
            var distance = FlatDistanceToSegmentSqr(position, route[i], route[i + 1]);
            if (distance < smallest)
            {
                nearest = i;
                smallest = distance;
            }
        }
        return nearest;
    }

    /// <summary>
    /// Height is ignored, so an object on a slope isn't farther from the route than one beside it
    /// on the map.
    /// </summary>
    public static float FlatDistanceToSegmentSqr(Vector3 point, Vector3 a, Vector3 b) =>
        LineMath.DistanceSquared(new(point.X, point.Z), new(a.X, a.Z), new(b.X, b.Z));

    public override void FinalizeProcessing(Tile tile) => tile.AddFinalFeatures(RouteSegmentRoadSideFeature.Slot, segmentFeatures);

    public override object Clone() => new TileRouteSegmentRoadSideProps(_consumedSlot, _maxDistanceFromRoute);
}
