using Streethaul.Sim.Roads;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Content.Samples;

/// <summary>Places whole pieces of road, and moves, turns and joins them.</summary>
sealed class PiecesTool : EditorTool
{
    /// <summary>Angle in degrees by which a key press turns a piece.</summary>
    const float QuarterTurn = 90;

    /// <summary>Distance in metres from the middle of a lane within which a click selects its piece.</summary>
    const float HalfLane = TownPieces.LaneWidth / 2 + 0.5f;

    /// <summary>The same distance while no piece is being placed. Then a click on the pavement, or between two lanes, counts too.</summary>
    const float LaneAndPavement = TownPieces.LaneWidth / 2 + 3;

    /// <summary>Half the length in metres of a new straight road. A bus stop has room beside it, and a crossroad in its middle.</summary>
    const float HalfRoad = 30;

    readonly PieceOperations operations;
    PieceRecord[]? kinds;
    readonly PiecePreview preview;

    /// <summary>The dragged pieces, as they were when the drag began.</summary>
    readonly List<PlacedPiece> dragged = [];

    /// <summary>The crossroad that will join the dragged junction to a road beside it.</summary>
    RoadBranch? branch;
    PieceRecord? chosen;
    Vector3 dragStart;
    PiecePosition? hovered;
    float yaw;

    public PiecesTool(RoadEditor editor) : base(editor)
    {
        operations = new(editor);
        preview = new(editor);
    }

    public override string Name => "Pieces";

    public override string Keys =>
        chosen is not null ? "Click  put down     R  turn     Esc  let go"
        : Selection.IsEmpty ? "Click  select     Drag  move"
        : "Click  select     Drag  move     R  turn     Delete  remove     Esc  let go";

    public override IReadOnlyList<ToolButton> Buttons =>
    [
        new("Draw a street", () => Editor.Choose(Editor.Tools.OfType<LinesTool>().Single())),
        .. (kinds ??= [.. PieceNames.All.Keys.Select(CreateKind)]).Select(kind => Choice(PieceNames.All[kind.Type], kind)),
        .. Network.Templates.Select((template, i) => Choice($"Template {i + 1}", template)),
        new("Turn", Turn, CanPress: () => !Selection.IsEmpty || chosen is not null, BeginsGroup: true),
        .. operations.Buttons,
    ];

    PieceRecord CreateKind(RoadSegmentType type) => type switch
    {
        RoadSegmentType.CustomStraightRoad => BentRoad.CreateArc(Editor),
        RoadSegmentType.StraightRoad or RoadSegmentType.OneWayStraight =>
            new() { Type = type, Settings = new() { [nameof(RoadSegmentCreator.crossroadWidth)] = HalfRoad } },
        _ => new() { Type = type },
    };

    ToolButton Choice(string name, PieceRecord record) => new(name, () => chosen = record, IsOn: () => chosen == record);

    /// <summary>While the user places pieces, the settings of the selected one are hidden, so that they don't cover the ground.</summary>
    public override IReadOnlyList<ToolSettings> Settings =>
        operations.ShowsPreferences ? [new("The editor", Editor.Preferences, () => Editor.Preferences.ApplyTo(Network.Placer))]
        : chosen is null && Selection.Of<RoadSegmentCreator>() is [var piece] ? PieceSettings.Of(piece, Editor) : [];

    // ---- putting down ----

    /// <summary>The position of a new piece.</summary>
    /// <param name="Road">The road on which the piece is placed, and to which it is then joined.</param>
    /// <param name="Branch">The crossroad that joins the piece to a road beside it.</param>
    /// <param name="IsAtEnd">Whether the piece touches the end of another one, which may be raised.</param>
    sealed record PiecePosition(
        Vector3 Place,
        Quaternion Rotation,
        RoadSegmentCreator? Road = null,
        RoadBranch? Branch = null,
        bool IsAtEnd = false);

    /// <summary>After a click, one sees what was put down until the pointer moves on.</summary>
    public override void Hover(PointerPlace at) => hovered = at.HasMoved ? PositionAt(at) : null;

    /// <summary>
    /// Returns the position at which a click would place the chosen piece. Null if none is chosen, or if the click would select an existing
    /// piece instead.
    /// </summary>
    PiecePosition? PositionAt(PointerPlace at)
    {
        if (chosen is not { } record)
            return null;
        if (PieceAt(at) is not { } piece)
            return PositionBesideRoads(record, at, Rotations.Yaw(yaw));
        if (!RoadJunction.CanSplit(piece) || !RoadJunction.Is(record.Type))
            return null;
        var (place, rotation) = RoadJunction.PlaceOn(piece, at.PointOn(near => RoadJunction.PlaceOn(piece, near).Place));
        return new(place, rotation * Rotations.Yaw(yaw), piece);
    }

