using Streethaul.Splines;

namespace Streethaul.Sim.Roads.Runtime;

public static partial class RoadSceneUtils
{
    /// <summary>
    /// Makes authored road pieces of a whole set of streets: straight ones, and a crossroad wherever streets cross
    /// or meet. A street may bring settings of its own. The pieces are joined with each other.
    /// </summary>
    public static List<RoadSegmentCreator> CreateMultiSegment(
        Scene scene,
        Template template,
        List<RawPathData> paths,
        SegmentSettings segmentSettings,
        MultiSplineSettings? multiSplineSettings = null,
        Transform? parent = null) =>
        new AuthoredNetwork(scene, template, segmentSettings, multiSplineSettings ?? new MultiSplineSettings(), parent).Build(paths);

    /// <summary>The same along splines.</summary>
    public static List<RoadSegmentCreator> CreateMultiSegment(
        Template template,
        List<Spline> splines,
        SegmentSettings segmentSettings,
        MultiSplineSettings? multiSplineSettings = null,
        Transform? parent = null,
        Dictionary<Spline, StraightSegmentSettings>? splineSettings = null)
    {
        if (splines.Count == 0)
            return [];
        multiSplineSettings ??= new MultiSplineSettings();
        List<List<Vector3>> lines =
            new SplineStreets(multiSplineSettings, AuthoredNetwork.GetShortestStreet(segmentSettings) / 3).GetLines(splines);
        List<RawPathData> paths =
            [.. splines.Zip(lines, (spline, line) => new RawPathData(line, splineSettings?.GetValueOrDefault(spline)))];
        var network = new AuthoredNetwork(splines[0].Object.Scene, template, segmentSettings, multiSplineSettings, parent)
        {
            AreLinesFromSplines = true
        };
        return network.Build(paths);
    }
}
