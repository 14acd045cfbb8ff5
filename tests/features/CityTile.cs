/*
 * Turns a stored vector tile into the GeoJSON features and the registered tile that a mapping
 * needs. The constructor does the loading, and a mapping then picks its relevant features from the
 * parsed document and collects them for that tile.
 */
using System.Text.Json;
using Streethaul.Features;
using Streethaul.Tiles;
using Streethaul.VectorTiles;

namespace Streethaul.Tests.Features;

/// <summary>A tile of the built-in cities as the mappings get it. Needs a running host.</summary>
public sealed class CityTile : IDisposable
{
    public static readonly string Densest = "montevideo/14/5635/9887.pbf";

    readonly JsonDocument document;
    readonly JsonElement[] features;

    /// <summary>Takes the path below the folder of the cities.</summary>
    public CityTile(string path)
    {
        // The city folder may not contain a dot: "montevideo/14/5635/9887.pbf" splits so that 5635
        // is column and 9887 row. The 14 is not read.
        var numbers = path.Split('/', '.');
        var (column, row) = (int.Parse(numbers[2]), int.Parse(numbers[3]));
        var bytes = File.ReadAllBytes(Path.Combine(AppContext.BaseDirectory, "cities", path));
        GeoJson = MapboxToGeoJsonOptimized.ToGeoJson(VectorTile.Read(bytes, path), MappingConstants.ZOOM_LEVEL, (ulong)column, (ulong)row, 0);
        document = JsonDocument.Parse(GeoJson);
        features = [.. document.RootElement.GetProperty("features").EnumerateArray()];
        Tile = new Tile(column, row, SceneOrigin.TileCenter(column, row));
        TileData.Instance.AddTileData(Tile.TileID, Tile);
    }

    public string GeoJson { get; }
    public Tile Tile { get; }

    public IReadOnlyList<Feature> Map(IMapping mapping) => mapping.CollectFeatures([.. features.Where(mapping.IsRelevantFeature)], Tile);

    /// <summary>
    /// The features read from this document, so mapping has to be finished before.
    /// </summary>
    public void Dispose() => document.Dispose();
}
