using System.Text.Json;
using Streethaul.Features;
using Streethaul.Tiles;
using Streethaul.VectorTiles;

namespace Streethaul.Tests.Tiles;

/// <summary>A tile of the built-in cities that is built without frames and worker tasks, one stage after the other.</summary>
public sealed class CityTile(string path) : IDisposable
{
    public static string[] Paths { get; } =
        [.. Directory.GetFiles(Path.Combine(AppContext.BaseDirectory, "cities"), "*.pbf", SearchOption.AllDirectories).Order(StringComparer.Ordinal)];

    public static CityTile Densest => At(5635, 9887);
    public static CityTile At(int column, int row) => new(Paths.Single(p => p.EndsWith(Path.Combine($"{column}", $"{row}.pbf"))));

    static readonly TileConfiguration configuration = new();
    JsonDocument? document;
    JsonElement[] features = [];

    public int Column { get; } = int.Parse(Path.GetFileName(Path.GetDirectoryName(path))!);
    public int Row { get; } = int.Parse(Path.GetFileNameWithoutExtension(path));
    public byte[] Packed { get; } = System.IO.File.ReadAllBytes(path);
    public string Text { get; private set; } = "";
    public Tile Tile { get; private set; } = null!;

    public VectorTile Decode() => VectorTile.Read(Packed);
    public void WriteText() => Text = MapboxToGeoJsonOptimized.ToGeoJson(Decode(), 14, (ulong)Column, (ulong)Row, 0);

    public void Parse()
    {
        document?.Dispose();
        document = JsonDocument.Parse(Text);
        features = [.. document.RootElement.GetProperty("features").EnumerateArray()];
    }

    /// <summary>Files an empty tile; the first one of a game becomes its floating origin.</summary>
    public void File()
    {
        Tile = new Tile(Column, Row, SceneOrigin.TileCenter(Column, Row));
        TileData.Instance.AddTileData(Tile.TileID, Tile);
    }

    /// <summary>Ready for the mappings.</summary>
    public CityTile Open()
    {
        WriteText();
        Parse();
        File();
        return this;
    }

    public IReadOnlyList<Feature> Map(IMapping mapping) => mapping.CollectFeatures(Array.FindAll(features, mapping.IsRelevantFeature), Tile);

    /// <summary>Maps and files what came out.</summary>
    public void Collect(IMapping mapping) => mapping.CollectFeatures(Tile, Array.FindAll(features, mapping.IsRelevantFeature));

    public void Process(IProcessing step)
    {
        step.ProcessTile(Tile, configuration);
        lock (Tile) step.FinalizeProcessing(Tile);
    }

    /// <summary>The whole way from the file to the last group of steps.</summary>
    public CityTile Build(eTileRoutine kind = eTileRoutine.StandardVisualization)
    {
        Open();
        using var routine = TileRoutineOperations.GetRoutineData(kind).Clone();
        foreach (var mapping in routine.tileMappings) Collect(mapping);
        foreach (var step in routine.singlePassProcessingStepsLookup.Values.SelectMany(group => group)) Process(step);
        return this;
    }

    public void Dispose() => document?.Dispose();
}
