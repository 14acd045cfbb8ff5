namespace Streethaul.Content.Samples;

/// <summary>
/// Lists all tools of the editor. A new tool needs a line here. It needs a second one if something of it has to be saved with the network.
/// </summary>
static class EditorTools
{
    /// <summary>The tools in the order of their keys, 1 to 8.</summary>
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

    /// <summary>The parts of a saved network besides its pieces. Each part may refer to those before it.</summary>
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
