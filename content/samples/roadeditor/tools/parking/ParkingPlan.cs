using Streethaul.Sim.Roads;

namespace Streethaul.Content.Samples;

/// <summary>
/// A row of parking places that isn't built yet, or that the user has opened again for changes. All positions are relative to its piece. It
/// refers to no objects, because those are destroyed when the roads are created again.
/// </summary>
sealed class ParkingPlan
{
    /// <summary>Metres of the lane that have to be free before the first place, where cars turn in.</summary>
    const float RoomBefore = 9;

    /// <summary>Metres of the lane that have to be free after the last place, for the walkway round the places.</summary>
    const float RoomAfter = 6;

    /// <summary>Largest distance in metres between a bent lane and the straight row of places.</summary>
    const float MostBend = 1;

    public required ParkingAccess Access { get; init; }
    public required ParkingLineSettings Settings { get; init; }
    public required PlannedParkingPath Enter { get; set; }
    public required PlannedParkingPath Exit { get; set; }

    /// <summary>Start of the finished row that this plan replaces. Null for a new row.</summary>
    public Vector3? Opened { get; private init; }

    /// <summary>Whether the row consists of parking places. Otherwise it is a stop.</summary>
    public bool IsForParking => Settings.PlaceTrafficNodeType == TrafficNodeType.Parking;

    // ---- beginning ----

    /// <summary>Plans a new row. If there is no room beside the lane, it returns null and a refusal that tells the user why.</summary>
    /// <param name="preset">Settings for a road that leads along z and begins at 0.</param>
    public static ParkingPlan? Begin(
        ParkingAccess access,
        BesideLane road,
        ParkingLineSettings preset,
        Vector3 ground,
        out string refusal)
    {
        var settings = preset.Clone();
        if (access.Source == ParkingConnectionSourceType.SingleNode)
        {
            if (!road.Piece.createdTrafficNodes.TrueForAll(ParkingAccess.CanReturnTo))
            {
                refusal = "Cars can't come back to the end of a one-way road. Click its lane instead.";
                return null;
            }
            TurnAcross(settings);
        }
        refusal = FindRoom(road, settings, ground, out var middle);
        if (refusal.Length > 0)
            return null;
        LayBeside(road, settings, middle);
        return Of(access, road, settings);
    }

    /// <summary>Returns a plan with the usual paths to and from the places.</summary>
    static ParkingPlan Of(ParkingAccess access, BesideLane road, ParkingLineSettings settings) => new()
    {
        Access = access,
        Settings = settings,
        Enter = ParkingPaths.PathIn(settings, road),
        Exit = ParkingPaths.PathOut(settings, road, access.Source),
    };

    /// <summary>
    /// Plans paths for places that already exist. Places that aren't beside the lane are left out. Returns null if no place is left.
    /// </summary>
    public static ParkingPlan? For(ParkingAccess access, BesideLane road, BesideLane lane, ParkingLineSettings settings)
    {
        int[] beside = [.. Enumerable.Range(0, settings.PlaceCount).Where(place => IsBeside(lane, settings, place))];
        if (beside.Length == 0)
            return null;
        settings.LineStartPointLocal += settings.GetLocalLineOffset(beside[0]);
        settings.PlaceCount = beside.Length;
        return Of(access, road, settings);
    }

    /// <summary>Returns the length in metres of the shortest road beside which there is room for one place.</summary>
    public static float LeastRoad(ParkingLineSettings settings)
    {
        var (before, after) = RoomBeside(settings, settings.NodeDirection);
        return before + after;
    }

    /// <summary>Returns why there is no room for the row anywhere beside the road, or an empty string if there is.</summary>
    public static string WhyNotBeside(BesideLane road, ParkingLineSettings settings) =>
        road.Piece.TrafficNodeCount > 2 ? "Parking places and bus stops need a road, not a crossroad."
        : road.Length >= LeastRoad(settings) ? ""
        : $"That needs {LeastRoad(settings):0} m of road, and this one has {road.Length:0} m. "
            + "Click a longer road, or drag the end of this one with tool 2, Nodes.";

    /// <summary>Finds room for the row. Places for which the road is too short are left out.</summary>
    /// <param name="middle">Distance in metres along the road to the middle of the row.</param>
    /// <returns>The reason why there is no room, or an empty string if there is.</returns>
    static string FindRoom(BesideLane road, ParkingLineSettings settings, Vector3 ground, out float middle)
    {
        middle = 0;
        if (WhyNotBeside(road, settings) is { Length: > 0 } refusal)
            return refusal;
        var (before, after) = RoomBeside(settings, settings.NodeDirection);
        var room = road.Length - before - after;
        var spacing = MathF.Max(settings.GetLocalLineOffset(1).Length(), 0.1f); // the user can set the spacing to 0
        settings.PlaceCount = Math.Clamp(settings.PlaceCount, 1, 1 + (int)(room / spacing));
        var length = LengthOf(settings);
        var first = Math.Clamp(road.FromPiece(road.Piece.Transform.ToLocal(ground)).Z, before, before + room - length);
        middle = first + length / 2;
        return road.BendBetween(first, first + length) > MostBend ? "The road bends too much there." : "";
    }

