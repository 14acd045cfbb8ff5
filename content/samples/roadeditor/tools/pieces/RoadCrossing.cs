using Streethaul.Sim;
using Streethaul.Sim.Roads;

namespace Streethaul.Content.Samples;

/// <summary>The middle of a road, from one end to the other.</summary>
sealed class RoadMiddle
{
    readonly bool[] isFree;
    readonly Bounds bounds;

    /// <param name="piece">The road, or null for one that isn't laid yet.</param>
    /// <param name="ends">The ends of all pieces.</param>
    /// <param name="beyond">Metres by which the road is led on behind its free ends.</param>
    public RoadMiddle(RoadSegmentCreator? piece, Vector3[] points, (RoadSegmentCreator Piece, Vector3 Place)[] ends, float beyond)
    {
        Piece = piece;
        Points = points;
        isFree = [IsFreeAt(points[0]), IsFreeAt(points[^1])];
        LeadOn =
        [
            .. isFree[0] ? [points[0] + (points[0] - points[1]).Normalized() * beyond] : (Vector3[])[],
            .. points,
            .. isFree[1] ? [points[^1] + (points[^1] - points[^2]).Normalized() * beyond] : (Vector3[])[],
        ];
        bounds = Bounds.Around(LeadOn);
        bounds.Size += new Vector3(beyond);

        // PERF: while a road is dragged, this is called for every road in each frame.
        bool IsFreeAt(Vector3 place) =>
            !Array.Exists(ends, end => Vector3.Distance(end.Place, place) < EditedNetwork.MergeDistance && end.Piece != piece);
    }

    public RoadSegmentCreator? Piece { get; }

    /// <summary>Two far ends that face each other, if the road is only the lanes between them.</summary>
    public (TrafficNode From, TrafficNode To)? Joint { get; init; }
    public Vector3[] Points { get; }

    /// <summary>The points, with one more behind each free end.</summary>
    public Vector3[] LeadOn { get; }

    public int LaneCount => (Joint?.From ?? Piece?.createdTrafficNodes[0])?.LaneCount ?? 1;

    public Vector3 End(int end) => end == 0 ? Points[0] : Points[^1];

    /// <summary>Returns the first point of the road that is this many metres from one of its ends, or the other end.</summary>
    public Vector3 Behind(int end, float metres) => (end == 0 ? Points : Points.Reverse())
        .FirstOrDefault(point => Vector3.Distance(point, End(end)) >= metres, End(1 - end));

    /// <summary>Whether no other piece begins at this end.</summary>
    public bool IsFree(int end) => isFree[end];

    /// <summary>Returns the point in the middle of the road that is nearest to the place.</summary>
    public Vector3 PointNear(Vector3 place) => Points.Zip(Points.Skip(1))
        .Select(stretch => Math3d.ProjectPointOnLineSegment(stretch.First, stretch.Second, place))
        .MinBy(point => Vector3.DistanceSquared(point, place));

    /// <summary>Returns the nearest place where a crossroad has room. Null if the road is too short for one.</summary>
    public Vector3? PlaceForCrossroad(Vector3 near)
    {
        return HasRoom(PointNear(near)) ? PointNear(near)
            : Points.Zip(Points.Skip(1)).SelectMany(static stretch => Between(stretch.First, stretch.Second)).Where(HasRoom)
                .Select(static point => (Vector3?)point).MinBy(point => Vector3.DistanceSquared(point!.Value, near));

        bool HasRoom(Vector3 place) =>
            Vector3.Distance(place, End(0)) > RoadCrossing.Room && Vector3.Distance(place, End(1)) > RoadCrossing.Room;

        static IEnumerable<Vector3> Between(Vector3 from, Vector3 to)
        {
            for (var metres = 0; metres < Vector3.Distance(from, to); metres++)
                yield return from + (to - from).Normalized() * metres;
        }
    }

    public bool IsNear(RoadMiddle other) => bounds.Intersects(other.bounds);

