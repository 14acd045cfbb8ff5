using Streethaul.Sim.Roads;

namespace Streethaul.Content.Samples;

/// <summary>
/// A line of parking places that isn't built yet, or that somebody has opened again. It lies in the axes of its piece, so it
/// holds nothing that is made anew with the roads.
/// </summary>
sealed class ParkingPlan
{
    /// <summary>Metres of the lane before the first place, to turn in, and after the last, for the walkway round the places.</summary>
    const float Before = 9, After = 6;

    /// <summary>Metres by which a lane may leave the straight line of the places.</summary>
    const float MostBend = 1;

    public required ParkingAccess Access { get; init; }
    public required ParkingLineSettings Settings { get; init; }
    public required PlannedWay Enter { get; set; }
    public required PlannedWay Exit { get; set; }

    /// <summary>Where the finished line began that this one replaces.</summary>
    public Vector3? Opened { get; private init; }

    // ---- beginning ----

    /// <summary>For a lane beside which there is no room it says why, and is null.</summary>
    /// <param name="preset">For a road along z that begins at 0.</param>
    public static ParkingPlan? Begin(
        ParkingAccess access,
        BesideLane road,
        ParkingLineSettings preset,
        Vector3 ground,
        out string refusal)
    {
        var settings = preset.Clone();
        if (access.Source == ParkingConnectionSourceType.SingleNode)
            StandAcross(settings);
        refusal = FindRoom(road, settings, ground, out var middle);
        if (refusal.Length > 0)
            return null;
        LayBeside(road, settings, middle);
        return Of(access, road, settings);
    }

    /// <summary>With the usual ways into the places and out of them.</summary>
    static ParkingPlan Of(ParkingAccess access, BesideLane road, ParkingLineSettings settings) => new()
    {
        Access = access,
        Settings = settings,
        Enter = ParkingWays.LayIn(settings, road),
        Exit = ParkingWays.LayOut(settings, road, access.Source),
    };

    /// <summary>For places that lie somewhere already. Null if none of them is beside the lane; others are left out.</summary>
    public static ParkingPlan? For(ParkingAccess access, BesideLane road, BesideLane lane, ParkingLineSettings settings)
    {
        int[] beside = [.. Enumerable.Range(0, settings.PlaceCount).Where(place => IsBeside(lane, settings, place))];
        if (beside.Length == 0)
            return null;
        settings.LineStartPointLocal += settings.GetLocalLineOffset(beside[0]);
        settings.PlaceCount = beside.Length;
        return Of(access, road, settings);
    }

    /// <summary>Leaves out places for which the road is too short.</summary>
    /// <param name="middle">Metres along the road to the middle of the row.</param>
    /// <returns>Why there is no room. Empty if there is.</returns>
    static string FindRoom(BesideLane road, ParkingLineSettings settings, Vector3 ground, out float middle)
    {
        middle = 0;
        if (road.Piece.TrafficNodeCount > 2)
            return "Parking places and bus stops need a road, not a crossroad.";
        var (before, after) = RoomBeside(settings, settings.NodeDirection);
        var room = road.Length - before - after;
        if (room < 0)
            return "This road is too short for that.";
        settings.PlaceCount = Math.Clamp(settings.PlaceCount, 1, 1 + (int)(room / settings.GetLocalLineOffset(1).Length()));
        var length = LengthOf(settings);
        var first = Math.Clamp(road.FromPiece(road.Piece.Transform.ToLocal(ground)).Z, before, before + room - length);
        middle = first + length / 2;
        return road.BendBetween(first, first + length) > MostBend ? "The road bends too much there." : "";
    }

    /// <param name="into">How cars stand beside a road that leads along z.</param>
    static (float Before, float After) RoomBeside(ParkingLineSettings settings, Vector3 into) =>
        ParkingWays.IsBay(into) && ParkingWays.RoomBesideBay(settings) is var room ? (room, room) : (Before, After);

    static float LengthOf(ParkingLineSettings settings) => settings.GetLocalLineOffset(settings.PlaceCount - 1).Length();

    /// <summary>So that cars can leave a place for both directions.</summary>
    static void StandAcross(ParkingLineSettings settings)
    {
        settings.NodeDirection = Vector3.UnitX;
        TownParking.ShareLines(settings);
    }

    /// <summary>The line is as straight as ever, and touches a bent road in its middle.</summary>
    static void LayBeside(BesideLane road, ParkingLineSettings settings, float middle)
    {
        var turn = road.TurnAt(middle);
        settings.LineDirection = Vector3.Transform(settings.LineDirection, turn);
        settings.NodeDirection = Vector3.Transform(settings.NodeDirection, turn);
        settings.LineStartPointLocal =
            road.ToPiece(settings.LineStartPointLocal with { Z = middle }) - settings.LineDirection * (LengthOf(settings) / 2);
    }

    /// <summary>As for <see cref="Begin"/>.</summary>
    public ParkingLineSettings SettingsBesideAnyRoad(BesideLane road)
    {
        var settings = Settings.Clone();
        var back = Quaternion.Inverse(road.TurnAt(MiddleOnRoad(road)));
        settings.LineDirection = Vector3.Transform(settings.LineDirection, back);
        settings.NodeDirection = Vector3.Transform(settings.NodeDirection, back);
        settings.LineStartPointLocal = road.FromPiece(settings.LineStartPointLocal) with { Z = 0 };
        return settings;
    }

