using Streethaul.Sim;
using Streethaul.Sim.Roads;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Content.Samples;

/// <summary>
/// A line of parking places that isn't built yet, or that somebody has opened again. It lies in the axes of its piece, so it
/// holds nothing that is made anew with the roads.
/// </summary>
sealed class ParkingPlan
{
    const int UsualPlaces = 6;

    /// <summary>Metres of the lane before the first place, to turn in, and after the last, for the walkway round the places.</summary>
    const float Before = 9, After = 6;

    /// <summary>Metres of the lane before and after a bus stop.</summary>
    const float BesideStop = 26;

    /// <summary>Metres by which a lane may leave the straight line between its ends.</summary>
    const float MostBend = 0.3f;

    /// <summary>Metres within which two points are dragged together: cars leave a place on the way on which they came.</summary>
    const float SamePoint = 0.05f;

    ParkingOffsets enterOffsets = new(), exitOffsets = new();

    /// <summary>The name of the lane from which cars come, and to which they go back.</summary>
    public required string Lane { get; init; }

    /// <summary>Whether they turn off on the lane itself, or at the ends of the road.</summary>
    public required ParkingConnectionSourceType Source { get; init; }
    public required ParkingLineSettings Settings { get; init; }

    /// <summary>The way from the lane into the first place, and the way back.</summary>
    public required List<TempParkingPathNodeData> Enter { get; init; }
    public required List<TempParkingPathNodeData> Exit { get; init; }

    /// <summary>Where the finished line began that this one replaces.</summary>
    public Vector3? Opened { get; private init; }

    // ---- beginning ----

    /// <summary>For a lane beside which there is no room it says why, and is null.</summary>
    public static ParkingPlan? Begin(Path lane, Vector3 ground, bool isBusStop, out string refusal)
    {
        refusal = "";
        if (!IsStraight(lane) || EditedNetwork.PieceOf(lane)!.TrafficNodeCount != 2)
            refusal = "Parking places and bus stops need a straight road with two ends.";
        else if (isBusStop && new Stretch(lane).Length < 2 * BesideStop)
            refusal = $"A bus stop needs {2 * BesideStop} m of road.";
        else if (new Stretch(lane).Length < Before + After)
            refusal = "This road is too short to park beside it.";
        return refusal.Length > 0 ? null : isBusStop ? BeginStop(lane, ground) : BeginPlaces(lane, ground);
    }

    static ParkingPlan BeginPlaces(Path lane, Vector3 ground)
    {
        var stretch = new Stretch(lane);
        var spacing = TownParking.SettingsFor(2, 0).GetLocalLineOffset(1).Length();
        var places = Math.Min(UsualPlaces, 1 + (int)((stretch.Length - Before - After) / spacing));
        var first = Math.Clamp(stretch.DistanceOf(ground), Before, stretch.Length - After - (places - 1) * spacing);
        var settings = TownParking.SettingsFor(places, first);
        Vector3[] way = [.. TownParking.WayInto(settings.LineStartPointLocal)];
        var plan = Begin(lane, ParkingConnectionSourceType.Path, settings, way, [.. way.Reverse(), way[0]]);
        for (var i = 0; i < plan.Exit.Count - 1; i++)
            plan.Exit[i] = plan.Exit[i] with { BackwardDirection = true };
        return plan;
    }

    static ParkingPlan BeginStop(Path lane, Vector3 ground)
    {
        var stretch = new Stretch(lane);
        var along = Vector3.UnitZ * Math.Clamp(stretch.DistanceOf(ground), BesideStop, stretch.Length - BesideStop);
        var settings = TownBusStop.SettingsFor(along + Vector3.UnitX * TownBusStop.Bay);
        return Begin(
            lane,
            ParkingConnectionSourceType.Node,
            settings,
            [.. TownBusStop.WayIn.Select(point => point + along)],
            [.. TownBusStop.WayOut.Select(point => point + along), new(TownParking.Lane, 0, stretch.Length)]);
    }