    PiecePosition PositionBesideRoads(PieceRecord record, PointerPlace at, Quaternion rotation)
    {
        var ends = preview.EndsOf(record);
        if (EndSnapping.Find(ends, at.At, rotation, EndSnapping.FreeEnds(Network, [])) is { } end)
            return new(end.Place, end.Rotation, IsAtEnd: true);
        if (RoadJunction.Is(record.Type) && RoadBranch.Find(ends, at.At, rotation, Network) is var (branch, place, turned))
            return new(place, turned, Branch: branch);
        return new(Snap(at.Ground), rotation);
    }

    public override void Click(PointerPlace at)
    {
        if (PositionAt(at) is { } position)
        {
            PlacePiece(chosen!, position);
            Editor.MarkChanged<PiecesPart>();
        }
        else if (PieceAt(at) is { } piece)
        {
            Selection.Choose(piece, at.Adds);
            if (chosen is not null)
                Editor.Say(WhyNotOn(piece));
        }
        else
            Selection.Clear();
    }

    string WhyNotOn(RoadSegmentCreator piece) =>
        !RoadJunction.Is(chosen!.Type) ? "A road lies there. Click beside it."
        : "Only roads can be parted. Click beside this piece.";

    void PlacePiece(PieceRecord record, PiecePosition position)
    {
        var piece = Editor.Pieces.Read(record with { Number = 0, Position = position.Place, Rotation = position.Rotation }, Network);
        if (position.Road is { } road && RoadJunction.Join(road, piece, Editor) is null)
        {
            Network.Remove(piece);
            Editor.Say("The road is too short there.");
            return;
        }
        position.Branch?.Build(Editor);
        if (record.Arrows?.ForPiece(EditedNetwork.NameOf(piece)) is { } arrows)
            Editor.AfterJoining(() => LightsPart.Apply(arrows, Network));
        // A piece that is joined to others keeps their height.
        if (Network.Config.SnapOnCreate && position is { Road: null, Branch: null, IsAtEnd: false })
            piece.SnapSegment();
        piece.ApplyAdditionalSettings();
        Editor.Say(piece.IsCustomStraight ? "Drag its ends with tool 2, Nodes: it bends, and joins the ends of other pieces." : "");
        if (Network.Config.SelectAfterCreation)
            Selection.Choose(piece);
    }

    /// <summary>Snaps to the grid. This counts only where no end is near to which the piece can be joined.</summary>
    static Vector3 Snap(Vector3 ground) => SegmentSnapping.SnapPosition(ground, evenSizeSnapping: false, EditorPieces.Grid);

    /// <summary>Returns the piece whose handle or lane is at the pointer.</summary>
    RoadSegmentCreator? PieceAt(PointerPlace at)
    {
        if (PieceMarks.PieceAt(at, Network) is { } held)
            return held;
        Path? nearest = null;
        var least = chosen is null ? LaneAndPavement : HalfLane;
        foreach (var path in Network.Paths.Where(static path => !path.IsExternal))
        {
            var distance = at.DistanceTo(path);
            if (distance < least)
            {
                least = distance;
                nearest = path;
            }
        }
        return nearest is null ? null : EditedNetwork.PieceOf(nearest);
    }

    // ---- moving and turning ----

    readonly record struct PlacedPiece(RoadSegmentCreator Piece, Vector3 Place, Quaternion Rotation);

    public override bool BeginDrag(PointerPlace at)
    {
        if (PieceAt(at) is not { } piece)
            return false;
        if (!Selection.Contains(piece))
            Selection.Choose(piece, at.Adds);
        dragStart = at.At(HeightAt(at, piece));
        dragged.Clear();
        dragged.AddRange(Selection.Of<RoadSegmentCreator>()
            .Select(static piece => new PlacedPiece(piece, piece.Transform.Position, piece.Transform.Rotation)));
        return true;
    }

    /// <summary>Returns the height at which the user holds the piece. The ends of a road can differ in height.</summary>
    float HeightAt(PointerPlace at, RoadSegmentCreator piece) => Network.Paths
        .Where(path => EditedNetwork.PieceOf(path) == piece)
        .Select(path => at.PointOn(path))
        .DefaultIfEmpty(piece.Transform.Position)
        .MinBy(place => at.DistanceTo(place)).Y;

    public override void DragTo(PointerPlace at)
    {
        foreach (var (piece, place, rotation) in PositionsAt(at))
        {
            piece.Transform.Place(place, rotation);
            NodeMoves.LetNeighboursFollow(piece);
        }
        Editor.MarkChanged<PiecesPart>();
    }

