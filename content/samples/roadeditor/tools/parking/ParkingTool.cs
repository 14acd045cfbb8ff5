using Streethaul.Sim.Roads;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Content.Samples;

/// <summary>
/// Adds rows of parking places and bus stops beside roads. A new row is only a plan at first, whose paths the user can change. Then it is
/// built. A click on a finished row turns it into a plan again.
/// </summary>
sealed class ParkingTool : EditorTool
{
    // Metres within which a click selects something.
    const float LaneReach = TownPieces.LaneWidth / 2;
    const float PathReach = 1; // a path of the plan
    const float PlaceReach = 2; // a parking place

    readonly ParkingPresets presets;
    ParkingPlan? plan;
    ParkingDrag? drag;

    /// <summary>The point of the plan's paths that was clicked last.</summary>
    Vector3? clickedPoint;
    PointerPlace? hovered;

    public ParkingTool(RoadEditor editor) : base(editor) => presets = new(Network.Config);

    public override string Name => "Parking";

    public override string Keys =>
        plan is not null ? "Drag  points and places     Click  a place for its own paths, a path to bend it     Delete  remove"
        : !Selection.IsEmpty ? $"Click  where the {PlaceName} lies     Esc  let go"
        : "Click  a lane, or nodes, to build beside it     Click  places to change them";

    string PlaceName => presets.Chosen.PlaceTrafficNodeType == TrafficNodeType.Parking ? "first place" : "stop";

    public override IReadOnlyList<ToolButton> Buttons =>
    [
        .. presets.ButtonsFor(() => plan is null),
        new("Build", Build, CanPress: () => plan is not null, BeginsGroup: true),
        new("Remove", RemoveLine, CanPress: () => plan is not null),
        new("Save as preset", SavePreset, CanPress: () => plan is not null),
    ];

    public override IReadOnlyList<ToolSettings> Settings => plan is null ? [] : [new("Places", plan.Settings, plan.Refit)];

    public override IEnumerable<Vector3> PlacesInWork => PlannedRoad is not { } road ? base.PlacesInWork
        : plan!.Handles.Concat(Enumerable.Range(0, plan.Settings.PlaceCount).Select(plan.MiddleOf)).Select(road.Piece.Transform.ToWorld);

    /// <summary>Null if there is no plan, or if its road no longer exists.</summary>
    BesideLane? PlannedRoad => plan?.Access.Find(Network);

    // ---- choosing ----

    public override void Click(PointerPlace at)
    {
        if (PlannedRoad is { } road)
            ClickPlan(at, road.Piece.Transform);
        else if (PlaceAt(at) is var (line, _) && ParkingPlan.Open(line) is { } opened)
            Begin(opened);
        else if (Selection.Of<Path>().Count == 0 && NodeAt(at) is { } node)
            Selection.Choose(node, adds: Selection.Of<TrafficNode>() is [var first] && ParkingAccess.LaneBetween(first, node) is not null);
        else if (ChosenAccess is { } access)
            Begin(access, at);
        else if (LaneAt(at) is { } lane)
            Choose(lane);
        else
            Editor.Say("No lane is there. Click the middle of a lane.");
    }

    void Choose(Path lane)
    {
        if (ParkingPlan.WhyNotBeside(new(lane), presets.Chosen) is { Length: > 0 } refusal)
            Editor.Say(refusal);
        else
            Selection.Choose(lane);
    }

    /// <summary>What is selected for a new row: a lane, a node, or the nodes at both ends of a lane.</summary>
    ParkingAccess? ChosenAccess
    {
        get
        {
            if (Selection.Of<Path>() is [var lane])
                return ParkingPaths.IsBay(presets.Chosen.NodeDirection) ? ParkingAccess.AtEndsOf(lane) : ParkingAccess.OnLane(lane);
            return Selection.Of<TrafficNode>() switch
            {
                [var node] => ParkingAccess.At(node),
                [var from, var to] when ParkingAccess.LaneBetween(from, to) is { } between => ParkingAccess.AtEndsOf(between),
                _ => null,
            };
        }
    }