    /// <summary>Returns the piece of road. Where there are only lanes, a piece is laid.</summary>
    public RoadSegmentCreator GetPiece(RoadEditor editor)
    {
        if (Joint is not var (from, to))
            return Piece!;
        var road = editor.Pieces.Read(new()
        {
            Type = RoadSegmentType.CustomStraightRoad,
            Position = (from.Transform.Position + to.Transform.Position) / 2,
            Settings = new() { [nameof(RoadSegmentCreator.laneCount)] = from.LaneCount },
        }, editor.Network);
        BentRoad.Join(road, from, to);
        return road;
    }
}

/// <summary>
/// A place where a road leads across another one, or ends on it. It looks like a junction, so it becomes one when the user lets go. That
/// takes some room.
/// </summary>
/// <param name="Along">The direction of the other road.</param>
/// <param name="End">The end of the road that lies on the other one, or close behind it. Null if the road leads on there.</param>
/// <param name="HasRoom">Whether there is room for a crossroad.</param>
sealed record RoadCrossing(RoadMiddle Road, RoadMiddle Other, Vector3 Place, Vector3 Along, int? End, bool HasRoom)
{
    /// <summary>Metres beyond its end from which a road still looks joined to another one: half the width of that one.</summary>
    const float HalfWidth = 5;

    /// <summary>Metres that a road needs on each side of the crossing: an arm of the crossroad, and some road behind it.</summary>
    public const float Room = 18;

    /// <summary>Metres from the middle of a crossroad to a point beyond its arms.</summary>
    const float Arm = 15;

    /// <summary>Cosine of the smallest angle between two roads at a crossroad.</summary>
    const float SmallestAngleCosine = 0.8f;

    /// <summary>Cosine of the largest angle at which an end still looks straight at another one.</summary>
    const float AheadCosine = 0.99f;

    const int MostAtOnce = 20;

    static (RoadSegmentCreator Piece, Vector3 Place)[] EndsOf(EditedNetwork network) =>
        [.. network.Pieces.SelectMany(static piece => piece.createdTrafficNodes.Select(node => (piece, node.Transform.Position)))];

    /// <summary>Returns all roads that can be crossed.</summary>
    public static RoadMiddle[] LinesOf(EditedNetwork network)
    {
        var ends = EndsOf(network);
        return
        [
            .. FarJoints(network).Select(joint =>
                new RoadMiddle(null, [joint.From.Transform.Position, joint.To.Transform.Position], ends, HalfWidth) { Joint = joint }),
            .. network.Pieces.Where(RoadJunction.CanSplit)
                .Select(road => new RoadMiddle(road, RoadJunction.MiddleOf(road), ends, HalfWidth)),
        ];
    }

    /// <summary>Ends that face each other are joined by plain lanes, however far apart they are.</summary>
    static IEnumerable<(TrafficNode From, TrafficNode To)> FarJoints(EditedNetwork network)
    {
        HashSet<TrafficNode> known = [];
        foreach (var from in network.Nodes.Where(static node => !node.IsOneWay && !node.NodeIsMerged))
        {
            known.Add(from);
            if (from.TryToGetConnectedExternalNode() is not { } to || known.Contains(to) || to.LaneCount != from.LaneCount)
                continue;
            if (Faces(from, to) && Faces(to, from))
                yield return (from, to);
        }
    }

    /// <summary>Whether a node looks at another one that is so far away that there is room for a crossroad between them.</summary>
    static bool Faces(TrafficNode node, TrafficNode other)
    {
        var offset = other.Transform.Position - node.Transform.Position;
        return offset.Length() > 2 * Room && Vector3.Dot(offset.Normalized(), node.Transform.Forward) > AheadCosine;
    }

    /// <summary>Whether crossroads are built by themselves.</summary>
    public static bool AreJoined(EditedNetwork network) => !network.IsSeparate && network.Config.autoGenerateCrossing;

