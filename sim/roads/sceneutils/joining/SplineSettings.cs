namespace Streethaul.Sim.Roads.Runtime;

/// <summary>Takes from the shared settings of road pieces what the making of whole networks needs.</summary>
public static class SplineSettings
{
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
