namespace Streethaul.Content.Samples;

/// <summary>
/// All that the editor can do. A new tool gets a line here, and another one if the record of a network keeps something of its own for it.
/// </summary>
static class EditorTools
{
    /// <summary>In the order of their keys, 1 to 8.</summary>
    public static EditorTool[] Create(RoadEditor editor) =>
    [
        new PiecesTool(editor),
        new NodesTool(editor),
        new WalkwaysTool(editor),
        new ParkingTool(editor),
        new LightsTool(editor),
        new LinesTool(editor),
        new RoutesTool(editor),
        new AreasTool(editor),
    ];

    /// <summary>What the record keeps beside the pieces. Each finds by name what the parts before it have made.</summary>
    public static NetworkPart[] CreateParts() =>
    [
        new TemplatesPart(),
        new ParkingPresetsPart(),
        new SeparationPart(),
        new LinesPart(),
        new ParkingPart(),
        new WalkwaysPart(),
        new LightsPart(),
        new RoutesPart(),
        new AreasPart(),
    ];
}
