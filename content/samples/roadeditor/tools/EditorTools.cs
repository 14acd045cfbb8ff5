namespace Streethaul.Content.Samples;

/// <summary>
/// Lists all tools of the editor. A new tool has to be added to <see cref="Create"/>, and to <see cref="CreateParts"/> if something of it
/// is saved with the network.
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
