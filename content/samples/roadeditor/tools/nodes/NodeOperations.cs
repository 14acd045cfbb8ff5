/*
 * Offers the buttons that change the selected nodes and pieces, and keeps track of those that need
 * another action on the ground. Some buttons act at once. Others store a pending click, which
 * TakeClick later runs with the place the user chose, and one sets a flag that BeginDrag turns
 * into a LaneDrag. CancelWaiting drops both kinds of waiting. Pieces and nodes are read from the
 * editor's selection at each use, so nothing here has to be told when the selection changes.
 */
using Streethaul.Sim.Roads;
using Streethaul.Sim.Roads.Runtime;

namespace Streethaul.Content.Samples;

/// <summary>The buttons of the nodes tool. Some of them need another click on the ground.</summary>
sealed class NodeOperations(RoadEditor editor)
{
    /// <param name="CanPress">Whether what the click refers to is still selected.</param>
    sealed record PendingClick(string Button, string Hint, Action<PointerPlace> Click, Func<bool> CanPress);

    /// <summary>The button that waits for a click. Null if none does, or if what the click refers to is no longer selected.</summary>
    PendingClick? Pending
    {
        // Reading also forgets: once the condition fails, null is stored, so selecting the same
        // road again doesn't bring the click back.
        get => field = field?.CanPress() == true ? field : null;
        set;
    }
    /// <summary>
    /// Independent of Pending, so both can be set at once. NextClick then shows the hint for the
    /// lane.
    /// </summary>
    bool pullsLanes;

    /// <summary>Explains what the next click does. Null if no button waits for one.</summary>
    public string? NextClick =>
        pullsLanes ? "Drag  a lane out of a node     Esc  let go" : Pending is { Hint: var hint } ? $"Click  {hint}     Esc  let go" : null;

    EditedNetwork Network => editor.Network;
    IReadOnlyList<TrafficNode> Nodes => editor.Selection.Of<TrafficNode>();

    /// <summary>The pieces to which the selected parts belong.</summary>
    RoadSegmentCreator[] Pieces =>
        [.. editor.Selection.Of<SceneComponent>().Select(EditedNetwork.PieceOf).OfType<RoadSegmentCreator>().Distinct()];

    /// <summary>
    /// The first bent road of the selection. Extend and Cut may rely on it not being null, because
    /// TakeClick reads Pending, and with it this condition, right before it runs them.
    /// </summary>
    RoadSegmentCreator? Road => Pieces.FirstOrDefault(static piece => piece.IsCustomStraight);

    public IReadOnlyList<ToolButton> Buttons =>
    [
        Wait("Add a node", "where the node shall stand", AddNode, () => Pieces.Length == 1),
        Wait("Lead on", "where the road shall lead", Extend, () => Road is not null),
        Wait("Cut there", "where the road shall end", Cut, () => Road is not null),
        new("Thin out", ThinOut, CanPress: () => Pieces.Length > 0),
        new("Pull a lane out", () => pullsLanes = !pullsLanes, IsOn: () => pullsLanes),
        new("New paths", RecreatePaths, CanPress: () => Pieces.Length > 0),
        .. IgnoredPairs,
        Switch("On the grid", () => ref editor.Preferences.AutoSnapPosition),
        Switch("Round angles", () => ref editor.Preferences.AutoRoundRotation),
        new("Crossroad here", JoinWithCrossroad, CanPress: () => Nodes.Count > 1, BeginsGroup: true),
        new("Roundabout here", JoinWithRoundabout, CanPress: () => Nodes.Count > 1),
    ];

    /// <summary>
    /// A second press on the same button cancels the wait, and a press on another one replaces it.
    /// The text identifies the button, so it has to be unique among those that wait.
    /// </summary>
    ToolButton Wait(string text, string hint, Action<PointerPlace> click, Func<bool> canPress) =>
        new(
            text,
            () => Pending = Pending?.Button == text ? null : new(text, hint, click, canPress),
            IsOn: () => Pending?.Button == text,
            canPress);

    /// <summary>
    /// Returns a reference, so that one lambda is enough to both read and flip the preference. A
    /// Func could only return a copy.
    /// </summary>
    delegate ref bool Preference();

    ToolButton Switch(string text, Preference preference) => new(
        text,
        () =>
        {
            preference() = !preference();
            editor.Preferences.ApplyTo(Network.Placer);
        },
        IsOn: () => preference());

    /// <summary>Runs the operation that waits for a click. Returns false if there is none.</summary>
    public bool TakeClick(PointerPlace at)
    {
        if (Pending is not { } operation)
            return false;
        // Cleared before the operation runs, so each press of the button is good for one click,
        // whatever the operation does to the selection.
        Pending = null;
        operation.Click(at);
        editor.MarkChanged<PiecesPart>();
        return true;
    }

