/*
 * Ties a list of props to one leg and segment index, so that the whole group counts as a single
 * point feature at the segment's centre.
 */
using System.Numerics;

namespace Streethaul.Features;

public enum eRouteLeg
{
    SpawnToPickup,
    PickupToDestination,
    None,
}

/// <summary>All objects that stand beside one segment of a mission's route.</summary>
public sealed class RouteSegmentRoadSideFeature(eRouteLeg leg, int segmentIndex, Vector3 segmentCenter) : Feature(segmentCenter)
{
    public static readonly FeatureSlot Slot = FeatureSlot.Of<RouteSegmentRoadSideFeature>("RouteSegmentRoadSide");

    public readonly eRouteLeg leg = leg;
    public readonly int segmentIndex = segmentIndex;
    /// <summary>
    /// Starts empty, as the constructor takes no props; code that creates the feature must add
    /// them.
    /// </summary>
    public readonly List<PolygonalSpawnPositionFeature> props = [];

    public override FeatureType GetFeatureType => FeatureType.Point;
    public override Edge[]? GetFeatureEdges() => null;
}
