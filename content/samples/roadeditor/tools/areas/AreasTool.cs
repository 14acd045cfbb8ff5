/*
 * Edits the areas of the network through the buttons, the settings panel and clicks on lanes. The
 * selection holds only an area's name, made from its position, and Chosen turns that back into the
 * area whenever it is needed. The chosen area itself stores whether the next click adds or removes
 * a node, and with which role. Changes to nodes, settings or the list of areas are reported with
 * MarkChanged.
 */
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;

namespace Streethaul.Content.Samples;

/// <summary>
/// Defines areas in which only some cars may drive at a time, while the others queue before them. The user selects a role, and then clicks
/// the lanes that have it.
/// </summary>
sealed class AreasTool(RoadEditor editor) : EditorTool(editor)
{
    /// <summary>Beginning of an area's name in the selection. Its number follows.</summary>
    const string Prefix = "area";

    /// <summary>
    /// The order is that of the buttons, and a new area starts with the first role.
    /// </summary>
    static readonly (TrafficAreaNodeType Role, string Name)[] roles =
    [
        (TrafficAreaNodeType.Enter, "Way in"),
        (TrafficAreaNodeType.Queue, "Cars wait"),
        (TrafficAreaNodeType.Default, "Inside"),
        (TrafficAreaNodeType.Exit, "Way out"),
    ];

    public override string Name => "Areas";

    public override string Keys =>
        Chosen is null ? "Cars queue before an area while it is full     Click  New area, or a lane of an area"
        : "Click  lanes and parking places for the chosen role     Delete  remove the area     Esc  let go";

    TrafficAreaAuthoring[] Areas => AreasPart.AreasIn(Network);

    /// <summary>
    /// Compares names by position, so a selected "area2" means whichever area is second at that
    /// moment. Null if no area is selected.
    /// </summary>
    TrafficAreaAuthoring? Chosen => Areas.Where((_, i) => Selection.Contains(NameOf(i))).FirstOrDefault();

    static string NameOf(int index) => $"{Prefix}{index + 1}";

    // ---- buttons and settings ----

    public override IReadOnlyList<ToolButton> Buttons =>
    [
        new("New area", Begin),
        .. Areas.Select((_, i) => new ToolButton(
            $"Area {i + 1}",
            () => Selection.Choose(NameOf(i)),
            IsOn: () => Selection.Contains(NameOf(i)))),
        .. roles.Select((role, i) => new ToolButton(
            role.Name,
            () => ChooseRole(role.Role),
            IsOn: () => Chosen is { SelectType: TrafficAreaAuthoring.ButtonSelectType.SelectNode } area && area.NewNodeType == role.Role,
            CanPress: () => Chosen is not null,
            BeginsGroup: i == 0)),
        new(
            "Remove",
            () => Chosen!.SelectType = TrafficAreaAuthoring.ButtonSelectType.RemoveNode,
            IsOn: () => Chosen is { SelectType: TrafficAreaAuthoring.ButtonSelectType.RemoveNode },
            CanPress: () => Chosen is not null),
    ];

    public override IReadOnlyList<ToolSettings> Settings
    {
        get
        {
            if (Chosen is not { } area)
                return [];
            // The lanes are edited in an object of their own, so its callback has to write them
            // back to the area before the change is reported.
            var lanes = AreaLanes.Of(area);
            return
            [
                new("Area", area, Editor.MarkChanged<AreasPart>),
                new("Lanes", lanes, () =>
                {
                    lanes.ApplyTo(area);
                    Editor.MarkChanged<AreasPart>();
                }),
            ];
        }
    }

    /// <summary>
    /// The order matters: the area must exist before its name can be selected, and must be selected
    /// before ChooseRole, which needs Chosen. With two areas already there, the new one has index 2
    /// and is selected as "area3".
    /// </summary>
    void Begin()
    {
        AreasPart.Create(Network).ShowSceneNodes = true;
        Selection.Choose(NameOf(Areas.Length - 1));
        ChooseRole(roles[0].Role);
        Editor.MarkChanged<AreasPart>();
    }

    /// <summary>
    /// Needs a chosen area. The role buttons ensure this with CanPress, and Begin by selecting
    /// first. Setting SelectType also ends the removing of nodes.
    /// </summary>
    void ChooseRole(TrafficAreaNodeType role)
    {
        Chosen!.SelectType = TrafficAreaAuthoring.ButtonSelectType.SelectNode;
        Chosen!.NewNodeType = role;
    }

    // ---- the pointer ----

    public override void Click(PointerPlace at)
    {
        if (AreaNodes.At(at, Network) is not { } node)
            return;
        // Without a chosen area, a click only selects the first area that has the node, and
        // changes nothing in the network. A node without an area is ignored.
        if (Chosen is not { } area)
        {
            var index = Array.FindIndex(Areas, area => area.HasNode(node));
            if (index >= 0)
                Selection.Choose(NameOf(index));
            return;
        }
        if (area.SelectType == TrafficAreaAuthoring.ButtonSelectType.RemoveNode)
            area.RemoveNode(node);
        else
            area.AddNode(node, area.NewNodeType);
        Editor.MarkChanged<AreasPart>();
    }

    public override void Delete()
    {
        if (Chosen is not { } area)
            return;
        AreasPart.Remove(area);
        // Names follow positions, so a selection that stayed could mean another area that has
        // moved up to the removed one's number.
        Selection.Clear();
        Editor.MarkChanged<AreasPart>();
    }

    // ---- drawing ----

    public override void Draw()
    {
        foreach (var area in Areas.Where(static area => area.DrawConnection))
            AreaNodes.Draw(area, isChosen: area == Chosen, Editor.Label);
        // Nodes without an area are shown while the user may pick any area, or if the chosen one
        // asks for them, as Begin makes a new area do.
        if (Chosen is null or { ShowSceneNodes: true })
            AreaNodes.DrawFree(Network, Areas);
    }
}
