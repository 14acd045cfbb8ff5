/*
 * Checks that clearing the tile data also removes everything drawn from it. The test builds its
 * own city instead of sharing one, because it empties that city. It first adds a complete tile
 * with a second manager, which borrows the pools and the centre of the city's own manager.
 */
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Tiles;
using Streethaul.Visual;
using Xunit;

namespace Streethaul.Tests.Visual;

public class CityLeftBehindTest : IDisposable
{
    readonly BuiltCity city = new();

    public void Dispose() => city.Dispose();

    /// <summary>Shows one complete tile beside the city that is loaded around the truck.</summary>
    void ShowWholeTile(string id)
    {
        var o = city.Host.ActiveScene!.Create("Place");
        o.Add<TileVisualizationManager>(m => (m.pools, m.configuration, m.tileConfiguration, m.visualizerTransform) =
            (city.Manager.pools, CityRecords.Look, CityRecords.Tiles, city.Manager.visualizerTransform))
                .Visualize([id], eTileRoutine.StandardVisualization, null);
        // Visualize only starts the work, so frames are stepped until the tile is registered, 2000
        // at most.
        for (var frame = 0; frame < 2000 && !TileData.Instance.HasTileVisualization(id); frame++)
            city.Host.Step(1 / 60f);
    }

    [Fact]
    public void Nothing_is_left_when_the_map_is_removed()
    {
        string[] kinds = ["Building", "Road", "Grass", "JunctionT", "Birch", "Lamp", "MinimapBuildings", "MinimapRoads"];
        var id = "";
        TileData.ForAllReadyTiles(tile => id = tile.TileID);
        ShowWholeTile(id);
        // Without these two checks the empty results below would prove nothing.
        Assert.NotEmpty(city.Shown("MinimapRoads"));
        Assert.NotEmpty(city.Shown("Building"));

        TileData.Instance.ClearTileData();
        Assert.Empty(city.Shown(kinds));
        Assert.Empty(city.Manager.RoadSideVisualizer.GetSpawnedTransforms());
    }
}
