/*
 * Reduces the proximity interface to one distance from the feature's centre, so subclasses add
 * only their own data.
 */
using System.Numerics;

namespace Streethaul.Features;

/// <summary>A feature that has only a position, and is shown near the player.</summary>
public abstract class PointFeature : Feature, IProximityActor
{
    protected PointFeature(Vector3 point) : base(point) { }

    protected PointFeature(Vector3 point, Vector3 tileCenter) : base(point, tileCenter) { }

    public override FeatureType GetFeatureType => FeatureType.Point;
    public override Edge[]? GetFeatureEdges() => null;
    public void OffsetPosition(Vector3 offset) { }
    /// <summary>
    /// The distance stays squared: a point 30 units away yields 900, so a limit must be squared
    /// before comparison.
    /// </summary>
    public float ProximityCheck(Vector3 referencePosition) => Vector3.DistanceSquared(referencePosition, featureCenter);
    public void CalculateBounds() { }
    public bool IsInProximity { get; set; }
}
