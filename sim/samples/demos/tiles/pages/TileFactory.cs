namespace Streethaul.Sim.Samples.Demos;

/// <summary>
/// Makes tiles ahead, one a frame: laying out the roads of a tile takes a millisecond, and a
/// single click may put down one tile and change the four round it.
/// </summary>
public sealed class TileFactory : TileFactoryBase
{
    /// <summary>Of each shape, for all four neighbours of a tile can become the same.</summary>
    const int MostSpares = 4;

    /// <summary>What tiles become when those beside them change.</summary>
    static readonly TemplateType[] shapes =
    [
        TemplateType.TCross, TemplateType.Cross, TemplateType.Straight, TemplateType.Turn, TemplateType.DeadEnd
    ];

    readonly Dictionary<RuntimeRoadTile, Stack<RuntimeRoadTile>> spares = [];

    /// <summary>New roads become part of the city in this frame, which is work enough.</summary>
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
        foreach (TemplateType shape in shapes)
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