    /// <param name="into">Direction of a parked car, for a road that leads along z.</param>
    static (float RoomBefore, float RoomAfter) RoomBeside(ParkingLineSettings settings, Vector3 into) =>
        ParkingPaths.IsBay(into)
            ? (ParkingPaths.RoomBesideBay(settings), ParkingPaths.RoomBesideBay(settings))
            : (RoomBefore, RoomAfter);

    static float LengthOf(ParkingLineSettings settings) => settings.GetLocalLineOffset(settings.PlaceCount - 1).Length();

    /// <summary>Turns the places at right angles to the road, so that cars can leave them in both directions.</summary>
    static void TurnAcross(ParkingLineSettings settings)
    {
        settings.NodeDirection = Vector3.UnitX;
        TownParking.ShareLines(settings);
    }

    /// <summary>The row is always straight. On a bent road, its middle touches the road.</summary>
    static void LayBeside(BesideLane road, ParkingLineSettings settings, float middle)
    {
        var turn = road.TurnAt(middle);
        settings.LineDirection = Vector3.Transform(settings.LineDirection, turn);
        settings.NodeDirection = Vector3.Transform(settings.NodeDirection, turn);
        settings.LineStartPointLocal =
            road.ToPiece(settings.LineStartPointLocal with { Z = middle }) - settings.LineDirection * (LengthOf(settings) / 2);
    }

    /// <summary>Returns the settings for a road that leads along z and begins at 0, as <see cref="Begin"/> needs them.</summary>
    public ParkingLineSettings SettingsBesideAnyRoad(BesideLane road)
    {
        var settings = Settings.Clone();
        var back = Quaternion.Inverse(road.TurnAt(MiddleOnRoad(road)));
        settings.LineDirection = Vector3.Transform(settings.LineDirection, back);
        settings.NodeDirection = Vector3.Transform(settings.NodeDirection, back);
        settings.LineStartPointLocal = road.FromPiece(settings.LineStartPointLocal) with { Z = 0 };
        return settings;
    }

    /// <summary>Returns null if the paths or the road of the row no longer exist.</summary>
    public static ParkingPlan? Open(ParkingLineData line)
    {
        if (ParkingAccess.Of(line) is not { } access || line.SavedEnterPath is not { } enter || line.SavedExitPath is not { } exit)
            return null;
        var settings = line.ParkingLineSettings.Clone();
        return new()
        {
            Access = access,
            Settings = settings,
            Enter = new(settings, [.. enter.Nodes], line.EnterPathOffsets.Clone(), leadsOut: false),
            Exit = new(settings, [.. exit.Nodes], line.ExitPathOffsets.Clone(), leadsOut: true),
            Opened = settings.LineStartPointLocal,
        };
    }

    // ---- changing ----

    /// <summary>Number of the place whose paths the user changes. The paths of the first place are the pattern for all others.</summary>
    public int Place { get; set; }

    public Vector3 MiddleOf(int place) => Settings.LineStartPointLocal + Settings.GetLocalLineOffset(place);

    /// <summary>The points at which the paths of the selected place can be dragged.</summary>
    public IEnumerable<Vector3> Handles => Enter.HandlesOf(Place).Concat(Exit.HandlesOf(Place)).Distinct();

    /// <summary>The point at which the direction of the cars can be dragged. It is in front of the first place.</summary>
    public Vector3 TurnHandle => Settings.LineStartPointLocal + Settings.NodeDirection * (Settings.PlaceSize.Z / 2 + 1);

    public void Move(Vector3 from, Vector3 to)
    {
        Enter.Move(Place, from, to);
        Exit.Move(Place, from, to);
    }

    /// <summary>
    /// Moves the row. Paths that the user has changed move with it. All others are created again, and so are those on a bend, where the row
    /// turns with the road.
    /// </summary>
    public void MoveLine(Vector3 to, BesideLane road)
    {
        var offset = to - Settings.LineStartPointLocal;
        var keepsPaths = road.IsStraight && !HasUsualPaths(road);
        var before = road.TurnAt(MiddleOnRoad(road));
        Settings.LineStartPointLocal = to;
        if (keepsPaths)
        {
            Enter.MoveAll(offset);
            Exit.MoveAll(offset);
            return;
        }
        var turn = road.TurnAt(MiddleOnRoad(road)) * Quaternion.Inverse(before);
        Settings.LineDirection = Vector3.Transform(Settings.LineDirection, turn);
        Settings.NodeDirection = Vector3.Transform(Settings.NodeDirection, turn);
        CreatePaths(road);
    }

