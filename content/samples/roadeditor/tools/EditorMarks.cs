using Streethaul.Sim.Roads;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Content.Samples;

/// <summary>Draws the marks of the tools: for selected parts, for parts that can be dragged, and for mistakes.</summary>
static class EditorMarks
{
    static readonly Color selected = Look.Accent,
        selectedArea = Look.Accent.WithAlpha(0.35f),
        free = Look.Text.WithAlpha(0.9f),
        wrong = Look.Bad;

    // Metres from a mark's middle within which the pointer always touches it.
    public const float NodeSize = 1.6f;
    public const float PointSize = 1;

    public static void Outline(RoadSegmentCreator piece)
    {
        var lanes = piece.createdTrafficNodes.SelectMany(static node => node.Lanes).SelectMany(static lane => lane.paths)
            .Where(lane => piece.createdTrafficNodes.Contains(lane.ConnectedTrafficNode!));
        foreach (var lane in lanes)
            GroundGizmos.Line(lane.WaypointPositions, TownPieces.LaneWidth, selectedArea);
    }

    public static void Node(TrafficNode node, bool isSelected)
    {
        var place = node.Transform.Position;
        GroundGizmos.Dot(place, NodeSize * 0.75f, isSelected ? selected : free);
        GroundGizmos.Arrow(place + node.Transform.Forward * 3, node.Transform.Forward, 1.5f, isSelected ? selected : free);
    }

    public static void Highlight(Path path) => GroundGizmos.Line(path.WaypointPositions, 0.9f, selected);

    /// <summary>Marks a point that can be dragged or selected.</summary>
    public static void Point(Vector3 place, bool isSelected) =>
        GroundGizmos.Ring(place, isSelected ? 0 : 0.5f, PointSize, isSelected ? selected : free);

    /// <summary>Marks a place where roads will be joined.</summary>
    public static void Joint(Vector3 place) => GroundGizmos.Ring(place, 2, 3, Look.Good);

    public static void Mistake(Vector3 place) => GroundGizmos.Ring(place, 5, 6.5f, wrong);
}