    /// <summary>Takes all places as they would be beside a road along z that begins at 0.</summary>
    static ParkingPlan Begin(
        Path lane,
        ParkingConnectionSourceType source,
        ParkingLineSettings settings,
        Vector3[] wayIn,
        Vector3[] wayOut)
    {
        var stretch = new Stretch(lane);
        settings.LineStartPointLocal = stretch.ToPiece(settings.LineStartPointLocal);
        settings.LineDirection = stretch.Turn(settings.LineDirection);
        settings.NodeDirection = stretch.Turn(settings.NodeDirection);
        return new()
        {
            Lane = EditedNetwork.NameOf(lane),
            Source = source,
            Settings = settings,
            Enter = [Point(stretch.Start), .. wayIn.Select(stretch.ToPiece).Select(Point), Point(settings.LineStartPointLocal)],
            Exit = [Point(settings.LineStartPointLocal), .. wayOut.Select(stretch.ToPiece).Select(Point)],
        };

        TempParkingPathNodeData Point(Vector3 place) =>
            new(place, settings.InitialPathSpeedLimit, BackwardDirection: false, settings.TrafficGroupMask.GetClone());
    }

    static bool IsStraight(Path lane) => lane.WaypointPositions.All(point =>
        Vector3.Distance(point, Math3d.ProjectPointOnLineSegment(lane.StartPosition, lane.EndPosition, point)) < MostBend);

    /// <summary>Null if the line's ways or its road are gone.</summary>
    public static ParkingPlan? Open(ParkingLineData line) =>
        LaneOf(line) is not { } lane || line.SavedEnterPath is not { } enter || line.SavedExitPath is not { } exit ? null : new()
        {
            Lane = EditedNetwork.NameOf(lane),
            Source = line.ConnectionSourceType,
            Settings = line.ParkingLineSettings.Clone(),
            Enter = [.. enter.Nodes],
            Exit = [.. exit.Nodes],
            Opened = line.ParkingLineSettings.LineStartPointLocal,
            enterOffsets = line.EnterPathOffsets.Clone(),
            exitOffsets = line.ExitPathOffsets.Clone(),
        };

    static Path? LaneOf(ParkingLineData line) => line.SourcePath.Exists() ? line.SourcePath
        : line.SourceTrafficNode.Exists() ? line.SourceTrafficNode.Lanes[^1].paths
            .Find(path => path.ConnectedTrafficNode == line.TargetTrafficNode)
        : null;

    // ---- changing ----

    /// <summary>Whose ways one changes. Those of the first place are the pattern for all others.</summary>
    public int Place { get; set; }

    public Vector3 MiddleOf(int place) => Settings.LineStartPointLocal + Settings.GetLocalLineOffset(place);

    /// <summary>Of the chosen place.</summary>
    public Vector3[] WayIn => WayOf(Enter, enterOffsets, Math.Max(Settings.NodeCloneCount, 1), 0);

    public Vector3[] WayOut =>
        WayOf(Exit, exitOffsets, 0, Math.Max(Settings.NodeSkipLastCount, Source == ParkingConnectionSourceType.Path ? 0 : 1));

    Vector3[] WayOf(List<TempParkingPathNodeData> way, ParkingOffsets offsets, int firstShared, int lastShared) =>
        [.. way.Select((point, i) => point.LocalPosition + offsets[Place, i]
            + (i < firstShared || i >= way.Count - lastShared ? Vector3.Zero : Settings.GetLocalLineOffset(Place)))];

    /// <summary>Where one can take hold of the ways: not at the lane itself, and only the first place can be moved.</summary>
    public IEnumerable<Vector3> Handles
    {
        get
        {
            var ends = Place == 0 ? 0 : 1;
            return WayIn[1..^ends].Concat(WayOut[ends..^1]).Distinct();
        }
    }

