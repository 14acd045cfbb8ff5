/*
 * Offers the ends of a junction, then the paths from the current end, then a switch for the arrow
 * light of the selected path. Choosing an end or a path changes the editor's selection, from which
 * Start and so the second list are worked out anew. The light itself is added or removed by the
 * crossroad, which acts on its own selected path, so that is set first.
 */
using Streethaul.Sim.Roads;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Content.Samples;

/// <summary>
/// Buttons that add an arrow light to a path. The first list has the ends of a junction, and the second one the paths that begin at the
/// selected end.
/// </summary>
sealed class ArrowButtons(RoadEditor editor, LightSelection selected)
{
    TrafficLightCrossroad Crossroad => selected.Crossroad!;

    /// <summary>The end at which the paths of the second list begin.</summary>
    TrafficNode? Start => selected.Path?.SourceTrafficNode ?? selected.Nodes.FirstOrDefault();

    public IReadOnlyList<ToolButton> Buttons =>
    [
        .. Crossroad.TrafficNodes.Select((node, i) => new ToolButton(
            NameOf(i),
            () => editor.Selection.Choose(node),
            IsOn: () => Start == node,
            BeginsGroup: i == 0)),
        .. Paths.Select((path, i) => new ToolButton(NameOf(path), () => Choose(i), IsOn: () => selected.Path == path, BeginsGroup: i == 0)),
        new("Arrow light", Switch, IsOn: () => selected.Path is { HasCustomLight: true }, CanPress: () => selected.Path is not null),
    ];

    /// <summary>
    /// Lane by lane in one list. Choose passes the position in it to the crossroad: if the first
    /// lane has 3 paths, index 3 is the first path of the second lane.
    /// </summary>
    IEnumerable<Path> Paths => Start?.Lanes.SelectMany(static lane => lane.paths) ?? [];

    public static string NameOf(int end) => $"End {end + 1}";

    static string NameOf(Path path)
    {
        // A path that returns to its own node is "Back", whatever its DirectionType says.
        var direction = path.SourceTrafficNode == path.ConnectedTrafficNode ? "Back" : path.DirectionType switch
        {
            PathDirectionType.Left => "Left",
            PathDirectionType.Right => "Right",
            _ => "Ahead",
        };
        return path.SourceTrafficNode!.LaneCount > 1 ? $"{direction}, lane {path.SourceLaneIndex + 1}" : direction;
    }

    void Choose(int path)
    {
        Crossroad.SourceSelectedNode = Crossroad.TrafficNodes.IndexOf(Start!);
        Crossroad.SourceSelectedPathIndex = path;
        if (Crossroad.SelectCustomLaneLight())
            editor.Selection.Choose(Crossroad.SelectedPath!);
    }

    void Switch()
    {
        // Adding and removing take no path, so the crossroad must be given it before, and lets go
        // of it afterwards.
        Crossroad.SelectedPath = selected.Path;
        if (selected.Path is { HasCustomLight: true })
            Crossroad.RemoveSelectedPath();
        else
            Crossroad.AddCustomLight();
        Crossroad.UnselectPath();
        LightsPart.AddLightPosts(selected.Piece!);
        editor.MarkChanged<LightsPart>();
    }

    public void Remove()
    {
        // Switch would add a light to a path that has none, so it is called only if there is one
        // to remove.
        if (selected.Path is { HasCustomLight: true })
            Switch();
    }
}
