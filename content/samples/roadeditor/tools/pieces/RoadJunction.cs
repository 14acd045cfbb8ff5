using Streethaul.Sim.Roads;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Content.Samples;

/// <summary>Inserts a crossroad or a roundabout into a road. The two halves of the road then end at its arms.</summary>
static class RoadJunction
{
    /// <summary>Metres of road that have to be left on each side of the junction.</summary>
    const float LeastRoad = 5;

    static readonly RoadSegmentType[] kinds =
    [
        RoadSegmentType.DefaultCrossRoad,
        RoadSegmentType.MergeCrossRoad,
        RoadSegmentType.MergeCrossRoadToOneWayRoad,
        RoadSegmentType.Roundabout,
    ];

    public static bool Is(RoadSegmentType kind) => kinds.Contains(kind);

    /// <summary>A road can be split if it has two ends with the same number of lanes, and a lane between them.</summary>
    public static bool CanSplit(RoadSegmentCreator road) => road.IsCustomStraight
        || road.roadSegmentType is RoadSegmentType.StraightRoad or RoadSegmentType.OneWayStraight or RoadSegmentType.CustomSegment
            && road.createdTrafficNodes is [{ LaneCount: var lanes }, { LaneCount: var same }]
            && lanes == same
            && InnerLanesOf(road).Any();

    /// <summary>Returns the nearest point in the middle of the road, and the road's direction there.</summary>
    public static (Vector3 Place, Quaternion Rotation) PlaceOn(RoadSegmentCreator road, Vector3 near)
    {
        if (road.GetTempPath(0) is { } middle)
            return PlaceOn(middle, near);
        var lanes = InnerLanesOf(road).ToArray();
        var (place, rotation) = PlaceOn(lanes[0], near);
        return (lanes.Aggregate(Vector3.Zero, (sum, lane) => sum + PathHelper.GetAttachPoint(lane, place)) / lanes.Length, rotation);
    }

    /// <summary>Returns the innermost lane of each direction. Paths to parking places aren't among them.</summary>
    public static IEnumerable<Path> InnerLanesOf(RoadSegmentCreator road) =>
        from node in road.createdTrafficNodes
        from lane in node.Lanes.Take(1)
        from path in lane.paths
        where road.createdTrafficNodes.Contains(path.ConnectedTrafficNode!)
        select path;

    /// <summary>Returns the points of the line in the middle of the road.</summary>
    public static Vector3[] MiddleOf(RoadSegmentCreator road) => road.GetTempPath(0) is { } middle
        ? middle.WaypointPositionArray
        : [.. InnerLanesOf(road).First().WaypointPositionArray.Select(point => PlaceOn(road, point).Place)];

    static (Vector3 Place, Quaternion Rotation) PlaceOn(Path line, Vector3 near)
    {
        var place = PathHelper.GetAttachPoint(line, near, out var stretch);
        var direction = line.WayPoints[stretch + 1].Transform.Position - line.WayPoints[stretch].Transform.Position;
        return (place, Rotations.Look(direction.OnGround()));
    }

    /// <summary>
    /// Leads the road through the junction, and returns the new piece behind it. If the road is too short, it returns null and changes
    /// nothing.
    /// </summary>
    public static RoadSegmentCreator? Join(RoadSegmentCreator road, RoadSegmentCreator junction, RoadEditor editor)
    {
        var (place, rotation) = PlaceOn(road, junction.GetCenterPoint());
        var along = Vector3.Transform(Vector3.UnitZ, rotation);
        var back = ArmTowards(junction, -along);
        var ahead = ArmTowards(junction, along);
        if (!HasRoom(road.createdTrafficNodes[0], back) || !HasRoom(road.createdTrafficNodes[1], ahead))
            return null;
        var parking = new ParkingOfSplitRoad(road);
        road = BentRoad.ReplaceByBentRoad(road, editor);
        var newPart = editor.Pieces.Read(editor.Pieces.Write(road, editor.Network) with { Number = 0 }, editor.Network);
        BentRoad.Cut(road, back.Transform.Position, keepsStart: true);
        BentRoad.Cut(newPart, ahead.Transform.Position, keepsStart: false);
        MoveEndTo(road, 1, back);
        MoveEndTo(newPart, 0, ahead);
        parking.LayBeside([road, newPart], editor);
        return newPart;

        bool HasRoom(TrafficNode end, TrafficNode arm) =>
            Vector3.Distance(end.Transform.Position, place) > Vector3.Distance(arm.Transform.Position, place) + LeastRoad;
    }

    /// <summary>Lets a road end at the junction that lies on one of its ends.</summary>
    /// <param name="direction">The direction in which the road leaves the junction.</param>
    public static void JoinEnd(RoadSegmentCreator road, int end, RoadSegmentCreator junction, Vector3 direction, RoadEditor editor)
    {
        var parking = new ParkingOfSplitRoad(road);
        var arm = ArmTowards(junction, direction);
        road = BentRoad.ReplaceByBentRoad(road, editor);
        BentRoad.Cut(road, arm.Transform.Position, keepsStart: end == 1);
        MoveEndTo(road, end, arm);
        parking.LayBeside([road], editor);
    }

    static TrafficNode ArmTowards(RoadSegmentCreator junction, Vector3 direction)
    {
        var roundabout = junction.Get<Roundabout>();
        return junction.createdTrafficNodes.Where(node => roundabout is null || roundabout.IsEntranceNode(node))
            .MaxBy(node => Vector3.Dot(node.Transform.Forward, direction))!;
    }

    static void MoveEndTo(RoadSegmentCreator road, int end, TrafficNode arm)
    {
        road.createdTrafficNodes[end].Transform.Place(arm.Transform.Position, BentRoad.Opposite(arm));
        BentRoad.Bend(road);
    }
}
