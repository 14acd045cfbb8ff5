using System.Numerics;

namespace Streethaul.Features;

public enum eRouteLeg
{
    SpawnToPickup,
    PickupToDestination,
    None,
}

/// <summary>Everything that stands beside one piece of a prepared route.</summary>
public sealed class RouteSegmentRoadSideFeature(eRouteLeg leg, int segmentIndex, Vector3 segmentCenter) : Feature(segmentCenter)
{
    public static readonly FeatureSlot Slot = FeatureSlot.Of<RouteSegmentRoadSideFeature>("RouteSegmentRoadSide");

    public readonly eRouteLeg leg = leg;
    public readonly int segmentIndex = segmentIndex;
    public readonly List<PolygonalSpawnPositionFeature> props = [];

    public override FeatureType GetFeatureType => FeatureType.Point;
    public override Edge[]? GetFeatureEdges() => null;
}
