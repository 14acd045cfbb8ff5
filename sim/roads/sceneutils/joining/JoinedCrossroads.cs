using Streethaul.Splines;

namespace Streethaul.Sim.Roads.Runtime;

public static partial class RoadSceneUtils
{
    // ---- where splines meet ----

    /// <summary>
    /// Turns the creator's piece into a junction at the place where the splines meet, and joins it with the roads there. Of each spline, it
    /// uses the end that is closest to the other splines.
    /// </summary>
    public static RoadSegmentCreator CreateIntersection(RoadSegmentCreator creator, List<Spline> splines, List<NodeSettings>? nodeSettings,
        SegmentSettings? segmentSettings, string segmentName = "")
    {
        if (nodeSettings is not null && nodeSettings.Count != splines.Count)
            throw new ArgumentException("CreateIntersection. Node settings list should match number with splines list.");
        var ends = MeetingEnds.Find([.. splines.Select(spline => new[] { spline.GetPosition(0), spline.GetPosition(1) })]);
        List<NodeSettings> nodes = [.. splines.Select((spline, i) =>
        {
            var intoSpline = GetTangent(spline, ends[i]) * (ends[i] == 0 ? 1 : -1);
            return new NodeSettings(GetKnotPosition(splines, ends, i), Rotations.Look(intoSpline), nodeSettings?[i].Settings, paths: null);
        })];
        CreateIntersectionInternal(creator, nodes, segmentSettings);
        if (segmentName != "")
            creator.Object.Name = segmentName;
        ConnectToNeighbours(creator);
        return creator;
    }

    /// <summary>The position of one end of a spline.</summary>
    /// <param name="ends">For each spline 0 for its first knot or 1 for its last.</param>
    public static Vector3 GetKnotPosition(List<Spline> splines, IReadOnlyList<int> ends, int index) =>
        splines[index].GetPosition(ends[index]);

    /// <summary>The direction of the spline in the world.</summary>
    public static Vector3 GetTangent(Spline spline, float t) => spline.GetDirection(t, Space.World);

    // ---- where existing roads meet ----

    /// <summary>Joins straight pieces by a junction, at those of their ends that are closest together.</summary>
    public static RoadSegmentCreator CreateIntersection(
        Template template,
        List<RoadSegmentCreator> straightSegments,
        SegmentSettings? segmentSettings,
        string segmentName = "")
    {
        if (straightSegments.Count < 2)
            throw new ArgumentException("CreateIntersection. The number of segments should be 2 or more.");
        var ends = MeetingEnds.Find(
            [.. straightSegments.Select(straight => straight.createdTrafficNodes.Select(node => node.Transform.Position).ToArray())]);
        List<TrafficNode> nodes = [.. straightSegments.Select((straight, i) => straight.createdTrafficNodes[ends[i]])];
        return CreateIntersectionWithTemplate(template, nodes, segmentSettings, autoMerge: true, segmentName);
    }

    /// <summary>The junction gets a node for each of the given ones, at the same position.</summary>
    public static RoadSegmentCreator CreateIntersectionWithTemplate(Template template, IReadOnlyCollection<TrafficNode> trafficNodes,
        SegmentSettings? segmentSettings, bool autoMerge, string segmentName = "")
    {
        List<NodeSettings> places = [.. trafficNodes.Select(node => new NodeSettings(node, inverse: true))];
        foreach (var place in places)
            place.Settings!.AddCrosswalk = true;
        var crossroad = CreateIntersectionWithTemplate(trafficNodes.First().Object.Scene, template, places,
            segmentSettings ?? new SegmentSettings(connectCrosswalks: true), segmentName);
        if (autoMerge)
            foreach (var (node, own) in trafficNodes.Zip(crossroad.createdTrafficNodes))
                node.SetMerge(own);
        return crossroad;
    }

    public static RoadSegmentCreator CreateIntersectionWithTemplate(Scene scene, Template template, List<NodeSettings> nodes,
        SegmentSettings? segmentSettings, string segmentName = "")
    {
        var creator = InstantiateTemplate(scene, template, GetInstersectionPos(nodes), segmentName);
        CreateIntersectionInternal(creator, nodes, segmentSettings);
        return creator;
    }
}
