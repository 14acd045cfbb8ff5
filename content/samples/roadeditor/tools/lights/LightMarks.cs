/*
 * Draws the selected junction in full with Draw: the connections of the selected group, a dot and
 * label for each end that has a group, and the light posts. DrawGroups writes only the group
 * numbers, and DrawUnselected only a point in the middle. Colours and numbers come from a group's
 * position in the list of groups, so they can change when a group is removed.
 */
using Streethaul.Sim.Roads;

namespace Streethaul.Content.Samples;

/// <summary>Draws the light groups of a junction, each in its colour, and its light posts.</summary>
static class LightMarks
{
    public const float PostSize = 0.8f;

    /// <summary>These colours differ from those of lanes and walkways.</summary>
    static readonly Color[] groups = [Color.Hex("#FF5A1F"), Color.Hex("#20E0E0"), Color.Hex("#C4FF2E"), Color.Hex("#B06CFF")];
    static readonly Color post = Look.Text.WithAlpha(0.9f);

    public static void Draw(LightSelection selected, RoadEditor editor)
    {
        if (selected.Piece is not { } piece)
            return;
        if (selected.Group is { } group)
        {
            // Set before drawing so that the group shows all its connections, which replaces
            // whatever the group had set there.
            group.VisibleLightConnectionType = TrafficLightHandler.ShowLightConnectionType.All;
            group.DrawConnections(piece.GetCenterPoint(), ColorOf(group, selected));
        }
        // The position here becomes the number in "End 1". ArrowButtons numbers its buttons by
        // Crossroad.TrafficNodes, so label and button agree only if both lists have the same
        // order.
        foreach (var (i, node) in piece.createdTrafficNodes.Index())
            DrawNode(node, i, selected, editor);
        foreach (var light in piece.createdLights)
        {
            GroundGizmos.Ring(light.Transform.Position, PostSize - 0.25f, PostSize, post);
            GroundGizmos.Arrow(light.Transform.Position + light.Transform.Forward * (PostSize + 0.7f), light.Transform.Forward, 0.7f, post);
        }
    }

    /// <summary>Writes the number of its light group at each end of a junction.</summary>
    public static void DrawGroups(RoadSegmentCreator piece, RoadEditor editor)
    {
        // Needs a piece that has a crossroad. Ends without a light group get no label.
        var groups = piece.trafficLightCrossroad!.GetPhases();
        foreach (var node in piece.createdTrafficNodes)
        {
            if (node.TrafficLightHandler is { } group)
                editor.Label(node.Transform.Position, $"group {Array.IndexOf(groups, group) + 1}");
        }
    }

    static void DrawNode(TrafficNode node, int end, LightSelection selected, RoadEditor editor)
    {
        if (node.TrafficLightHandler is not { } group)
            return;
        var place = node.Transform.Position;
        // The dot of a selected node has size 1.6, and that of any other 1.2.
        GroundGizmos.Dot(place, EditorMarks.NodeSize * (selected.Nodes.Contains(node) ? 1 : 0.75f), ColorOf(group, selected));
        editor.Label(
            place + node.Transform.Forward * 3,
            $"{ArrowButtons.NameOf(end)}: group {Array.IndexOf(selected.Groups, group) + 1}");
    }

    /// <summary>
    /// Colours repeat after the fourth group: index 4 % 4 gives the first again. A group that isn't
    /// in the list has index -1, which Max turns into 0, so it gets the first colour, too.
    /// </summary>
    static Color ColorOf(TrafficLightHandler group, LightSelection selected) =>
        groups[Math.Max(Array.IndexOf(selected.Groups, group), 0) % groups.Length];

    /// <summary>Marks a junction that can be selected.</summary>
    public static void DrawUnselected(RoadSegmentCreator piece) => EditorMarks.Point(piece.GetCenterPoint(), isSelected: false);
}