    /// <summary>
    /// Returns where the dragged pieces are for this position of the pointer. If one of them comes near the end of another road, all go
    /// there. Only a single piece turns for it, and only a single junction is joined to a road beside it.
    /// </summary>
    IEnumerable<PlacedPiece> PositionsAt(PointerPlace at)
    {
        branch = null;
        var others = EndSnapping.FreeEnds(Network, [.. dragged.Select(static moved => moved.Piece)]).ToArray();
        foreach (var (piece, place, rotation) in dragged)
        {
            var ends = PieceEnd.Of(piece);
            if (EndSnapping.Find(ends, height => Moved(place, height), rotation, others, turns: dragged.Count == 1) is not { } joined)
                continue;
            return dragged.Count == 1
                ? [new(piece, joined.Place, joined.Rotation)]
                : dragged.Select(moved => moved with { Place = moved.Place + joined.Place - place });
        }
        if (dragged is [var (junction, start, turn)] && IsFreeJunction(junction)
            && RoadBranch.Find(PieceEnd.Of(junction), height => Moved(start, height), turn, Network) is var (found, beside, turned))
        {
            branch = found;
            return [new(junction, beside, turned)];
        }
        return dragged.Select(moved => moved with { Place = Snap(Moved(moved.Place, moved.Place.Y)) });

        // Returns where the pointer has moved a piece if the piece gets this height. A ray through the pointer is elsewhere at each height.
        Vector3 Moved(Vector3 from, float height) => from + (at.At(dragStart.Y + height - from.Y) - dragStart);
    }

    static bool IsFreeJunction(RoadSegmentCreator piece) =>
        RoadJunction.Is(piece.roadSegmentType) && !piece.createdTrafficNodes.Exists(static node => node.NodeIsMerged);

    public override void EndDrag()
    {
        branch?.Build(Editor);
        Stop();
    }

    public override void KeyDown(Key key)
    {
        if (key == Key.R || key == Network.Placer.GetRotateKey())
            Turn();
    }

    /// <summary>Turns the selected pieces, or the one that is about to be placed.</summary>
    void Turn()
    {
        if (chosen is not null)
        {
            yaw = (yaw + QuarterTurn) % 360;
            return;
        }
        foreach (var piece in Selection.Of<RoadSegmentCreator>())
        {
            Network.Placer.RotateSegment(piece.RoadSegment!, new(0, QuarterTurn, 0));
            Editor.MarkChanged<PiecesPart>();
        }
    }

    public override void Delete()
    {
        var removed = Selection.Of<RoadSegmentCreator>();
        Editor.LeaveGap(() =>
        {
            foreach (var piece in removed)
                Network.Remove(piece);
        });
        Editor.MarkChanged<PiecesPart>();
        Selection.Clear();
    }

    public override bool Deselect()
    {
        if (chosen is null)
            return base.Deselect();
        chosen = null;
        return true;
    }

    public override void Stop()
    {
        dragged.Clear();
        branch = null;
    }

    public override void Leave() => chosen = null;

    public override void Draw()
    {
        PieceMarks.Draw(Editor);
        foreach (var piece in Selection.Of<RoadSegmentCreator>())
            EditorMarks.Outline(piece);
        foreach (var (piece, _, _) in dragged)
            DrawJoints(PieceEnd.Of(piece), piece.Transform.Position, piece.Transform.Rotation, piece);
        branch?.Draw(Editor);
        if (chosen is not { } record || hovered is not { } position)
            return;
        preview.Draw(record, position.Place, position.Rotation);
        position.Branch?.Draw(Editor);
        if (position.Road is not null)
            return;
        DrawJoints(preview.EndsOf(record), position.Place, position.Rotation);
        if (preview.MiddleOf(record, position.Place, position.Rotation) is not { } road || !RoadCrossing.AreJoined(Network))
            return;
        foreach (var crossing in RoadCrossing.FindFor(road, Network))
            crossing.Draw(Editor);
    }

    /// <summary>Marks the ends that will be joined to others when the piece stays here.</summary>
    void DrawJoints(PieceEnd[] ends, Vector3 place, Quaternion rotation, RoadSegmentCreator? moved = null)
    {
        var others = Network.Nodes.Where(node => EditedNetwork.PieceOf(node) != moved).ToArray();
        foreach (var end in ends)
        {
            var at = place + Vector3.Transform(end.Place, rotation);
            if (others.Any(other => Vector3.Distance(other.Transform.Position, at) < EditedNetwork.MergeDistance / 2))
                EditorMarks.Joint(at);
        }
    }
}
