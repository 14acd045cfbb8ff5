namespace Streethaul.Sim.Samples.Demos;

/// <summary>
/// Creates tiles in advance, one in each frame. Generating the roads of a tile takes a millisecond, and a single click may place one tile
/// and change its four neighbours.
/// </summary>
public sealed class TileFactory : TileFactoryBase
{
    /// <summary>Number of spare tiles for each shape. All four neighbours of a tile can change into the same shape.</summary>
    const int MostSpares = 4;

    /// <summary>The shapes into which tiles change when their neighbours change.</summary>
    static readonly TemplateType[] shapes =
    [
        TemplateType.TCross, TemplateType.Cross, TemplateType.Straight, TemplateType.Turn, TemplateType.DeadEnd
    ];

    readonly Dictionary<RuntimeRoadTile, Stack<RuntimeRoadTile>> spares = [];

    /// <summary>
    /// Whether tiles were taken since the last frame. Adding their roads to the city takes time, so no spare tile is created then.
    /// </summary>
    bool hasGivenTiles;

    public override RuntimeRoadTile InstantiateTile(RuntimeRoadTile template, Transform parent)
    {
        hasGivenTiles = true;
        if (!SparesOf(template).TryPop(out var tile))
            return Make(template, parent.Object);
        tile.Transform.SetParent(parent, keepWorld: false);
        tile.Object.SetActive(true);
        return tile;
    }

    public override void DestroyTile(SceneObject tile) => tile.Destroy();

    protected override void EachFrame()
    {
        if (hasGivenTiles)
        {
            hasGivenTiles = false;
            return;
        }
        foreach (var shape in shapes)
        {
            if (GetTemplate(shape, variant: -1) is not { } template || SparesOf(template).Count >= MostSpares)
                continue;
            var tile = Make(template, Object);
            tile.Object.SetActive(false);
            SparesOf(template).Push(tile);
            return;
        }
    }

    RuntimeRoadTile Make(RuntimeRoadTile template, SceneObject parent) =>
        Object.Scene.Create(template.Copies!, parent).Get<RuntimeRoadTile>()!;

    Stack<RuntimeRoadTile> SparesOf(RuntimeRoadTile template)
    {
        if (!spares.TryGetValue(template, out var all))
            spares[template] = all = [];
        return all;
    }
}