    void Begin(ParkingAccess access, PointerPlace at)
    {
        var refusal = "No lane along the kerb leads from one end to the other there. Click another lane.";
        if (access.Find(Network) is { } road
            && ParkingPlan.Begin(access, road, presets.Chosen, at.At(road.Piece.Transform.ToWorld(road.Start).Y), out refusal) is { } begun)
        {
            Begin(begun);
        }
        else
        {
            Selection.Clear();
            Editor.Say(refusal);
        }
    }

    void Begin(ParkingPlan begun)
    {
        plan = begun;
        clickedPoint = null;
        Selection.Clear();
        Editor.Say($"Press Build when the {(begun.IsForParking ? "places lie" : "stop lies")} right.");
    }

    (ParkingLineData Line, TrafficNode Place)? PlaceAt(PointerPlace at)
    {
        foreach (var line in Network.Pieces.SelectMany(static piece => piece.Parking.lineDatas))
        {
            if (line.LineData.Find(place => place.Exists() && at.IsNear(place.Transform.Position, PlaceReach)) is { } place)
                return (line, place);
        }
        return null;
    }

    TrafficNode? NodeAt(PointerPlace at) => Nodes.FirstOrDefault(node => at.IsNear(node.Transform.Position, EditorMarks.NodeSize));

    /// <summary>The nodes at which parking places can begin.</summary>
    IEnumerable<TrafficNode> Nodes => Network.Pieces.Where(static piece => piece.TrafficNodeCount <= 2)
        .SelectMany(static piece => piece.createdTrafficNodes);

    /// <summary>Returns the lane next to the kerb, even if the pointer is on another lane of the road.</summary>
    Path? LaneAt(PointerPlace at) => Network.Paths
        .Where(static path => !path.IsExternal && path.ConnectedTrafficNode is { } end
            && EditedNetwork.PieceOf(path)!.createdTrafficNodes.Contains(end))
        .FirstOrDefault(lane => at.DistanceTo(lane) < LaneReach) is { } found
        ? ParkingAccess.LaneBetween(found.SourceTrafficNode, found.ConnectedTrafficNode) ?? found
        : null;

    // ---- changing the plan ----

    void ClickPlan(PointerPlace at, Transform piece)
    {
        var place = Enumerable.Range(0, plan!.Settings.PlaceCount)
            .MinBy(place => at.DistanceTo(piece.ToWorld(plan.MiddleOf(place))));
        clickedPoint = PointAt(at, piece);
        if (place != plan.Place && at.IsNear(piece.ToWorld(plan.MiddleOf(place)), PlaceReach))
        {
            plan.Place = place;
            return;
        }
        if (clickedPoint is not null)
            return;
        var point = piece.ToLocal(at.At(piece.ToWorld(plan.TurnHandle).Y));
        if (plan.TryAddPoint(point, MathF.Max(at.Reach, PathReach)))
            clickedPoint = point;
    }

    Vector3? PointAt(PointerPlace at, Transform piece)
    {
        Vector3[] near = [.. plan!.Handles.Where(handle => at.IsNear(piece.ToWorld(handle), EditorMarks.PointSize))];
        return near.Length == 0 ? null : near.MinBy(handle => at.DistanceTo(piece.ToWorld(handle)));
    }

    public override bool BeginDrag(PointerPlace at)
    {
        if (PlannedRoad is not { } road)
            return false;
        var piece = road.Piece.Transform;
        clickedPoint = PointAt(at, piece);
        drag = clickedPoint is { } point ? new(plan!, point)
            : at.IsNear(piece.ToWorld(plan!.TurnHandle), EditorMarks.PointSize) ? new(plan, held: null)
            : null;
        return drag is not null;
    }

    public override void DragTo(PointerPlace at)
    {
        if (PlannedRoad is not { } road)
            return;
        var piece = road.Piece.Transform;
        var held = piece.ToWorld(clickedPoint ?? plan!.TurnHandle);
        clickedPoint = drag?.To(piece.ToLocal(Network.Config.SnapDragged(at.At(held.Y))), road);
    }

