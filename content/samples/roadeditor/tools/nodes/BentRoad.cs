using Streethaul.Sim.Roads;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Content.Samples;

/// <summary>
/// Shapes roads whose middle is a <see cref="SmoothLine"/>. The line always leaves both ends in their direction, also when they are moved.
/// </summary>
static class BentRoad
{
    const float Handle = 1 / 3f; // length of a handle as a share of the distance between two knots

    /// <summary>
    /// Cosine of the largest angle between the direction in which a road begins and that to its other end. With a larger one, it would lead
    /// back beside itself.
    /// </summary>
    const float SharpestTurnCosine = 0.1f;

    /// <summary>Cosine of the angle by which the two ends of a straight road may differ, because of rounding.</summary>
    const float StraightCosine = 0.999999f;

    static readonly Quaternion halfTurn = Rotations.Yaw(180);

    /// <summary>The ends of a new road, which turns by a quarter. They lie on the grid, and its middle near the origin.</summary>
    static readonly (Vector3 Place, float Yaw)[] ends = [(new(-10, 0, -30), 180), (new(30, 0, 10), 90)];

    /// <summary>Returns the rotation that the end of another road needs to be joined to this node.</summary>
    public static Quaternion Opposite(TrafficNode node) => node.Transform.Rotation * halfTurn;

    /// <summary>Returns the record of a new bent road.</summary>
    public static PieceRecord CreateArc(RoadEditor editor)
    {
        var road = editor.Pieces.Read(new() { Type = RoadSegmentType.CustomStraightRoad, Position = PiecePreview.Aside }, editor.Network);
        foreach (var (node, end) in road.createdTrafficNodes.Zip(ends))
            node.Transform.Place(PiecePreview.Aside + end.Place, Rotations.Yaw(end.Yaw));
        Bend(road);
        var record = editor.Pieces.Write(road, editor.Network);
        editor.Network.Remove(road);
        return record;
    }

    /// <summary>Places the ends of a road at the ends of two other pieces.</summary>
    public static void Join(RoadSegmentCreator road, TrafficNode from, TrafficNode to)
    {
        road.createdTrafficNodes[0].Transform.Place(from.Transform.Position, Opposite(from));
        road.createdTrafficNodes[1].Transform.Place(to.Transform.Position, Opposite(to));
        Bend(road);
    }

    /// <summary>Adapts the middle of the road to its ends. Knots that the user has added keep their positions.</summary>
    public static void Bend(RoadSegmentCreator road)
    {
        var middle = road.GetTempPath(0)!;
        if (HasCorners(road))
        {
            road.RecalculateCustomPath(recreatePath: false);
            return;
        }
        while (middle.Nodes.Count < PathWaypoints.QUAD_BEZIER_TYPE)
            middle.InsertNode(1);
        middle.PathCurveType = PathCurveType.BezierQuad;
        PlaceHandle(road.createdTrafficNodes[0], middle.Nodes[1], middle.Nodes[3]);
        PlaceHandle(road.createdTrafficNodes[1], middle.Nodes[^2], middle.Nodes[^4]);
        middle.Nodes[0].Position = road.createdTrafficNodes[0].Transform.Position;
        middle.Nodes[^1].Position = road.createdTrafficNodes[1].Transform.Position;
        SmoothLine.CreateWaypoints(middle);
        road.RecalculateCustomPath(recreatePath: false);

        void PlaceHandle(TrafficNode end, Transform handle, Transform nextKnot)
        {
            var hasKnots = middle.Nodes.Count > PathWaypoints.QUAD_BEZIER_TYPE;
            var other = hasKnots ? nextKnot.Position : OtherEnd(road, end).Transform.Position;
            var share = hasKnots ? Handle : HandleOfArc(-end.Transform.Forward, OtherEnd(road, end).Transform.Forward);
            var place = end.Transform.Position;
            handle.Position = place - end.Transform.Forward * (Vector3.Distance(place, other) * share);
        }
    }

    /// <summary>Leads the road along a chain of curves. Every third point is a knot, and the others are handles.</summary>
    public static void Lead(RoadSegmentCreator road, IReadOnlyList<Vector3> points)
    {
        var middle = road.GetTempPath(0)!;
        while (middle.Nodes.Count < points.Count)
            middle.InsertNode(1);
        while (middle.Nodes.Count > points.Count)
            middle.RemoveNodeAt(1, autoRecreatePath: false);
        foreach (var (node, point) in middle.Nodes.Zip(points))
            node.Position = point;
        road.createdTrafficNodes[0].Transform.Place(points[0], Rotations.Look(points[0] - points[1]));
        road.createdTrafficNodes[1].Transform.Place(points[^1], Rotations.Look(points[^1] - points[^2]));
        middle.PathCurveType = PathCurveType.BezierQuad;
        middle.RenameNodes();
        SmoothLine.CreateWaypoints(middle);
        road.RecalculateCustomPath(recreatePath: false);
    }