    public bool CancelWaiting()
    {
        // Has to be read before both are cleared. A click whose selection is gone doesn't count as
        // waiting.
        var had = Pending is not null || pullsLanes;
        Pending = null;
        pullsLanes = false;
        return had;
    }

    // ---- roads ----

    void Extend(PointerPlace at) => BentRoad.Extend(Road!, at.Ground);

    void Cut(PointerPlace at) => BentRoad.Cut(Road!, at.PointOn(Road!.GetTempPath(0)!));

    void ThinOut()
    {
        var config = Network.Config;
        var removed = 0;
        foreach (var piece in Pieces)
        {
            piece.GetTempPath(0)?.ConvertToStraightLine();
            removed += piece.StripNodes(config.MinStripAngle, config.MinStripDistance, allowCustomSegment: true, iterations: 1);
        }
        editor.MarkChanged<PiecesPart>();
        editor.Say($"Removed {removed} waypoints.");
    }

    // ---- nodes ----

    void AddNode(PointerPlace at)
    {
        // The button can only be pressed with exactly one piece, so the first is the only one.
        var piece = Pieces[0];
        FreePieces.MakeFree(piece);
        var node = piece.AddTrafficNode(at.Ground);
        // Nodes face away from their piece. With the centre at (0, 0, 0), a node added at (10, 0,
        // 0) looks along +X. This is set before the paths are created, as they start from the
        // nodes.
        node.Transform.Rotation = Rotations.Look((at.Ground - piece.GetCenterPoint()).OnGround());
        FreePieces.RecreatePaths(piece);
        editor.Selection.Choose(node);
    }

    /// <summary>Buttons that join two nodes again whose path the user has removed.</summary>
    IEnumerable<ToolButton> IgnoredPairs => Pieces is not [var piece] ? [] : piece.ignoreConnections.Select((pair, i) =>
        new ToolButton($"Join {NumberOf(piece, pair.First)} and {NumberOf(piece, pair.Second)}", () =>
        {
            // The index is that of the time when the buttons were read. Once pair 0 is removed,
            // the former pair 1 has index 0, so the buttons have to be read again after each
            // removal.
            piece.RemoveIgnore(i);
            FreePieces.RecreatePaths(piece);
            editor.MarkChanged<PiecesPart>();
        }));

    /// <summary>
    /// A slot is compared with the index stored in the node, not with its place in the list. The
    /// number shown counts from one: a node found at list index 2 is 3, and a slot without a node
    /// gives 0.
    /// </summary>
    static int NumberOf(RoadSegmentCreator piece, int slot) =>
        piece.createdTrafficNodes.FindIndex(node => node.TempCreatorLocalIndex == slot) + 1;

    void RecreatePaths()
    {
        foreach (var piece in Pieces)
        {
            FreePieces.MakeFree(piece);
            // Forgetting the ignored pairs also makes their Join buttons disappear. The flag below
            // takes back what LaneDrag has switched off.
            piece.ignoreConnections.Clear();
            piece.autoRecalculateCrossroad = true;
            FreePieces.RecreatePaths(piece);
        }
        editor.MarkChanged<PiecesPart>();
    }

    void JoinWithCrossroad()
    {
        var crossroad = RoadSceneUtils.CreateIntersectionWithTemplate(
            Network.Placer.RoadSegmentCreatorTemplate!,
            Nodes,
            null,
            autoMerge: true);
        // The crossroad isn't created by editor.Pieces with the network, as the roundabout is, so
        // it has to be handed to the network here.
        Network.Adopt(crossroad);
        FreePieces.AddLightPosts(crossroad);
        editor.MarkChanged<PiecesPart>();
        editor.Selection.Clear();
    }

    void JoinWithRoundabout()
    {
        var ends = Nodes;
        var piece = editor.Pieces.Read(new() { Type = RoadSegmentType.Roundabout, Position = ends[0].Transform.Position }, Network);
        var roundabout = piece.Get<Roundabout>()!;
        roundabout.CurrentCenterType = Roundabout.CenterType.Calculate;
        roundabout.BuildFromSelectedNodes(ends);
        editor.MarkChanged<PiecesPart>();
        editor.Selection.Clear();
    }

    // ---- lanes ----

    /// <summary>Begins to drag a lane if the user has pressed the button for it. Otherwise this returns null.</summary>
    public NodeDrag? BeginDrag(PointerPlace at)
    {
        if (!pullsLanes)
            return null;
        var node = Network.Nodes.MinBy(node => at.DistanceTo(node.Transform.Position));
        // One press allows one drag, even if there is no node to take a lane from.
        pullsLanes = false;
        // The nearest node is taken however far away it is. The pointer is read at the node's
        // height, so that the closest lane is looked for on that level.
        return node is null ? null : new LaneDrag(editor, node, at.At(node.Transform.Position.Y));
    }
}
