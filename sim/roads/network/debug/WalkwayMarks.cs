/*
 * PathDebugger calls DrawWalkway for a linked pair of nodes and DrawKind for a single node. The
 * creator of the node decides what is visible and in which colour; for a pair, that is the creator
 * of the first node. Without a creator, walkways and dots still appear in the default colour, but
 * borders and links to traffic nodes don't.
 */
namespace Streethaul.Sim.Roads;

/// <summary>
/// Draws walkways as the settings of their <see cref="PedestrianNodeCreator"/> say, and what pedestrians can do at their nodes. Widths and
/// sizes are in metres.
/// </summary>
public static class WalkwayMarks
{
    const float LinkWidth = 0.15f;
    const float BorderWidth = 0.08f;
    const float NodeSize = 0.25f;
    const float SeatSize = 0.24f;
    const float AreaAlpha = 0.22f;
    const float LinkAlpha = 0.8f;

    static readonly Color defaultRoute = new(0, 0, 1);

    /// <summary>
    /// One visible end is enough: the walkway is skipped only if the creator shows neither node, or
    /// if the first node has no connection to the second.
    /// </summary>
    public static void DrawWalkway(PedestrianNode from, PedestrianNode to)
    {
        var creator = from.PedestrianNodeCreator;
        if (!from.HasConnection(to) || creator is not null && !creator.ShowPath(from) && !creator.ShowPath(to))
            return;
        var color = ColorOf(creator, from, to);
        var start = from.Transform.Position;
        var end = to.Transform.Position;
        // MaxPathWidth is measured from the middle line to one border, hence the factor 2. With
        // 1.5 at a node, the area is 3 m wide there, and its borders lie 1.5 m to either side.
        // Nodes with different widths give a tapered area.
        GroundGizmos.Strip(start, end, 2 * from.MaxPathWidth, 2 * to.MaxPathWidth, color.WithAlpha(AreaAlpha));
        GroundGizmos.Strip(start, end, LinkWidth, LinkWidth, color.WithAlpha(LinkAlpha));
        if (creator is { showBorderRoutes: true })
            DrawBorders(creator, from, to, color);
    }

    /// <summary>
    /// A single custom node at either end gives the whole walkway the custom colour.
    /// </summary>
    static Color ColorOf(PedestrianNodeCreator? creator, PedestrianNode from, PedestrianNode to) =>
        creator is null ? defaultRoute
        : creator.customPathPedestrianNodes.Contains(from) || creator.customPathPedestrianNodes.Contains(to) ? creator.customRouteColor
        : creator.defaultRouteColor;

    static void DrawBorders(PedestrianNodeCreator creator, PedestrianNode from, PedestrianNode to, Color color)
    {
        var right = (to.Transform.Position - from.Transform.Position).Normalized().RightOnGround();
        foreach (var side in (int[])[-1, 1])
        {
            var start = from.Transform.Position + right * (side * WidthAt(from));
            var end = to.Transform.Position + right * (side * WidthAt(to));
            GroundGizmos.Strip(start, end, BorderWidth, BorderWidth, color);
        }

        // In the Selected mode both ends use the creator's width, so the borders run parallel and
        // can differ from the filled area, which keeps to the widths of the nodes.
        float WidthAt(PedestrianNode node) =>
            creator.showPathWidthType == PedestrianNodeCreator.ShowPathWidthType.Selected ? creator.maxPathWidth : node.MaxPathWidth;
    }

    /// <summary>Draws the node itself, and what its type offers to pedestrians.</summary>
    public static void DrawKind(PedestrianNode node)
    {
        var creator = node.PedestrianNodeCreator;
        var position = node.Transform.Position;
        // Visibility of the path and the Sit type affect only this dot. The marks below depend on
        // their own settings, so a hidden node can still show its seats or its talk area.
        if ((creator is null || creator.ShowPath(node)) && node.PedestrianNodeType != PedestrianNodeType.Sit)
            GroundGizmos.Dot(position, NodeSize, creator?.defaultRouteColor ?? defaultRoute);
        if (creator is { showTrafficNodeConnection: true } && node.ConnectedTrafficNode is { } road && road.Exists())
            GroundGizmos.Strip(position, road.Transform.Position, LinkWidth, LinkWidth, creator.trafficNodeConnectionColor);
        if (node is { PedestrianNodeType: PedestrianNodeType.TalkArea, CurrentPedestrianNodeAreaSettings.showBounds: true })
            DrawTalkArea(position, node.CurrentPedestrianNodeAreaSettings);
        if (node.Get<PedestrianNodeSeatSettings>() is { ShowSeats: true })
            DrawSeats(node);
    }

    static void DrawTalkArea(Vector3 position, PedestrianNodeAreaSettings area)
    {
        if (area.areaShapeType == PedestrianAreaShapeType.Circle)
        {
            GroundGizmos.Ring(position, area.areaSize - LinkWidth, area.areaSize, area.boundsColor);
            return;
        }
        // The area size is half a side: 2 gives a square of 4 m. The first corner is repeated at
        // the end to close the outline. The sides follow the world axes, whatever the rotation of
        // the node.
        Vector3[] corners =
        [
            .. from corner in ((int X, int Z)[])[(-1, -1), (-1, 1), (1, 1), (1, -1), (-1, -1)]
               select position + new Vector3(corner.X, 0, corner.Z) * area.areaSize,
        ];
        GroundGizmos.Line(corners, LinkWidth, area.boundsColor);
    }

    /// <summary>
    /// Draws the seats even if ShowSeats is off, as only DrawKind checks that. A node without seat
    /// settings is skipped.
    /// </summary>
    public static void DrawSeats(PedestrianNode bench)
    {
        if (bench.Get<PedestrianNodeSeatSettings>() is not { } seats)
            return;
        var transform = bench.Transform;
        var forward = transform.Forward;
        for (var i = 0; i < bench.Capacity; i++)
        {
            var seat = PedestrianBenchPositionHelper.GetSeatPosition(
                i, bench.Capacity, seats.SeatOffset, transform.Position, seats.BaseOffset, transform.Rotation);
            GroundGizmos.Dot(seat, SeatSize, new Color(1, 1, 1));
            // The arrow's base lies at the enter offset and its tip one seat size further: an
            // offset of 0.5 puts them 0.5 and 0.74 m in front of the seat.
            GroundGizmos.Arrow(seat + forward * (seats.EnterSeatOffset + SeatSize), forward, SeatSize, new Color(1, 1, 1));
        }
    }
}
