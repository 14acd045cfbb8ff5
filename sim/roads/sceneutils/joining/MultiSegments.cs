using Streethaul.Splines;

namespace Streethaul.Sim.Roads.Runtime;

public static partial class RoadSceneUtils
{
    /// <summary>
    /// Makes authored road pieces of a whole set of streets: straight ones, and a crossroad wherever streets cross or meet. A street may bring settings of
    /// its own. The pieces are joined with each other.
    /// </summary>
    public static List<RoadSegmentCreator> CreateMultiSegment(Scene scene, Template template, List<RawPathData> paths, SegmentSettings segmentSettings,
        MultiSplineSettings? multiSplineSettings = null, Transform? parent = null) =>
        new AuthoredNetwork(scene, template, segmentSettings, multiSplineSettings ?? new MultiSplineSettings(), parent).Build(paths);

    /// <summary>The same along splines.</summary>
    public static List<RoadSegmentCreator> CreateMultiSegment(Template template, List<Spline> splines, SegmentSettings segmentSettings,
        MultiSplineSettings? multiSplineSettings = null, Transform? parent = null, Dictionary<Spline, StraightSegmentSettings>? splineSettings = null)
    {
        if (splines.Count == 0) return [];
        float spacing = AuthoredNetwork.GetShortestStreet(segmentSettings) / 3;
        List<RawPathData> paths = [.. splines.Select(spline => new RawPathData(GetKnots(spline, spacing), splineSettings?.GetValueOrDefault(spline)))];
        return CreateMultiSegment(splines[0].Object.Scene, template, paths, segmentSettings, multiSplineSettings, parent);
    }

    /// <summary>The knots, and points on the curves between them.</summary>
    static List<Vector3> GetKnots(Spline spline, float spacing)
    {
        if (spline.IsCacheDirty) spline.RebuildCache();
        List<Vector3> points = [];
        for (int i = 0; i + 1 < spline.SegmentCount; i++)
        {
            Segment knot = spline.GetSegmentAtIndex(i);
            int steps = knot.GetInterpolationType == InterpolationType.LINE ? 1 : Math.Max((int)(knot.Length / spacing), 1);
            for (int step = 0; step < steps; step++) points.Add(spline.GetPositionOnSegment(i, (float)step / steps, Space.World));
        }
        points.Add(spline.GetPosition(1));
        return points;
    }
}
