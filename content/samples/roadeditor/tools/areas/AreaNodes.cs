using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;

namespace Streethaul.Content.Samples;

/// <summary>
/// Finds and draws the nodes of areas. Where two road pieces meet, their two nodes have the same position. So each node's mark is drawn
/// beside it, on the lanes that enter its piece.
/// </summary>
static class AreaNodes
{
    const float Size = 1.2f; // of a mark, in metres
    const float Faint = 0.35f; // opacity of areas that aren't selected

    static readonly Color free = Look.Text.WithAlpha(0.6f);

    public static IEnumerable<(TrafficAreaNodeType Role, TrafficNode Node)> NodesByRole(this TrafficAreaAuthoring area) =>
        from role in Enum.GetValues<TrafficAreaNodeType>()
        from node in area.TryToGetNodes(role)?.ToArray() ?? []
        where node.Exists()
        select (role, node);

    static IEnumerable<TrafficNode> AllIn(EditedNetwork network) => network.Root.GetInChildren<TrafficNode>();

    public static TrafficNode? At(PointerPlace at, EditedNetwork network) => AllIn(network)
        .Where(node => at.IsNear(PlaceOf(node), Size))
        .MinBy(node => at.DistanceTo(PlaceOf(node)));

    /// <summary>
    /// Returns the middle of the lanes on which cars enter the road piece, or leave it if it is one-way and this is its end.
    /// </summary>
    static Vector3 PlaceOf(TrafficNode node)
    {
        var isLeft = !node.HasRightLanes;
        var last = Math.Max(node.GetLaneCount(externalLanes: isLeft) - 1, 0);
        return (node.GetLanePosition(0, isLeft) + node.GetLanePosition(last, isLeft)) / 2;
    }

    /// <summary>
    /// Returns the direction of the cars at the node's mark. A node at the edge of a piece points outwards, so cars that enter the piece
    /// drive the other way.
    /// </summary>
    static Vector3 DirectionAt(TrafficNode node) =>
        node.TrafficNodeType is TrafficNodeType.Parking or TrafficNodeType.TrafficPublicStop || !node.HasRightLanes
            ? node.Transform.Forward
            : -node.Transform.Forward;

    // ---- drawing ----

    public static void Draw(TrafficAreaAuthoring area, bool isChosen, Action<Vector3, string> label)
    {
        (TrafficAreaNodeType Role, TrafficNode Node)[] shown =
            [.. area.NodesByRole().Where(found => area.ShowTrafficAreaNodeType.HasFlag(found.Role))];
        if (shown.Length == 0)
            return;
        var middle = shown.Aggregate(Vector3.Zero, static (sum, found) => sum + PlaceOf(found.Node)) / shown.Length;
        foreach (var (role, node) in shown)
        {
            var color = area.GetNodeColor(role).WithAlpha(isChosen ? 1 : Faint);
            Draw(node, color);
            if (area.DrawConnectionLines)
                GroundGizmos.Strip(middle, PlaceOf(node), 0.15f, 0.15f, color);
            if (isChosen && role != TrafficAreaNodeType.Default)
                label(PlaceOf(node) + Vector3.UnitZ * 2, SettingNames.Of($"{role}"));
        }
    }

    public static void DrawFree(EditedNetwork network, TrafficAreaAuthoring[] areas)
    {
        foreach (var node in AllIn(network).Where(node => !areas.Any(area => area.HasNode(node))))
            Draw(node, free);
    }

    static void Draw(TrafficNode node, Color color)
    {
        GroundGizmos.Dot(PlaceOf(node), Size * 0.6f, color);
        GroundGizmos.Arrow(PlaceOf(node) + DirectionAt(node) * (Size * 1.8f), DirectionAt(node), Size, color);
    }
}
