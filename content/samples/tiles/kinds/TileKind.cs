using Streethaul.Sim.Roads;
using Streethaul.Sim.Samples.Demos;

namespace Streethaul.Content.Samples;

/// <summary>
/// A kind of tile, with its road and everything beside it. The model is drawn from the paths of the first tile, and all others share it.
/// </summary>
/// <param name="Name">The player reads it, and it stands in saved towns.</param>
/// <param name="Sides">The sides at which its roads leave the tile before it is rotated.</param>
/// <param name="LayRoad">Adds the road. Null for a tile without one.</param>
sealed record TileKind(string Name, TemplateType Type, ConnectDirection Sides, Action<RoadSegmentCreator>? LayRoad)
{
    public const float Size = 24, Half = Size / 2; // metres from edge to edge, and to the middle

    public static readonly TileSettings Settings = new() { tileSize = Size };

    public RecalculationType Fits { get; init; } = RecalculationType.Self | RecalculationType.Other | RecalculationType.ByNeighbor;
    public Cell Cells { get; init; } = Cell.One;

    /// <summary>A side at which the tile fits the roads of another page.</summary>
    public SideOfOtherPage SideOfOtherPage { get; init; }

    /// <summary>Largest number of houses beside the road.</summary>
    public int Houses { get; init; } = 2;

    /// <summary>Metres by which paved paths reach into the neighbouring tiles.</summary>
    public float Overhang { get; init; }

    /// <summary>Adds paved paths to the first mesh, and objects beside them to the second.</summary>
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
            tile.SideOfOtherPage = SideOfOtherPage;
        });
    }

    /// <summary>Adds an inactive tile that represents the kind on its page. All tiles that the player lays are copies of it.</summary>
    public RuntimeRoadTile AddTo(SceneObject page)
    {
        var o = page.Scene.Create(Template, page);
        o.SetActive(false);
        var tile = o.Get<RuntimeRoadTile>()!;
        tile.Copies = Template;
        return tile;
    }

    /// <summary>Adds only the visible parts. This needs the model, so a tile of the kind has to exist already.</summary>
    public void Show(SceneObject o) => model!.Show(o);
}