    public void Move(Vector3 from, Vector3 to)
    {
        if (Place > 0)
        {
            MoveByHand(WayIn, enterOffsets, from, to);
            MoveByHand(WayOut, exitOffsets, from, to);
        }
        else
            MovePattern(from, to);
    }

    void MoveByHand(Vector3[] way, ParkingOffsets offsets, Vector3 from, Vector3 to)
    {
        for (var i = 1; i < way.Length - 1; i++)
        {
            if (Vector3.Distance(way[i], from) < SamePoint)
                offsets[Place, i] += to - from;
        }
    }

    /// <summary>The first place takes its ways and all other places with it.</summary>
    void MovePattern(Vector3 from, Vector3 to)
    {
        var isPlace = Vector3.Distance(from, Settings.LineStartPointLocal) < SamePoint;
        if (isPlace)
            Settings.LineStartPointLocal = to;
        Move(Enter, 1, Enter.Count);
        Move(Exit, 0, Exit.Count - 1);

        void Move(List<TempParkingPathNodeData> way, int start, int end)
        {
            for (var i = start; i < end; i++)
            {
                if (isPlace || Vector3.Distance(way[i].LocalPosition, from) < SamePoint)
                    way[i] = way[i] with { LocalPosition = way[i].LocalPosition + to - from };
            }
        }
    }

    /// <summary>After somebody has changed the settings.</summary>
    public void Refit()
    {
        Settings.PlaceCount = Math.Max(Settings.PlaceCount, 1);
        Place = Math.Min(Place, Settings.PlaceCount - 1);
        Enter[^1] = Enter[^1] with { LocalPosition = Settings.LineStartPointLocal };
        Exit[0] = Exit[0] with { LocalPosition = Settings.LineStartPointLocal };
    }

    /// <summary>Whether all places lie beside the lane.</summary>
    public bool Fits(Path lane)
    {
        var stretch = new Stretch(lane);
        return stretch.DistanceAlong(Settings.LineStartPointLocal) > Before - 1
            && stretch.DistanceAlong(MiddleOf(Settings.PlaceCount - 1)) < stretch.Length - After + 1;
    }

    public ParkingLineData ToLine(Path lane) => new()
    {
        ParkingLineSettings = Settings.Clone(),
        ConnectionSourceType = Source,
        SourcePath = Source == ParkingConnectionSourceType.Path ? lane : null,
        SourceTrafficNode = Source == ParkingConnectionSourceType.Path ? null : lane.SourceTrafficNode,
        TargetTrafficNode = Source == ParkingConnectionSourceType.Path ? null : lane.ConnectedTrafficNode,
        SavedEnterPath = new([.. Enter], Settings.TrafficGroupMask.GetClone()),
        SavedExitPath = new([.. Exit], Settings.TrafficGroupMask.GetClone()),
        EnterPathOffsets = enterOffsets.Clone(),
        ExitPathOffsets = exitOffsets.Clone(),
    };

    /// <summary>A lane in the axes of its piece.</summary>
    sealed class Stretch
    {
        readonly Transform piece;
        readonly Vector3 way;
        readonly Quaternion turn;

        public Stretch(Path lane)
        {
            piece = EditedNetwork.PieceOf(lane)!.Transform;
            Start = piece.ToLocal(lane.StartPosition);
            way = piece.ToLocal(lane.EndPosition) - Start;
            turn = Rotations.Look(way);
        }

        public Vector3 Start { get; }
        public float Length => way.Length();

        public float DistanceOf(Vector3 ground) => DistanceAlong(piece.ToLocal(ground));
        public float DistanceAlong(Vector3 place) => Vector3.Dot(place - Start, way.Normalized());

        public Vector3 Turn(Vector3 direction) => Vector3.Transform(direction, turn);

        /// <summary>From where it would lie beside a road along z that begins at 0.</summary>
        public Vector3 ToPiece(Vector3 place) => Start + Turn(place - Vector3.UnitX * TownParking.Lane);
    }
}
