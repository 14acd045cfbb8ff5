/*
 * Lets the user select, drag, add and delete traffic nodes and the control points of paths. Clicks
 * and drags go to NodeOperations first, and only what it declines reaches the tool's own handling.
 * SelectedPath is derived from the selection on each use, while the field point is an index into
 * that path's nodes. Changes to a path's points by click or Delete run through PathEdits.Change,
 * and a drag lasts from BeginDrag to EndDrag or Stop. Draw also switches middle lines on and off,
 * which decides what PathAt can find.
 */
using Streethaul.Sim.Roads;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Content.Samples;

/// <summary>Changes single nodes and paths of pieces.</summary>
sealed class NodesTool : EditorTool
{
    /// <summary>Distance in metres within which a click selects a path.</summary>
    const float PathReach = 1;

    readonly NodeOperations operations;
    NodeDrag? drag;
    /// <summary>
    /// Last place of the pointer, kept because KeyDown gets none. Null until the first Hover.
    /// </summary>
    PointerPlace? hovered;

    /// <summary>The control point of the selected path that was clicked last, or -1.</summary>
    int point = -1;

    public NodesTool(RoadEditor editor) : base(editor) => operations = new(editor);

    public override string Name => "Nodes";

    public override string Keys => operations.NextClick
        ?? "Drag  nodes and points     Click  select, or add a point to what is selected     Delete  remove";

    public override IReadOnlyList<ToolButton> Buttons => operations.Buttons;

    public override IReadOnlyList<ToolSettings> Settings =>
        Selection.Of<TrafficNode>() is [var node] ? PartSettings.Of(node, Editor)
        : SelectedPath is { } path ? PartSettings.Of(path, Editor)
        : [];

    /// <summary>The selected path, or the middle line of the selected bent road.</summary>
    Path? SelectedPath =>
        Selection.Of<Path>() is [var path] ? path
        : Selection.Of<RoadSegmentCreator>() is [{ IsCustomStraight: true } road] ? road.GetTempPath(0)
        : null;

    // ---- what lies below the pointer ----

    TrafficNode? NodeAt(PointerPlace at) =>
        Network.Nodes.Where(node => IsMovable(node) && at.IsNear(node.Transform.Position, EditorMarks.NodeSize))
            .MinBy(node => at.DistanceTo(node.Transform.Position));

    /// <summary>The nodes on the ring of a roundabout can't be moved, because they follow its entrances.</summary>
    static bool IsMovable(TrafficNode node) =>
        EditedNetwork.PieceOf(node)?.Get<Roundabout>() is not { } roundabout || roundabout.IsEntranceNode(node);

    /// <summary>The visible middle lines of bent roads.</summary>
    IEnumerable<Path> Middles => BentRoads.Select(static road => road.GetTempPath(0)!)
        .Where(static middle => middle.Object.IsActiveInHierarchy);

    IEnumerable<RoadSegmentCreator> BentRoads => Network.Pieces.Where(static piece => piece.IsCustomStraight);

    Path? PathAt(PointerPlace at) => Network.Paths.Where(static path => !path.IsExternal).Concat(Middles)
        .Select(path => (Path: path, Distance: at.DistanceTo(path)))
        .Where(static found => found.Distance < PathReach)
        .OrderBy(static found => found.Distance).FirstOrDefault().Path;

    /// <summary>
    /// Returns the nearest control point in reach. The default has to be -1, since 0 is the valid
    /// index of the first point.
    /// </summary>
    int PointAt(PointerPlace at) => SelectedPath is not { } path ? -1
        : Enumerable.Range(0, path.Nodes.Count).Where(i => at.IsNear(path.Nodes[i].Position, EditorMarks.PointSize))
            .OrderBy(i => at.DistanceTo(path.Nodes[i].Position)).FirstOrDefault(-1);

    // ---- selecting ----

    public override void Click(PointerPlace at)
    {
        if (operations.TakeClick(at))
            return;
        point = PointAt(at);
        // An inner point only becomes the current one, so clicking it neither adds a point nor
        // selects a node below it. The first and last point fall through, so that a node at the
        // path's end can be selected.
        if (point > 0 && point < SelectedPath!.Nodes.Count - 1)
            return;
        if (NodeAt(at) is { } node)
            Selection.Choose(node, at.Adds);
        else if (PathAt(at) is not { } path)
            Selection.Clear();
        else if (path == SelectedPath)
            AddPoint(path, at.At(at.PointOn(path).Y));
        else
            Choose(path, at.Adds);
    }

    void Choose(Path path, bool adds)
    {
        var piece = EditedNetwork.PieceOf(path)!;
        // The middle of a bent road is selected through its piece. SelectedPath finds it there,
        // and ShowMiddles would hide the line if the path itself were selected.
        Selection.Choose(piece.GetTempPath(0) == path ? piece : path, adds);
        piece.ForceSelectPath(path.SourceTrafficNode, path);
    }

    void AddPoint(Path path, Vector3 place)
    {
        PathEdits.Change(path, Editor, changed =>
        {
            if (SmoothLine.Is(changed))
            {
                point = SmoothLine.AddKnot(changed, place);
                return;
            }
            changed.ConvertToStraightLine();
            // Stretch 0 lies between the first two nodes, so a node added there gets index 1. The
            // conversion has to come first, because the stretch is counted on the converted line.
            PathHelper.GetAttachPoint(changed, place, out var stretch);
            changed.InsertNode(place, stretch + 1, copyPreviousNodeSettings: true);
            point = stretch + 1;
        });
    }