    public override void Delete()
    {
        if (clickedPoint is { } point)
            plan?.RemovePoint(point);
        else
            RemoveLine();
        clickedPoint = null;
    }

    void SavePreset()
    {
        if (PlannedRoad is not { } road)
            return;
        presets.Save(plan!, road);
        Editor.Say("New lines can begin like this one now.");
        Editor.MarkChanged<ParkingPresetsPart>();
    }

    // ---- building and removing ----

    void Build()
    {
        if (PlannedRoad is not { } road)
            return;
        if (!plan!.Fits(road))
        {
            Editor.Say("The places don't fit beside this road.");
            return;
        }
        if (plan.LiesOnOthers(road, Network))
        {
            Editor.Say("Other places lie there already. Drag the first place to where there is room, or remove the others.");
            return;
        }
        Build(road, plan);
        MarkRowsChanged();
        Editor.Say(plan.IsForParking
            ? $"Built {plan.Settings.PlaceCount} parking places."
            : "Built a stop. Now draw a bus line that leads there, with tool 7, Routes: without one, no bus comes.");
        plan = null;
    }

    void Build(BesideLane road, ParkingPlan finished)
    {
        ParkingPlan.MakeRoadFree(road);
        var line = finished.ToLine(Network);
        var number = RemoveOpened(road.Piece);
        ParkingPart.Build(road.Piece, line);
        if (number >= 0)
            GiveNumber(road.Piece.Parking.lineDatas, number);
    }

    /// <summary>Moves the new row to the old one's position in the list, because routes refer to a stop by this position.</summary>
    static void GiveNumber(List<ParkingLineData> lines, int number)
    {
        var built = lines[^1];
        lines.RemoveAt(lines.Count - 1);
        lines.Insert(number, built);
    }

    /// <summary>Returns the old number of the removed row, or -1 if there was none.</summary>
    int RemoveOpened(RoadSegmentCreator piece)
    {
        var index = piece.Parking.lineDatas.FindIndex(line => line.ParkingLineSettings.LineStartPointLocal == plan!.Opened);
        if (index >= 0)
            piece.ClearParkingLine(index);
        return index;
    }

    /// <summary>Routes and areas refer to places by the number of their row, which may be another one now.</summary>
    void MarkRowsChanged()
    {
        Editor.MarkChanged<ParkingPart>();
        Editor.MarkChanged<RoutesPart>();
        Editor.MarkChanged<AreasPart>();
    }

    void RemoveLine()
    {
        if (PlannedRoad is { } road && plan!.Opened is not null)
        {
            RemoveOpened(road.Piece);
            MarkRowsChanged();
        }
        plan = null;
    }

    public override bool Deselect()
    {
        if (plan is null)
            return base.Deselect();
        plan = null;
        return true;
    }

    public override void Stop() => drag = null;

    /// <summary>Builds the planned row, because it would be forgotten otherwise.</summary>
    public override void Leave() => Build();

    // ---- drawing ----

    public override void Hover(PointerPlace at) => hovered = at;

    public override void Draw()
    {
        if (PlannedRoad is { } road)
        {
            ParkingMarks.Draw(plan!, road.Piece.Transform, clickedPoint);
            return;
        }
        plan = null;
        foreach (var node in Nodes)
            EditorMarks.Node(node, Selection.Contains(node));
        foreach (var chosen in Selection.Of<Path>())
            EditorMarks.Highlight(chosen);
        if (hovered is { } at && PlaceAt(at) is var (_, place))
            ParkingMarks.DrawPaths(place);
        else if (Selection.IsEmpty && hovered is { } free && LaneAt(free) is { } lane)
            DrawRoom(lane, free.Ground);
        hovered = null; // over a panel, nothing is hovered any more
    }

    /// <summary>Shows which lane a click would select, and whether it is long enough.</summary>
    void DrawRoom(Path lane, Vector3 pointer)
    {
        EditorMarks.Highlight(lane);
        var needed = ParkingPlan.LeastRoad(presets.Chosen);
        if (lane.GetPathLength() < needed)
            Editor.Label(pointer + new Vector3(0, 0, 5), $"too short: {needed:0} m needed");
    }
}