    /// <summary>
    /// Returns the length of a handle with which the road becomes an arc, as a share of the distance between its ends. The farther the road
    /// turns, the longer the handle.
    /// </summary>
    static float HandleOfArc(Vector3 leaves, Vector3 arrives)
    {
        var halfTurnCosine = MathF.Sqrt(MathF.Max((1 + Vector3.Dot(leaves, arrives)) / 2, 0));
        return Handle * 2 / (1 + halfTurnCosine);
    }

    static TrafficNode OtherEnd(RoadSegmentCreator road, TrafficNode end) =>
        road.createdTrafficNodes[end == road.createdTrafficNodes[0] ? 1 : 0];

    /// <summary>Whether the middle of the road consists of several straight lines. It can't be cut then.</summary>
    static bool HasCorners(RoadSegmentCreator road) =>
        road.GetTempPath(0) is { PathCurveType: PathCurveType.StraightLine, Nodes.Count: > 2 };

    /// <summary>
    /// Replaces a straight road or a free piece by a bent road with the same number. A bent road is kept, unless it has corners.
    /// </summary>
    public static RoadSegmentCreator ReplaceByBentRoad(RoadSegmentCreator road, RoadEditor editor)
    {
        if (road.IsCustomStraight && !HasCorners(road))
            return road;
        var ends = road.createdTrafficNodes.ConvertAll(static node => (node.Transform.Position, node.Transform.Rotation));
        var knots = KnotsOf(road);
        var record = new PieceRecord
        {
            Type = RoadSegmentType.CustomStraightRoad,
            Number = EditedNetwork.NumberOf(road),
            Position = road.GetCenterPoint(),
            Settings = new()
            {
                ["laneCount"] = road.createdTrafficNodes[0].LaneCount,
                ["customLaneWidth"] = road.customLaneWidth,
                ["dividerWidth"] = road.dividerWidth,
                ["oneWay"] = road.createdTrafficNodes[0].IsOneWay,
                ["shouldRevertDirection"] = road.createdTrafficNodes[0].IsEndOfOneWay,
            },
        };
        editor.Network.Remove(road);
        var bent = editor.Pieces.Read(record, editor.Network);
        foreach (var (node, end) in bent.createdTrafficNodes.Zip(ends))
            node.Transform.Place(end.Position, end.Rotation);
        Bend(bent);
        var middle = bent.GetTempPath(0)!;
        foreach (var knot in knots)
            SmoothLine.Move(middle, SmoothLine.AddKnot(middle, knot), knot);
        Bend(bent);
        return bent;
    }

    /// <summary>
    /// Replaces the node's road by a bent one if it could only be straight. Otherwise its lanes would cross when the node is dragged
    /// sideways. Returns the same node of the new road. A free road whose lanes were changed one by one stays as it is.
    /// </summary>
    public static TrafficNode MakeBendable(TrafficNode node, RoadEditor editor)
    {
        var road = EditedNetwork.PieceOf(node)!;
        if (road.IsCustomStraight || !RoadJunction.CanSplit(road) || !road.autoRecalculateCrossroad)
            return node;
        var end = road.GetNodeIndex(node);
        var wasJoined = road.createdTrafficNodes.Exists(IsJoined);
        road = ReplaceByBentRoad(road, editor);
        if (wasJoined)
            editor.Network.Join();
        editor.MarkChanged<PiecesPart>();
        return road.createdTrafficNodes[end];
    }

    /// <summary>
    /// Returns the points through which the bent road has to lead to keep the shape of the old one. A straight road needs none.
    /// </summary>
    static Vector3[] KnotsOf(RoadSegmentCreator road)
    {
        var lane = RoadJunction.InnerLanesOf(road).First();
        return lane.Nodes.Count == 2 || road.roadSegmentType != RoadSegmentType.CustomSegment && !HasCorners(road) ? []
            : [.. ((float[])[0.25f, 0.5f, 0.75f]).Select(share =>
                RoadJunction.PlaceOn(road, PathHelper.GetPosition(lane, share, out _)).Place)];
    }

    // ---- longer and shorter ----