    public override void KeyDown(Key key)
    {
        // Click stops at an inner point, so this key can select a node that lies below one.
        if (key == Network.Config.GetKey("SelectNode", Key.R) && hovered is { } at && NodeAt(at) is { } node)
            Selection.Choose(node, at.Adds);
    }

    public override void Hover(PointerPlace at) => hovered = at;

    // ---- dragging ----

    public override bool BeginDrag(PointerPlace at)
    {
        // Points come before nodes, so a point close to a node can still be grabbed.
        // BeginPointDrag sets the field point even if it returns null and the node is dragged
        // instead.
        drag = operations.BeginDrag(at) ?? BeginPointDrag(at) ?? BeginNodeDrag(at);
        return drag is not null;
    }

    NodeDrag? BeginPointDrag(PointerPlace at)
    {
        point = PointAt(at);
        if (SelectedPath is not { } path || point < 0)
            return null;
        if (EditedNetwork.PieceOf(path)!.GetTempPath(0) == path && IsHeldByNode(path, point))
            return null;
        return new PointDrag(Editor, EditedNetwork.NameOf(path), path, point, at);
    }

    /// <summary>Points at the ends of a bent road can't be dragged, because the nodes there decide position and direction.</summary>
    static bool IsHeldByNode(Path middle, int point)
    {
        // In a smooth line, the handle beside each end is fixed, too. Of 7 points, 2 to 4 can be
        // dragged, and of 4 points none. In other lines, only the first and last point are fixed.
        var fixedPoints = SmoothLine.Is(middle) ? 1 : 0;
        return point <= fixedPoints || point >= middle.Nodes.Count - 1 - fixedPoints;
    }

    NodeDrag? BeginNodeDrag(PointerPlace at)
    {
        if (NodeAt(at) is not { } node)
            return null;
        Selection.Choose(node, at.Adds && !Selection.Contains(node));
        return new WholeNodeDrag(Editor, node, at);
    }

    public override void DragTo(PointerPlace at) => drag?.To(at);

    public override void EndDrag()
    {
        drag?.End();
        drag = null;
    }

    // ---- removing ----

    public override void Delete()
    {
        if (SelectedPath is { } path && point > 0 && point < path.Nodes.Count - 1)
        {
            PathEdits.Change(path, Editor, RemovePoint);
            // Reset only after the change, because RemovePoint reads this field while it runs.
            point = -1;
            return;
        }
        Editor.LeaveGap(() =>
        {
            foreach (var node in Selection.Of<TrafficNode>().Where(static node => node.Exists())) // not gone with its piece
                PathEdits.Remove(node, Editor);
            foreach (var selected in Selection.Of<Path>())
                PathEdits.Remove(selected, Editor);
        });
        Selection.Clear();
    }

    /// <summary>
    /// In a smooth line, only a knot can be removed. Removing knot 3 takes its handles 2 and 4
    /// along, so the number of points stays one more than a multiple of 3. For a handle, nothing is
    /// removed.
    /// </summary>
    void RemovePoint(Path path)
    {
        if (!SmoothLine.Is(path))
            path.RemoveNodeAt(point);
        else if (SmoothLine.IsKnot(point))
            SmoothLine.RemoveKnot(path, point);
    }

    public override bool Deselect() => operations.CancelWaiting() || base.Deselect();

    public override void Stop()
    {
        // Drops a running drag without calling its End, unlike EndDrag.
        drag = null;
        operations.CancelWaiting();
    }

    public override void Leave()
    {
        // ShowMiddles may have hidden some of these lines, and they would stay hidden after the
        // tool is left.
        foreach (var road in BentRoads)
            road.SwitchTempEnabledState(isActive: true);
    }

    // ---- drawing ----

    public override void Draw()
    {
        drag?.Draw();
        ShowMiddles();
        foreach (var node in Network.Nodes.Where(IsMovable))
            EditorMarks.Node(node, Selection.Contains(node));
        if (SelectedPath is not { } path)
            return;
        PathMarks.Draw(path, Editor);
        var isMiddle = EditedNetwork.PieceOf(path)!.GetTempPath(0) == path;
        for (var i = 0; i < path.Nodes.Count; i++)
        {
            if (!isMiddle || !IsHeldByNode(path, i))
                EditorMarks.Point(path.Nodes[i].Position, i == point);
        }
    }

    /// <summary>
    /// Shows the middle lines of bent roads, which the user can click to bend a road. The line is hidden while one of the road's lanes is
    /// selected, because it would cover the lane's points.
    /// </summary>
    void ShowMiddles()
    {
        RoadSegmentCreator?[] hidden = [.. Selection.Of<Path>().Select(EditedNetwork.PieceOf)];
        // Has to run before Middles is read, which returns active lines only. So a hidden line is
        // neither drawn here nor found by PathAt.
        foreach (var road in BentRoads)
            road.SwitchTempEnabledState(isActive: !hidden.Contains(road));
        foreach (var middle in Middles)
            GroundGizmos.Line(middle.WaypointPositions, 0.2f, Look.Accent.WithAlpha(0.7f));
    }
}
