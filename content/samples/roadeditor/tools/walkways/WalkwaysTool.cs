/*
 * Connects the walkways tool to the editor: clicks and keys go to the operations, drags to a
 * WalkwayDrag that lives from BeginDrag to EndDrag or Stop. What a click does depends on two
 * states, checked in this order: a new node that follows the pointer, then joining; otherwise it
 * selects. The hints in Keys follow the same order.
 */
using Streethaul.Sim.Roads;

namespace Streethaul.Content.Samples;

/// <summary>Adds walkways node by node, joins them to those of the roads, and sets what people do at each node.</summary>
sealed class WalkwaysTool : EditorTool
{
    readonly WalkwayOperations operations;
    WalkwayDrag? drag;

    public WalkwaysTool(RoadEditor editor) : base(editor)
    {
        operations = new(editor);
        Walkways.OnSelectionModeChangedEvent += Selection.Clear;
    }

    PedestrianNodeCreator Walkways => Network.Walkways;
    PedestrianNodeHotkeyConfig Hotkeys => Walkways.pedestrianNodeHotkeyConfig;

    public override string Name => "Walkways";

    /// <summary>
    /// The keys named here are fixed text, while KeyDown compares with Hotkeys, so both have to
    /// change together.
    /// </summary>
    public override string Keys =>
        Walkways.TempPedestrianNode is not null ? "Click, E  put down     Esc  let go"
        : operations.JoinsAtClick ? "Click, E  join the selected node to another one, or separate them     Esc  let go"
        : "Tab  new node     E  join to the selected one     Click, W  select     Drag  move     Delete  remove";

    public override IReadOnlyList<ToolButton> Buttons => operations.Buttons;

    /// <summary>
    /// The pattern matches exactly one selected node. With none, the settings for laying walkways
    /// appear; with two or more, there are no panels.
    /// </summary>
    public override IReadOnlyList<ToolSettings> Settings => Selection.Of<PedestrianNode>() is [var node]
        ? WalkwayNodeSettings.Of(node, Editor)
        : Selection.IsEmpty ? [new("Laying walkways", Walkways, Editor.MarkChanged<WalkwaysPart>)] : [];

    // ---- the pointer and the keys ----

    public override void Hover(PointerPlace at)
    {
        // Kept because keys and the button for a new node come without a position of their own.
        operations.Pointer = at;
        Walkways.HandleCursor(WalkwayOperations.RayTo(at));
    }

    public override void Click(PointerPlace at)
    {
        if (Walkways.TempPedestrianNode is not null)
        {
            // Puts the node down and at once begins the next one at the same place, so that a row
            // of clicks lays a whole walkway. The key for spawning only puts the node down.
            operations.Spawn(at);
            operations.BeginNode(at);
        }
        else if (operations.JoinsAtClick)
            operations.Spawn(at);
        else
            operations.Select(at);
    }

    public override void KeyDown(Key key)
    {
        if (key == Hotkeys.CreateButton)
            operations.BeginNode(operations.Pointer);
        else if (key == Hotkeys.SpawnOrConnectButton)
            operations.Spawn(operations.Pointer);
        else if (key == Hotkeys.SelectNodeButton)
            operations.Select(operations.Pointer);
    }

    public override bool BeginDrag(PointerPlace at)
    {
        drag = WalkwayDrag.Begin(at, Editor);
        return drag is not null;
    }

    public override void DragTo(PointerPlace at) => drag?.To(at);

    public override void EndDrag()
    {
        drag?.End();
        drag = null;
        Editor.MarkChanged<WalkwaysPart>();
    }

    public override void Delete() => operations.Delete();
    /// <summary>
    /// The first Esc lets go of a new node or ends joining and keeps the selection; base.Deselect
    /// runs only if there was neither.
    /// </summary>
    public override bool Deselect() => operations.Deselect() || base.Deselect();

    public override void Stop()
    {
        drag = null;
        operations.Deselect();
    }

    public override void Leave() => Walkways.Unselect();

    // ---- drawing ----

    public override void Draw()
    {
        foreach (var node in Network.Root.GetInChildren<PedestrianNode>())
        {
            // A selected node gets its ring even if the creator gives it no handle.
            if (Selection.Contains(node))
                DrawSelected(node);
            else if (Walkways.HasHandle(node))
                EditorMarks.Point(node.Transform.Position, isSelected: false);
            if (Walkways.showUniqueInfo && (!Walkways.showOnlyOnCursor || IsBelowPointer(node)))
                operations.Describe(node);
        }
        if (Walkways.TempPedestrianNode is not { } newNode)
            return;
        EditorMarks.Point(newNode.Transform.Position, isSelected: true);
        // Highlights the walkway on which the new node would land, and only while SplitAngle is
        // above zero.
        if (Walkways.SplitAngle > 0 && Walkways.FindConnectionAt(newNode.Transform.Position) is { } walkway)
            GroundGizmos.Strip(walkway.A.Transform.Position, walkway.B.Transform.Position, 0.5f, 0.5f, Look.Accent);
    }

    /// <summary>The mark is a ring, so that the seats of a bench in its middle stay visible.</summary>
    static void DrawSelected(PedestrianNode node)
    {
        GroundGizmos.Ring(node.Transform.Position, EditorMarks.PointSize * 0.8f, EditorMarks.PointSize * 1.2f, Look.Accent);
        WalkwayMarks.DrawSeats(node);
    }

    bool IsBelowPointer(PedestrianNode node) => operations.Pointer.IsNear(node.Transform.Position, EditorMarks.PointSize);
}