    /// <summary>Returns all crossings between the roads of the network.</summary>
    public static IEnumerable<RoadCrossing> FindAll(EditedNetwork network)
    {
        var roads = LinesOf(network);
        return roads.SelectMany((road, i) => roads.Take(i).Select(other => Find(road, other))).OfType<RoadCrossing>();
    }

    /// <summary>Returns the crossings of some roads with each other, and with all others.</summary>
    public static IEnumerable<RoadCrossing> FindOf(IReadOnlyCollection<RoadSegmentCreator> pieces, EditedNetwork network)
    {
        if (!pieces.Any(RoadJunction.CanSplit))
            return [];
        var isMoved = LinesOf(network).ToLookup(road => pieces.Contains(road.Piece!));
        RoadMiddle[] moved = [.. isMoved[true]];
        return moved.SelectMany((road, i) => isMoved[false].Concat(moved.Take(i)).Select(other => Find(road, other)))
            .OfType<RoadCrossing>();
    }

    /// <summary>Returns the crossings of a road that isn't laid yet.</summary>
    public static IEnumerable<RoadCrossing> FindFor(Vector3[] middle, EditedNetwork network)
    {
        var road = new RoadMiddle(null, middle, EndsOf(network), HalfWidth);
        return LinesOf(network).Select(other => Find(road, other)).OfType<RoadCrossing>();
    }

    /// <summary>
    /// Returns the crossing of two roads. If one of them ends on the other, it becomes <see cref="Road"/>. Null if they don't cross.
    /// </summary>
    static RoadCrossing? Find(RoadMiddle road, RoadMiddle other) =>
        !road.IsNear(other) ? null
        : Describe(road, other) is not { } found ? Describe(other, road)
        : found.HasRoom ? found
        : Describe(other, road) ?? found;

    static RoadCrossing? Describe(RoadMiddle road, RoadMiddle other)
    {
        if (PlaceOf(road, other) is not { } place)
            return null;
        var along = DirectionAt(other, place);
        var isSlanted = MathF.Abs(Vector3.Dot(DirectionAt(road, place), along)) > SmallestAngleCosine;
        if (isSlanted && IsEndAt(road, place) && IsEndAt(other, place))
            return null;
        var room = Room + TownPieces.LaneWidth * (Math.Max(road.LaneCount, other.LaneCount) - 1);
        int[] near = [.. Enumerable.Range(0, 2).Where(end => Vector3.Distance(road.End(end), place) < room)];
        var hasRoom = !isSlanted
            && Enumerable.Range(0, 2).All(end => Vector3.Distance(other.End(end), place) > room)
            && near.Length < 2
            && near.All(end => road.IsFree(end));
        return new(road, other, place, along, near is [var only, ..] ? only : null, hasRoom);
    }

    /// <summary>Returns where the road crosses the other one, or where one of its free ends lies on it.</summary>
    static Vector3? PlaceOf(RoadMiddle road, RoadMiddle other)
    {
        var crossing = PathHelper.GetPathIntersection(road.LeadOn, other.Points, out var stretch, out _);
        if (stretch >= 0)
            return crossing;
        return Enumerable.Range(0, 2).Where(road.IsFree)
            .Select(end => (End: road.End(end), Nearest: other.PointNear(road.End(end))))
            .Where(static found => Vector3.Distance(found.End, found.Nearest) < HalfWidth)
            .Select(static found => (Vector3?)found.Nearest)
            .FirstOrDefault();
    }

    /// <summary>
    /// Whether the road ends here. Two roads that both end here, and lead on into each other, are joined without a crossroad.
    /// </summary>
    static bool IsEndAt(RoadMiddle road, Vector3 place) =>
        Vector3.Distance(road.End(0), place) < 2 * HalfWidth || Vector3.Distance(road.End(1), place) < 2 * HalfWidth;

