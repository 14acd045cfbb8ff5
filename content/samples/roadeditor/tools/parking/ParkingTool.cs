using Streethaul.Sim.Roads;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Content.Samples;

/// <summary>
/// Lays lines of parking places and bus stops beside roads. A line is a plan first, whose ways in and out one can change,
/// and is then built. A finished line becomes a plan again at a click.
/// </summary>
sealed class ParkingTool(RoadEditor editor) : EditorTool(editor)
{
    /// <summary>Metres beside a lane's line, and from the middle of a parking place, that belong to it.</summary>
    const float LaneReach = 1, PlaceReach = 2;

    ParkingPlan? plan;

    /// <summary>What the next line will be.</summary>
    bool isBusStop;

    /// <summary>The point of the plan that is dragged, in the axes of the piece.</summary>
    Vector3 held;

    public override string Name => "Parking";

    public override string Keys =>
        plan is not null ? "Drag  the points     Click  a place to give it its own ways     Delete  remove     Esc  let go"
        : ChosenLane is not null ? "Click  where the first place lies     Esc  let go"
        : "Click  a lane for something new, or places to open them again";

    public override IReadOnlyList<ToolButton> Buttons =>
    [
        new("Places", () => isBusStop = false, IsOn: () => !isBusStop, CanPress: () => plan is null),
        new("Bus stop", () => isBusStop = true, IsOn: () => isBusStop, CanPress: () => plan is null),
        new("Build", Build, CanPress: () => plan is not null, BeginsGroup: true),
        new("Remove", Delete, CanPress: () => plan is not null),
    ];

    public override IReadOnlyList<ToolSettings> Settings => plan is null ? [] : [new("Places", plan.Settings, plan.Refit)];

    Path? ChosenLane => Selection.Of<Path>() is [var lane] ? lane : null;

    // ---- planning ----

    public override void Click(PointerPlace at)
    {
        if (PlannedLane is { } planned)
            ChoosePlace(at, EditedNetwork.PieceOf(planned)!.Transform);
        else if (LineAt(at) is { } line && ParkingPlan.Open(line) is { } opened)
            Begin(opened);
        else if (ChosenLane is { } lane)
            Begin(lane, at);
        else if (LaneAt(at) is { } found)
            Selection.Choose(found);
    }

    /// <summary>Whose ways are changed by hand.</summary>
    void ChoosePlace(PointerPlace at, Transform piece)
    {
        var places = Enumerable.Range(0, plan!.Settings.PlaceCount);
        var nearest = places.MinBy(place => Vector3.DistanceSquared(piece.ToWorld(plan.MiddleOf(place)), at.Ground));
        if (at.IsNear(piece.ToWorld(plan.MiddleOf(nearest)), PlaceReach))
            plan.Place = nearest;
    }

    void Begin(Path lane, PointerPlace at)
    {
        if (ParkingPlan.Begin(lane, at.Ground, isBusStop, out var refusal) is { } begun)
            Begin(begun);
        else
        {
            Selection.Clear();
            Editor.Say(refusal);
        }
    }

    void Begin(ParkingPlan begun)
    {
        plan = begun;
        Selection.Clear();
        Editor.Say("Press Build when the places lie as they should.");
    }

    ParkingLineData? LineAt(PointerPlace at) => Lines.FirstOrDefault(line =>
        line.LineData.Any(place => place.Exists() && at.IsNear(place.Transform.Position, PlaceReach)));

    IEnumerable<ParkingLineData> Lines => Network.Pieces.SelectMany(static piece => piece.Parking.lineDatas);

    /// <summary>The lane at the kerb, also if the pointer is on one beside it.</summary>
    Path? LaneAt(PointerPlace at)
    {
        Path[] lanes = [.. Network.Paths.Where(static path => !path.IsExternal && path.ConnectedTrafficNode is { } end
            && EditedNetwork.PieceOf(path)!.createdTrafficNodes.Contains(end))];
        return lanes.FirstOrDefault(lane => IsOn(lane, at.Ground)) is not { } found ? null
            : lanes.Where(lane => lane.SourceTrafficNode == found.SourceTrafficNode)
                .Where(lane => lane.ConnectedTrafficNode == found.ConnectedTrafficNode)
                .MaxBy(static lane => lane.SourceLaneIndex);
    }

    static bool IsOn(Path lane, Vector3 ground) =>
        Vector3.Distance(PathHelper.GetAttachPoint(lane, ground).OnGround(), ground.OnGround()) < LaneReach;

    // ---- changing the ways ----

    public override bool BeginDrag(PointerPlace at)
    {
        if (PlannedLane is not { } lane)
            return false;
        var piece = EditedNetwork.PieceOf(lane)!.Transform;
        Vector3[] near = [.. plan!.Handles.Where(handle => at.IsNear(piece.ToWorld(handle), EditorMarks.PointSize))];
        if (near.Length == 0)
            return false;
        held = near.MinBy(handle => Vector3.DistanceSquared(piece.ToWorld(handle), at.Ground));
        return true;
    }

    public override void DragTo(PointerPlace at)
    {
        if (PlannedLane is not { } lane)
            return;
        var place = EditedNetwork.PieceOf(lane)!.Transform.ToLocal(Network.Config.SnapDragged(at.Ground)) with { Y = held.Y };
        plan!.Move(held, place);
        held = place;
    }

    /// <summary>Null without a plan, or if its road is gone.</summary>
    Path? PlannedLane => plan is null ? null : Network.Look<Path>(plan.Lane);

    // ---- building and removing ----

    void Build()
    {
        if (PlannedLane is not { } lane)
            return;
        if (!plan!.Fits(lane))
        {
            Editor.Say("The places don't fit beside this road.");
            return;
        }
        var piece = EditedNetwork.PieceOf(lane)!;
        FreePieces.MakeFree(piece);
        // Then the walkway beside the lane is a single link, in whose place another one leads round the places.
        piece.Crosswalks.crosswalkConnectionType = CrosswalkConnectionType.CrosswalkConnect;
        RemoveOpened(piece);
        ParkingPart.Build(piece, plan.ToLine(lane));
        Editor.Say(plan.Settings.PlaceTrafficNodeType == TrafficNodeType.Parking
            ? $"Built {plan.Settings.PlaceCount} parking places."
            : "Built a stop.");
        plan = null;
        Editor.ChangeWhole();
    }

    void RemoveOpened(RoadSegmentCreator piece)
    {
        var index = piece.Parking.lineDatas.FindIndex(line => line.ParkingLineSettings.LineStartPointLocal == plan!.Opened);
        if (index >= 0)
            piece.ClearParkingLine(index);
    }

    public override void Delete()
    {
        if (PlannedLane is { } lane && plan!.Opened is not null)
        {
            RemoveOpened(EditedNetwork.PieceOf(lane)!);
            Editor.ChangeWhole();
        }
        plan = null;
    }

    public override bool LetGo()
    {
        if (plan is null)
            return base.LetGo();
        plan = null;
        return true;
    }

    // ---- drawing ----

    public override void Draw()
    {
        if (ChosenLane is { } chosen)
            EditorMarks.Way(chosen);
        if (PlannedLane is { } lane)
            ParkingMarks.Draw(plan!, EditedNetwork.PieceOf(lane)!.Transform);
        else
            plan = null;
    }
}
