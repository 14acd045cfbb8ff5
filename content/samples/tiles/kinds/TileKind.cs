using Streethaul.Sim.Roads;
using Streethaul.Sim.Samples.Demos;

namespace Streethaul.Content.Samples;

/// <summary>
/// A kind of tile: its road, and what stands beside it. The first tile of a kind is drawn from its paths, and the others look like it.
/// </summary>
/// <param name="Sides">Through which its roads leave, as they are laid.</param>
/// <param name="LayRoad">Null for a tile without roads.</param>
sealed record TileKind(string Name, TemplateType Type, ConnectDirection Sides, Action<RoadSegmentCreator>? LayRoad)
{
    /// <summary>Metres.</summary>
    public const float Size = 24, Half = Size / 2;

    public static readonly TileSettings Settings = new() { tileSize = Size };

    public RecalculationType Fits { get; init; } = RecalculationType.Self | RecalculationType.Other | RecalculationType.ByNeighbor;
    public Cell Cells { get; init; } = Cell.One;

    /// <summary>The most that stand beside the road.</summary>
    public int Houses { get; init; } = 2;

    /// <summary>Metres by which paved ways reach into the next tiles.</summary>
    public float Overhang { get; init; }

    /// <summary>Adds paved ways, and things that stand about.</summary>
    public Action<MeshBuilder, MeshBuilder>? Draw { get; init; }

    TileModel? model;

    public Template Template => field ??= new(Name, Fill);

    void Fill(SceneObject o)
    {
        var road = o.Scene.Create(TownPieces.Template, o).Get<RoadSegmentCreator>()!;
        if (LayRoad is null)
            road.trafficLightCrossroad!.HasLights = false;
        else
            LayRoad(road);
        model ??= new(this, road);
        var segment = o.Add<RuntimeSegment>();
        segment.Bake();
        model.Show(o);
        var view = o.Add<RuntimeRoadTileView>(v =>
        {
            v.renders.AddRange(o.GetInChildren<MeshRenderer>(includeInactive: true));
            v.filters.AddRange(v.renders.Select(_ => model.Preview));
        });
        o.Add<RuntimeRoadTile>(tile =>
        {
            tile.tileSettings = Settings;
            tile.runtimeSegment = segment;
            tile.runtimeRoadTileView = view;
            tile.TemplateType = Type;
            tile.ConnectionFlags = Sides;
            tile.RecalculationType = Fits;
            tile.cellSize = Cells;
        });
    }

    /// <summary>Stands for the kind on its page. All tiles of the kind are made from it.</summary>
    public RuntimeRoadTile AddTo(SceneObject page)
    {
        var o = page.Scene.Create(Template, page);
        o.SetActive(false);
        var tile = o.Get<RuntimeRoadTile>()!;
        tile.Copies = Template;
        return tile;
    }

    /// <summary>Only what one sees. There has to be a tile of the kind.</summary>
    public void Show(SceneObject o) => model!.Show(o);
}
