using Streethaul.Splines;

namespace Streethaul.Sim.Roads.Runtime;

public static partial class RoadSceneUtils
{
    /// <summary>
    /// Creates authored road pieces from a set of streets: straight ones, and a junction wherever streets cross
    /// or meet. A street can have its own settings. The pieces are joined with each other.
    /// </summary>
    public static List<RoadSegmentCreator> CreateMultiSegment(
        Scene scene,
        Template template,
        List<RawPathData> paths,
        SegmentSettings segmentSettings,
        MultiSplineSettings? multiSplineSettings = null,
        Transform? parent = null)
    {
        multiSplineSettings ??= new MultiSplineSettings();
        var meetings = new OwnMeetings(multiSplineSettings, GetShortestLoop(segmentSettings));
        List<RawPathData> streets = [.. paths.SelectMany(path => Divide(path, meetings))];
        return new AuthoredNetwork(scene, template, segmentSettings, multiSplineSettings, parent).Build(streets);
    }

    static IEnumerable<RawPathData> Divide(RawPathData path, OwnMeetings meetings) =>
        from part in meetings.Divide(path.Waypoints, static _ => true)
        select new RawPathData(part.Points, path.StraightSegmentSettings) { SpeedLimit = path.SpeedLimit };

    /// <summary>Length of the shortest loop in which a street meets itself, in metres. A shorter one is only a tight bend.</summary>
    static float GetShortestLoop(SegmentSettings settings) => MathF.PI * AuthoredNetwork.GetShortestStreet(settings);

    /// <summary>Like the overload for <see cref="RawPathData"/>, but creates the streets along splines.</summary>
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
        var spacing = AuthoredNetwork.GetShortestStreet(segmentSettings) / 3;
        List<RawPathData> paths =
            [.. new SplineStreets(multiSplineSettings, spacing, GetShortestLoop(segmentSettings)).GetLines(splines)
                .Select(street => new RawPathData(street.Line, splineSettings?.GetValueOrDefault(street.Spline)))];
        var network = new AuthoredNetwork(splines[0].Object.Scene, template, segmentSettings, multiSplineSettings, parent)
        {
            AreLinesFromSplines = true
        };
        return network.Build(paths);
    }
}