    public static Vector3 DirectionAt(RoadMiddle road, Vector3 place)
    {
        // On the stretch that contains the place, going by the place is no detour.
        var nearest = road.Points.Zip(road.Points.Skip(1)).MinBy(stretch =>
            Vector3.Distance(stretch.First, place)
            + Vector3.Distance(place, stretch.Second)
            - Vector3.Distance(stretch.First, stretch.Second));
        return (nearest.Second - nearest.First).OnGround().Normalized();
    }

    /// <summary>Builds a crossroad wherever roads cross since this step, and there is room.</summary>
    public static void JoinAll(RoadEditor editor)
    {
        for (var i = 0; i < MostAtOnce && FindAll(editor.Network).FirstOrDefault(found => found.WillBeJoined(editor)) is { } crossing; i++)
        {
            crossing.Join(editor);
            editor.MarkChanged<PiecesPart>();
            if (FindAll(editor.Network).Any(crossing.IsAtPlaceOf))
                throw new FormatException("these roads can't be joined there");
            editor.Say("The roads are joined by a crossroad.");
        }
    }

    /// <summary>Roads that already stayed apart in an earlier step are left alone.</summary>
    bool WillBeJoined(RoadEditor editor) => HasRoom && !editor.OpenCrossings.Any(IsAtPlaceOf);

    bool IsAtPlaceOf(RoadCrossing other) => Vector3.Distance(Place, other.Place) < 1;

    void Join(RoadEditor editor)
    {
        var rotation = Rotations.Look(Along);
        var endsHere = End is { } end && Vector3.Distance(Road.End(end), Place) < HalfWidth + 1;
        // A crossroad with three arms has none on its right, so it is turned round if the road leads there.
        var behind = Road.Behind(End ?? 0, Arm) - Place;
        if (endsHere && Vector3.Dot(Vector3.Transform(Vector3.UnitX, rotation), behind) > 0)
            rotation = Rotations.Look(-Along);
        var junction = editor.Pieces.Read(new()
        {
            Type = Road.LaneCount == Other.LaneCount ? RoadSegmentType.DefaultCrossRoad : RoadSegmentType.MergeCrossRoad,
            Position = Place,
            Rotation = rotation,
            Settings = new()
            {
                [nameof(RoadSegmentCreator.directionCount)] = endsHere ? 3 : 4,
                [nameof(RoadSegmentCreator.laneCount)] = Other.LaneCount,
                [nameof(RoadSegmentCreator.subLaneCount)] = Road.LaneCount,
            },
        }, editor.Network);
        if (Road.LaneCount > 1 || Other.LaneCount > 1)
            junction = MakeRoomIn(junction, editor);
        if (RoadJunction.Join(Other.GetPiece(editor), junction, editor) is null)
            throw new FormatException("there is no room for a crossroad");
        if (End is { } last)
            RoadJunction.JoinEnd(Road.GetPiece(editor), last, junction, behind, editor);
        else if (RoadJunction.Join(Road.GetPiece(editor), junction, editor) is null)
            throw new FormatException("there is no room for a crossroad");
    }

    /// <summary>
    /// Moves the arms of a junction outwards if its roads are wide. It is created again as from a saved network. Otherwise it would keep
    /// old walkways.
    /// </summary>
    static RoadSegmentCreator MakeRoomIn(RoadSegmentCreator junction, RoadEditor editor)
    {
        TownPieces.MakeRoom(junction);
        var record = editor.Pieces.Write(junction, editor.Network);
        editor.Network.Remove(junction);
        return editor.Pieces.Read(record, editor.Network);
    }

    public void Draw(RoadEditor editor)
    {
        var willBeJoined = WillBeJoined(editor);
        if (willBeJoined)
            EditorMarks.Joint(Place);
        else
            EditorMarks.Mistake(Place);
        editor.Label(Place + new Vector3(0, 0, 9), willBeJoined ? "becomes a crossroad" : "not joined");
    }
}