    bool HasUsualPaths(BesideLane road)
    {
        var settings = Settings.Clone(); // creating paths changes the settings
        return Enter.IsSame(ParkingPaths.PathIn(settings, road)) && Exit.IsSame(ParkingPaths.PathOut(settings, road, Access.Source));
    }

    float MiddleOnRoad(BesideLane road) => road.FromPiece((MiddleOf(0) + MiddleOf(Settings.PlaceCount - 1)) / 2).Z;

    void CreatePaths(BesideLane road)
    {
        Enter = ParkingPaths.PathIn(Settings, road);
        Exit = ParkingPaths.PathOut(Settings, road, Access.Source);
    }

    /// <summary>Turns the cars on all places towards a point. Their paths are created again.</summary>
    public void TurnTo(Vector3 point, BesideLane road)
    {
        var direction = Settings.SnapDirection(point - Settings.LineStartPointLocal);
        if (Vector3.Distance(direction, Settings.NodeDirection) < Vectors.ShortestDirection)
            return;
        Settings.NodeDirection = direction;
        TownParking.ShareLines(Settings);
        if (IsForParking)
            Settings.ParkingNodeOffset = ParkingPaths.ToWalkwayBehind(Settings, road);
        CreatePaths(road);
    }

    /// <summary>Adds a point to each path of the selected place that leads past the position, and so to those of all others.</summary>
    public bool TryAddPoint(Vector3 position, float reach)
    {
        var isOnEnter = Enter.TryAddPoint(Place, position, reach);
        var isOnExit = Exit.TryAddPoint(Place, position, reach);
        return isOnEnter || isOnExit;
    }

    public void RemovePoint(Vector3 place)
    {
        Enter.RemovePoint(Place, place);
        Exit.RemovePoint(Place, place);
    }

    /// <summary>Has to be called when the user has changed the settings.</summary>
    public void Refit()
    {
        Settings.PlaceCount = Math.Max(Settings.PlaceCount, 1);
        // Of a longer vector, a part would exceed its limit when the road turns.
        Settings.LineDirection = Settings.LineDirection.Normalized();
        Settings.NodeDirection = Settings.NodeDirection.Normalized();
        Place = Math.Min(Place, Settings.PlaceCount - 1);
        Enter.Refit();
        Exit.Refit();
    }

    /// <summary>Returns whether all places lie beside the lane.</summary>
    public bool Fits(BesideLane road) => IsBeside(road, Settings, 0) && IsBeside(road, Settings, Settings.PlaceCount - 1);

    /// <summary>Returns whether one of the places lies on that of another row.</summary>
    public bool LiesOnOthers(BesideLane road, EditedNetwork network)
    {
        ParkedArea[] planned = [.. ParkedArea.Of(Settings, road.Piece)];
        var others = from piece in network.Pieces
                     from line in piece.Parking.lineDatas
                     where piece != road.Piece || line.ParkingLineSettings.LineStartPointLocal != Opened
                     from place in ParkedArea.Of(line.ParkingLineSettings, piece)
                     select place;
        return others.Any(other => Array.Exists(planned, other.Overlaps));
    }

    static bool IsBeside(BesideLane lane, ParkingLineSettings settings, int place)
    {
        var middle = lane.FromPiece(settings.LineStartPointLocal + settings.GetLocalLineOffset(place));
        var (before, after) = RoomBeside(settings, ParkingPaths.DirectionBeside(lane, settings, middle));
        return middle.Z > before - 1 && middle.Z < lane.Length - after + 1;
    }

    /// <summary>Lets the nodes of the road be changed one by one, since parking places add nodes to it.</summary>
    public static void MakeRoadFree(BesideLane road)
    {
        FreePieces.MakeFree(road.Piece);
        if (road.IsStraight)
            road.Piece.Crosswalks.crosswalkConnectionType = CrosswalkConnectionType.CrosswalkConnect;
    }

    public ParkingLineData ToLine(EditedNetwork network)
    {
        var isOnLane = Access.Source == ParkingConnectionSourceType.Path;
        return new()
        {
            ParkingLineSettings = Settings.Clone(),
            ConnectionSourceType = Access.Source,
            SourcePath = isOnLane ? network.FindOrNull<Sim.Roads.Path>(Access.From) : null,
            SourceTrafficNode = isOnLane ? null : network.FindOrNull<TrafficNode>(Access.From),
            TargetTrafficNode = isOnLane ? null : network.FindOrNull<TrafficNode>(Access.To),
            SavedEnterPath = new([.. Enter.Points], Settings.TrafficGroupMask.GetClone()),
            SavedExitPath = new([.. Exit.Points], Settings.TrafficGroupMask.GetClone()),
            EnterPathOffsets = Enter.Offsets.Clone(),
            ExitPathOffsets = Exit.Offsets.Clone(),
        };
    }
}
