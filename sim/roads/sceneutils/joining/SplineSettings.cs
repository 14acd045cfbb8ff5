/*
 * Fills a new multi-spline settings object from a road piece config, field by field; only the
 * resolution is converted on the way.
 */
namespace Streethaul.Sim.Roads.Runtime;

/// <summary>Copies the values for whole networks from the shared settings of road pieces.</summary>
public static class SplineSettings
{
    /// <summary>
    /// The config counts points on one metre, the new settings on ten, so 0.5 becomes 5.
    /// </summary>
    const float PointsOfTenMetres = 10;

    public static RoadSceneUtils.MultiSplineSettings ToMultiSplineSettings(this RoadSegmentCreatorConfig config) => new()
    {
        IntersectionOffset = config.IntersectionOffset,
        Resolution = config.Resolution * PointsOfTenMetres,
        CheckOverlap = config.CheckOverlap,
        OverlapRate = config.OverlapRate,
        IntersectionPointMergeDistance = config.IntersectionPointMergeDistance,
        FindIntersectionPoints = config.FindIntersectionPoints,
        FindIntersectionInterval = config.FindIntersectionInterval,
        LengthenLine = config.LengthenLine,
    };
}
