/*
 * Saves the street lines of the loaded tiles as JSON and draws them again as flat white lines.
 * Create writes the files, Load reads the one chosen by index into savedRoads, and EachFrame draws
 * what savedRoads holds until Unload clears it.
 */
using System.Numerics;
using System.Text.Json;

namespace Streethaul.Tiles;

/// <summary>Writes the finished street lines of every tile to a file each, and draws those of one file.</summary>
public sealed class PackRoadData : SceneComponent
{
    public sealed record PackedRoad(List<float> roadX, List<float> roadZ);
    public sealed record AllRoads(List<PackedRoad> allRoads);

    static readonly JsonSerializerOptions indented = new() { WriteIndented = true };

    public string folder = ".";

    /// <summary>The file to load, in the order in which the tiles were written.</summary>
    public int index;
    public AllRoads? savedRoads;

    string PathOf(int tile) => $"{folder}/roadData{tile}.json";

    public void Create()
    {
        var written = 0;
        TileData.ForAllTiles((Tile tile) =>
        {
            // A tile without finished lines still gets a file with an empty list, so the numbers
            // keep step with the tiles. Afterwards savedRoads holds the last tile's roads.
            savedRoads = new AllRoads((tile.GetFeatures<Line>(Line.FinalizedSlot) ?? []).ConvertAll(Pack));
            File.WriteAllText(PathOf(written++), JsonSerializer.Serialize(savedRoads, indented));
        });
    }

    /// <summary>
    /// The same position in both lists belongs to one point; the height is dropped.
    /// </summary>
    static PackedRoad Pack(Line line) => new([.. line.featureWorldPoints.Select(p => p.X)], [.. line.featureWorldPoints.Select(p => p.Z)]);

    public void Load()
    {
        // If the file is missing, savedRoads keeps what it had.
        var path = PathOf(index);
        if (File.Exists(path))
            savedRoads = JsonSerializer.Deserialize<AllRoads>(File.ReadAllText(path));
        Log.Info(File.Exists(path) ? $"Data loaded from {path}" : "Save file not found!");
    }

    public void Unload() => savedRoads = null;

    protected override void EachFrame()
    {
        if (!DebugDraw.IsOn || savedRoads is null)
            return;
        // Joins each point to the one before it: 4 points give 3 lines, a single point none.
        foreach (var (x, z) in savedRoads.allRoads)
            for (var i = 1; i < x.Count; i++)
                DebugDraw.Line(new Vector3(x[i - 1], 0, z[i - 1]), new Vector3(x[i], 0, z[i]), Color.White);
    }
}