    /// <summary>Null if the line's ways or its road are gone.</summary>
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

    /// <summary>Whose ways one changes. Those of the first place are the pattern for all others.</summary>
    public int Place { get; set; }

    public Vector3 MiddleOf(int place) => Settings.LineStartPointLocal + Settings.GetLocalLineOffset(place);

    /// <summary>Where one can take hold of the ways of the chosen place.</summary>
    public IEnumerable<Vector3> Handles => Enter.HandlesOf(Place).Concat(Exit.HandlesOf(Place)).Distinct();

    /// <summary>Where one takes hold of the cars' direction: before the first place.</summary>
    public Vector3 TurnHandle => Settings.LineStartPointLocal + Settings.NodeDirection * (Settings.PlaceSize.Z / 2 + 1);

    public void Move(Vector3 from, Vector3 to)
    {
        Enter.Move(Place, from, to);
        Exit.Move(Place, from, to);
    }

    /// <summary>
    /// Ways that somebody has changed go along. All others begin anew, as on a bend, where the line turns with the road.
    /// </summary>
    public void MoveLine(Vector3 to, BesideLane road)
    {
        var way = to - Settings.LineStartPointLocal;
        var goAlong = road.IsStraight && !HasUsualWays(road);
        var before = road.TurnAt(MiddleOnRoad(road));
        Settings.LineStartPointLocal = to;
        if (goAlong)
        {
            Enter.MoveAll(way);
            Exit.MoveAll(way);
            return;
        }
        var turn = road.TurnAt(MiddleOnRoad(road)) * Quaternion.Inverse(before);
        Settings.LineDirection = Vector3.Transform(Settings.LineDirection, turn);
        Settings.NodeDirection = Vector3.Transform(Settings.NodeDirection, turn);
        LayWays(road);
    }

    bool HasUsualWays(BesideLane road)
    {
        var settings = Settings.Clone(); // which laying ways changes
        return Enter.IsSame(ParkingWays.LayIn(settings, road)) && Exit.IsSame(ParkingWays.LayOut(settings, road, Access.Source));
    }

    float MiddleOnRoad(BesideLane road) => road.FromPiece((MiddleOf(0) + MiddleOf(Settings.PlaceCount - 1)) / 2).Z;

    void LayWays(BesideLane road)
    {
        Enter = ParkingWays.LayIn(Settings, road);
        Exit = ParkingWays.LayOut(Settings, road, Access.Source);
    }

    /// <summary>Turns the cars on all places towards a point. Their ways begin anew.</summary>
    public void TurnTo(Vector3 point, BesideLane road)
    {
        var direction = Settings.SnapDirection(point - Settings.LineStartPointLocal);
        if (Vector3.Distance(direction, Settings.NodeDirection) < Vectors.ShortestDirection)
            return;
        Settings.NodeDirection = direction;
        TownParking.ShareLines(Settings);
        if (Settings.PlaceTrafficNodeType == TrafficNodeType.Parking)
            Settings.ParkingNodeOffset = ParkingWays.ToWalkwayBehind(Settings, road);
        LayWays(road);
    }

    /// <summary>Lets the ways of the chosen place, and so those of all others, bend at one more point.</summary>
    public bool TryAddPoint(Vector3 place, float reach) =>
        Enter.TryAddPoint(Place, place, reach) | Exit.TryAddPoint(Place, place, reach);

    public void RemovePoint(Vector3 place)
    {
        Enter.RemovePoint(Place, place);
        Exit.RemovePoint(Place, place);
    }

    /// <summary>After somebody has changed the settings.</summary>
    public void Refit()
    {
        Settings.PlaceCount = Math.Max(Settings.PlaceCount, 1);
        Place = Math.Min(Place, Settings.PlaceCount - 1);
        Enter.Refit();
        Exit.Refit();
    }

    /// <summary>Whether all places lie beside the lane.</summary>
    public bool Fits(BesideLane road) => IsBeside(road, Settings, 0) && IsBeside(road, Settings, Settings.PlaceCount - 1);

    static bool IsBeside(BesideLane lane, ParkingLineSettings settings, int place)
    {
        var middle = lane.FromPiece(settings.LineStartPointLocal + settings.GetLocalLineOffset(place));
        var (before, after) = RoomBeside(settings, ParkingWays.DirectionBeside(lane, settings, middle));
        return middle.Z > before - 1 && middle.Z < lane.Length - after + 1;
    }

    /// <summary>Makes the road a free piece, which can have places beside it.</summary>
    public static void MakeRoom(BesideLane road)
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
            SourcePath = isOnLane ? network.Look<Sim.Roads.Path>(Access.From) : null,
            SourceTrafficNode = isOnLane ? null : network.Look<TrafficNode>(Access.From),
            TargetTrafficNode = isOnLane ? null : network.Look<TrafficNode>(Access.To),
            SavedEnterPath = new([.. Enter.Points], Settings.TrafficGroupMask.GetClone()),
            SavedExitPath = new([.. Exit.Points], Settings.TrafficGroupMask.GetClone()),
            EnterPathOffsets = Enter.Offsets.Clone(),
            ExitPathOffsets = Exit.Offsets.Clone(),
        };
    }
}
