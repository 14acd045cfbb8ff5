using Streethaul.Splines;

namespace Streethaul.Sim.Roads.Runtime;

public static partial class RoadSceneUtils
{
    /// <summary>
    /// Turns the creator's piece into a road along a spline, or along a part of it: t is a share of the spline's length. From a larger t to
    /// a smaller one, the road passes the end of a closed spline. The resolution is the number of points on ten metres.
    /// </summary>
    public static RoadSegmentCreator CreateStraightSegment(RoadSegmentCreator creator, Spline spline, StraightSegmentSettings? settings,
        List<NodeSettings>? nodeList, float resolution, float startT = 0, float endT = 1, bool autoMerge = true)
    {
        if (spline.IsCacheDirty)
            spline.RebuildCache();
        var points = GetPoints(spline, resolution, startT, endT);
        nodeList ??= [new NodeSettings(), new NodeSettings()];
        var isAngular = spline.GetSegmentAtIndex(0).GetInterpolationType == InterpolationType.LINE;
        var first = isAngular ? points[1] - points[0] : spline.GetDirection(spline.FixedTimeToTime(startT), Space.World);
        var last = isAngular ? points[^1] - points[^2] : spline.GetDirection(spline.FixedTimeToTime(endT), Space.World);
        nodeList[0].Rotation = MathUtilMethods.LookRotationSafe(-first);
        nodeList[1].Rotation = MathUtilMethods.LookRotationSafe(last);
        CreateStraightSegment(creator, points, settings, nodeList);
        if (autoMerge)
            ConnectToNeighbours(creator);
        return creator;
    }

    /// <summary>Like the overload with shares of the spline's length, but from one knot to another, by their indexes.</summary>
    public static RoadSegmentCreator CreateStraightSegment(RoadSegmentCreator creator, Spline spline, StraightSegmentSettings? settings,
        int startKnot, int endKnot, List<NodeSettings>? nodeList, float resolution, bool autoMerge = true)
    {
        if (spline.IsCacheDirty)
            spline.RebuildCache();
        return CreateStraightSegment(creator, spline, settings, nodeList, resolution, GetShare(startKnot), GetShare(endKnot), autoMerge);

        float GetShare(int knot) => knot == spline.SegmentCount - 1 ? 1 : spline.GetSegmentAtIndex(knot).ZPosition / spline.Length;
    }

    public static RoadSegmentCreator CreateStraightSegmentWithTemplate(Template template, Spline spline, StraightSegmentSettings? settings,
        List<NodeSettings>? nodeList, float resolution, float startT = 0, float endT = 1, bool autoMerge = true, string name = "") =>
        CreateStraightSegment(
            InstantiateTemplate(spline.Object.Scene, template, spline.Transform.Position, name),
            spline,
            settings,
            nodeList,
            resolution,
            startT,
            endT,
            autoMerge);

    public static RoadSegmentCreator CreateStraightSegmentWithTemplate(Template template, Spline spline, StraightSegmentSettings? settings,
        int startKnot, int endKnot, List<NodeSettings>? nodeList, bool autoMerge, float resolution, string name = "") =>
        CreateStraightSegment(
            InstantiateTemplate(spline.Object.Scene, template, spline.Transform.Position, name),
            spline,
            settings,
            startKnot,
            endKnot,
            nodeList,
            resolution,
            autoMerge);

    static List<Vector3> GetPoints(Spline spline, float resolution, float startT, float endT)
    {
        var part = endT - startT + (startT > endT ? 1 : 0);
        var steps = (int)MathF.Round(spline.GetWorldLength() * part * resolution / 10);
        if (steps < 3)
            steps = 2;
        List<Vector3> points = [];
        for (var i = 0; i <= steps; i++)
        {
            var t = startT + part * i / steps;
            points.Add(spline.GetPosition(spline.FixedTimeToTime(t > 1.0001f ? t - 1 : Math.Min(t, 1))));
        }
        return points;
    }
}
