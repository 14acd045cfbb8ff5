using System.Reflection;

namespace Streethaul.Sim.Roads;

/// <summary>Splits a custom straight road where others cross it.</summary>
public static class RoadSplitting
{
    /// <summary>The numbers and choices that an author sets, but not what has been created from them.</summary>
    static readonly FieldInfo[] plainSettings =
    [
        .. typeof(RoadSegmentCreator).GetFields(BindingFlags.Public | BindingFlags.Instance)
            .Where(static field => field.FieldType.IsValueType && !field.IsDefined(typeof(HideInViewAttribute)))
    ];

    const float NodePrecision = 1;
    const float RoadEndPrecision = 3;

    public static List<RoadSegmentCreator> Split(
        this RoadSegmentCreator creator,
        Vector3 intersectPoint,
        RoadSegmentCreator intersectedSegment,
        float cutOffset) =>
        creator.Split([(intersectPoint, intersectedSegment)], cutOffset);

    /// <summary>
    /// Creates new pieces between the crossings, and doesn't change the road itself. Each
    /// piece ends before the crossing road, at a distance of <paramref name="cutOffset"/>.
    /// </summary>
    public static List<RoadSegmentCreator> Split(this RoadSegmentCreator creator,
        IReadOnlyList<(Vector3 Point, RoadSegmentCreator Segment)> intersectedSegmentsData, float cutOffset)
    {
        List<RoadSegmentCreator> parts = [];
        if (intersectedSegmentsData.Count == 0 || creator.GetTempPath(0) is not { } middle)
            return parts;
        var crossings = intersectedSegmentsData.OrderBy(crossing => middle.GetTargetWaypointIndexByPoint(crossing.Point))
            .ThenBy(crossing => Vector3.Distance(crossing.Point, middle.StartPosition)).ToArray();
        var start = creator.createdTrafficNodes[0].Transform.Position;
        var end = creator.createdTrafficNodes[1].Transform.Position;
        for (var i = 0; i <= crossings.Length; i++)
        {
            var from = i == 0 ? start : crossings[i - 1].Point;
            var to = i == crossings.Length ? end : crossings[i].Point;
            if (Vector3.Distance(from, to) < NodePrecision)
                continue;
            var startCut = i == 0 ? CutAtRoadEnd(crossings[0], start) : GetCutDistance(crossings[i - 1].Segment, cutOffset);
            var endCut = i == crossings.Length ? CutAtRoadEnd(crossings[^1], end) : GetCutDistance(crossings[i].Segment, cutOffset);
            if (CreatePart(creator, from, to, startCut, endCut) is not { } part)
                continue;
            parts.Add(part);
            part.Object.Name = $"{creator.Object.Name}_part{parts.Count}";
        }
        return parts;

        float CutAtRoadEnd((Vector3 Point, RoadSegmentCreator Segment) crossing, Vector3 roadEnd) =>
            Vector3.Distance(crossing.Point, roadEnd) > RoadEndPrecision ? 0 : GetCutDistance(crossing.Segment, cutOffset);
    }

    /// <summary>
    /// How far a road ends before the crossing road's centre: the width of that road, but at least of two lanes, plus the offset.
    /// </summary>
    public static float GetCutDistance(RoadSegmentCreator intersectedSegment, float cutOffset)
    {
        var node = intersectedSegment.createdTrafficNodes[0];
        return Math.Max(node.TotalLaneCount, 2) * node.LaneWidth + cutOffset;
    }

    /// <summary>Null if the cuts would leave nothing.</summary>
    static RoadSegmentCreator? CreatePart(RoadSegmentCreator creator, Vector3 from, Vector3 to, float startCut, float endCut)
    {
        var line = GetLineBetween(creator.GetTempPath(0)!, from, to);
        if (RoadUtils.GetLineLength(line) <= startCut + endCut)
            return null;
        var part = CreateCopy(creator);
        part.Create(RoadSegmentType.CustomStraightRoad);
        part.SetLine(line);
        KeepEnd(0, from);
        KeepEnd(1, to);
        part.CutSegment(startCut, endCut);
        return part;

        // Where the original road ends, the part must still face the neighbour.
        void KeepEnd(int index, Vector3 position)
        {
            var roadEnd = creator.createdTrafficNodes[index].Transform;
            if (position == roadEnd.Position)
                part.createdTrafficNodes[index].Transform.Rotation = roadEnd.Rotation;
        }
    }

    /// <summary>Creates a creator of road pieces with the same settings, but without a road yet.</summary>
    static RoadSegmentCreator CreateCopy(RoadSegmentCreator creator)
    {
        var lights = creator.trafficLightCrossroad?.SharedStateContainer ?? new();
        var template = RoadSegmentTemplate.Create(creator.roadSegmentCreatorConfig, lights);
        var copy = creator.Object.Scene.Create(template, creator.Transform.Parent?.Object).Get<RoadSegmentCreator>()!;
        copy.Transform.Place(creator.Transform.Position, creator.Transform.Rotation);
        foreach (var setting in plainSettings)
            setting.SetValue(copy, setting.GetValue(creator));
        copy.Paths = creator.Paths.Clone();
        copy.Crosswalks = creator.Crosswalks.Clone();
        return copy;
    }

    static List<Vector3> GetLineBetween(Path middle, Vector3 from, Vector3 to)
    {
        PathHelper.GetAttachPoint(middle, from, out var first);
        PathHelper.GetAttachPoint(middle, to, out var last);
        List<Vector3> line = [from];
        for (var i = first + 1; i <= last; i++)
        {
            var point = middle.WayPoints[i].Transform.Position;
            if (Vector3.Distance(point, line[^1]) > NodePrecision && Vector3.Distance(point, to) > NodePrecision)
                line.Add(point);
        }
        line.Add(to);
        return line;
    }
}
