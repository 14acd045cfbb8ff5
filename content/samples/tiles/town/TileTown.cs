using System.Text.Json;
using Streethaul.Sim.Samples.Demos;

namespace Streethaul.Content.Samples;

/// <summary>Saves the town after each change, and lays it again when the scene is opened the next time.</summary>
sealed class TileTown : SceneComponent
{
    public RuntimeRoadTilePlacer Placer = null!;
    public TileGrid Grid = null!;
    public RuntimeRoadChunkTile Quarter = null!;

    /// <summary>The town of a new player.</summary>
    public TownRecord First = null!;

    readonly Dictionary<string, RuntimeRoadTile> templates = [];
    PlayerFile file = null!;
    string saved = "";

    public bool IsFirst => saved == Write(First);

    protected override void Wake()
    {
        Placer.tileFactoryBase.IterateFactory((template, _, _) => templates.Add(template.Object.Name, template));
        file = new PlayerFile(Host, System.IO.Path.Combine("roads", "tiles.json"), "Your tiles", () => saved) { IsTakenOver = true };
        file.Reserve();
    }

    protected override void FirstFrame()
    {
        var town = file.Read(Read) ?? First;
        saved = Write(town);
        // The quarter comes first, because it changes the tiles beside it when it appears.
        if (town.HasQuarter)
            Quarter.SwitchState();
        Lay(town);
        Placer.Changed += _ => Save();
        Quarter.Switched += Save;
    }

    // ---- laying ----

    public void LayFirst()
    {
        Lay(First);
        Save();
    }

    void Lay(TownRecord town)
    {
        foreach (var tile in town.Tiles)
        {
            var place = CellUtils.GetObjectPositionFromLeftBottomCell(new(tile.X, tile.Y), SizeOf(tile), TileKind.Size);
            var laid = Placer.CreateTile(templates[tile.Kind], place, Rotations.Yaw(tile.Turns * 90));
            Placer.AddSegmentInternal(laid, canRecalcNeighbor: false);
        }
    }

    Cell SizeOf(TownRecord.Tile tile)
    {
        var size = templates[tile.Kind].cellSize;
        return tile.Turns % 2 == 0 ? size : new(size.Y, size.X);
    }

    // ---- saving ----

    void Save()
    {
        var town = Write(Describe());
        if (town == saved)
            return;
        saved = town;
        file.Change();
    }

    TownRecord Describe()
    {
        var tiles = Grid.data.Values.Distinct().Select(static segment => segment.Get<RuntimeRoadTile>()).OfType<RuntimeRoadTile>()
            .Select(static tile => new TownRecord.Tile(tile.Object.Name, tile.LeftBottom.X, tile.LeftBottom.Y, tile.QuarterTurns))
            .OrderBy(static tile => (tile.X, tile.Y));
        return new([.. tiles], Quarter.runtimeSegment.Placed);
    }

    static string Write(TownRecord town) => JsonSerializer.Serialize(town, JsonSerializerOptions.Strict);

    /// <exception cref="FormatException">The town has unknown tiles, or two at the same place.</exception>
    TownRecord Read(string text)
    {
        var town = JsonSerializer.Deserialize<TownRecord>(text, JsonSerializerOptions.Strict)
            ?? throw new FormatException("it holds no town");
        var taken = Grid.data.Keys.ToHashSet();
        foreach (var tile in town.Tiles)
        {
            if (!templates.ContainsKey(tile.Kind) || tile.Turns is < 0 or > 3)
                throw new FormatException($"{tile} is unknown");
            foreach (var cell in SizeOf(tile).From(new(tile.X, tile.Y)))
                if (!Placer.gridBoundsBase.IsAvailable(cell) || !taken.Add(cell))
                    throw new FormatException($"{tile} has no room");
        }
        return town;
    }
}
