using System.Numerics;
using System.Text.Json;
using Streethaul.Splines;

namespace Streethaul.Tiles;

/// <summary>Writes the final street lines of each tile to a file of its own, and draws the lines of one such file.</summary>
public sealed class PackRoadData : SceneComponent
{
    static readonly JsonSerializerOptions indented = new() { WriteIndented = true };

    public string folder = ".";

    /// <summary>Number of the file to load. Files are numbered from 0 in the order in which the tiles were written.</summary>
    public int index;
    public AllRoads? savedRoads;

    string PathOf(int tile) => $"{folder}/roadData{tile}.json";

    public void Create()
    {
        var written = 0;
        TileData.ForAllTiles((Tile tile) =>
        {
            savedRoads = new AllRoads { allRoads = (tile.GetFeatures<Line>(Line.FinalizedSlot) ?? []).ConvertAll(Pack) };
            File.WriteAllText(PathOf(written++), JsonSerializer.Serialize(savedRoads, indented));
        });
    }

    static PackedRoad Pack(Line line) => new()
    {
        roadX = [.. line.featureWorldPoints.Select(p => p.X)],
        roadZ = [.. line.featureWorldPoints.Select(p => p.Z)],
    };

    public void Load()
    {
        var path = PathOf(index);
        if (File.Exists(path))
            savedRoads = AllRoads.Read(path, areBuilt: false);
        Log.Info(File.Exists(path) ? $"Data loaded from {path}" : "Save file not found!");
    }

    public void Unload() => savedRoads = null;

    protected override void EachFrame() => savedRoads?.Draw(Color.White);
}