    /// <summary>Moves the nearer end to a place. Its old position becomes a knot.</summary>
    public static void Extend(RoadSegmentCreator road, Vector3 place)
    {
        var middle = road.GetTempPath(0)!;
        if (!SmoothLine.Is(middle))
            Bend(road);
        if (!SmoothLine.Is(middle))
        {
            road.ContinuePath(place);
            return;
        }
        var moved = road.TryToGetClosestNode(place)!;
        var knot = moved.Transform.Position;
        var leaves = moved.Transform.Forward;
        var reach = Vector3.Distance(knot, place) * Handle;
        moved.Transform.Place(place, Rotations.Look(OnCircle(place - knot, leaves)));
        Vector3[] added = [knot + leaves * reach, place - moved.Transform.Forward * reach, place];
        var atEnd = moved == road.createdTrafficNodes[1];
        foreach (var point in added)
            middle.InsertNode(atEnd ? middle.Nodes.Count : 0).Position = point;
        middle.RenameNodes();
        SmoothLine.CreateWaypoints(middle);
        road.RecalculateCustomPath(recreatePath: false);
    }

    /// <summary>Removes the part between the place and the nearer end.</summary>
    public static void Cut(RoadSegmentCreator road, Vector3 place) =>
        Cut(road, place, keepsStart: road.TryToGetClosestNode(place) == road.createdTrafficNodes[1]);

    public static void Cut(RoadSegmentCreator road, Vector3 place, bool keepsStart)
    {
        var middle = road.GetTempPath(0)!;
        Bend(road);
        if (!SmoothLine.Is(middle))
            return;
        var knot = SmoothLine.AddKnot(middle, place);
        var removed = keepsStart ? middle.Nodes.Count - 1 - knot : knot;
        for (var i = 0; i < removed; i++)
            middle.RemoveNodeAt(keepsStart ? middle.Nodes.Count - 1 : 0, autoRecreatePath: false);
        var (end, before) = keepsStart
            ? (middle.Nodes[^1].Position, middle.Nodes[^2].Position)
            : (middle.Nodes[0].Position, middle.Nodes[1].Position);
        road.createdTrafficNodes[keepsStart ? 1 : 0].Transform.Place(end, Rotations.Look(end - before));
        middle.RenameNodes();
        SmoothLine.CreateWaypoints(middle);
        road.RecalculateCustomPath(recreatePath: false);
    }

    // ---- directions ----

    /// <summary>
    /// Returns the direction that a moved end needs, so that the road arrives there in an arc. The arc begins at the nearest knot or,
    /// without knots, at the other end. A straight road stays straight if its other end isn't joined to anything: this turns the other end,
    /// too.
    /// </summary>
    public static Quaternion DirectionAtEnd(RoadSegmentCreator road, TrafficNode moved, Vector3 place)
    {
        if (road.GetTempPath(0)!.Nodes is { Count: > PathWaypoints.QUAD_BEZIER_TYPE } points)
        {
            var isFirst = moved == road.createdTrafficNodes[0];
            var (knot, handle) = isFirst ? (points[3].Position, points[2].Position) : (points[^4].Position, points[^3].Position);
            return Rotations.Look(OnCircle(place - knot, handle - knot));
        }
        var other = OtherEnd(road, moved);
        var offset = (place - other.Transform.Position).OnGround();
        if (offset.IsZero())
            return moved.Transform.Rotation;
        if (!IsJoined(other) && IsStraight(road))
        {
            other.Transform.Rotation = Rotations.Look(-offset);
            return Rotations.Look(offset);
        }
        return Rotations.Look(OnCircle(offset, -other.Transform.Forward));
    }

    /// <summary>
    /// Returns the final direction of an arc that begins in the direction <paramref name="leaves"/> and ends at the offset.
    /// </summary>
    static Vector3 OnCircle(Vector3 offset, Vector3 leaves)
    {
        offset = offset.OnGround().Normalized();
        leaves = leaves.OnGround().Normalized();
        var along = Vector3.Dot(offset, leaves);
        return along < SharpestTurnCosine ? offset : offset * (2 * along) - leaves;
    }

    static bool IsStraight(RoadSegmentCreator road)
    {
        var (first, second) = (road.createdTrafficNodes[0].Transform, road.createdTrafficNodes[1].Transform);
        var along = (second.Position - first.Position).OnGround().Normalized();
        return Vector3.Dot(second.Forward.OnGround(), along) > StraightCosine
            && Vector3.Dot(-first.Forward.OnGround(), along) > StraightCosine;
    }

    static bool IsJoined(TrafficNode node) => node.NodeIsMerged || node.HasAtleastOneLane(external: true);
}
