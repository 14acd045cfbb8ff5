using Streethaul.Visual;

namespace Streethaul.Content;

/// <summary>The city of the map, built round the player as the player moves.</summary>
public static class City
{
    /// <summary>
    /// Shows what is near the player. The returned manager must be told of every tile: connect its Visualize
    /// and PostVisualize to the source of the tiles, and let that source use <see cref="CityRecords.Tiles"/>.
    /// When a tile is removed from the tile data, its part of the city is removed too.
    /// </summary>
    public static FeatureProximityVisualizationManager Add(Scene scene, Transform player)
    {
        var pools = AddPools(scene, CityRecords.Look);
        return pools.Object.Add<FeatureProximityVisualizationManager>(m =>
        {
            m.pools = pools;
            m.tileConfiguration = CityRecords.Tiles;
            m.proceduralConfiguration = CityRecords.Look;
            m.visualizerTransform = scene.Create("City centre", player.Object).Transform;
            m.noRoadVisualization = true;
        });
    }

    /// <summary>Adds the city for a drive whose whole route is built beforehand.</summary>
    public static FullMapVisualizationManager AddPrepared(Scene scene, Transform player)
    {
        var pools = AddPools(scene, CityRecords.Look);
        return pools.Object.Add<FullMapVisualizationManager>(m =>
        {
            m.pools = pools;
            m.proceduralConfiguration = CityRecords.Look;
            m.player = player;
        });
    }

    static VisualizationPools AddPools(Scene scene, VisualizationConfiguration look)
    {
        var city = scene.Create("City");
        city.Add<SignalBlinking>();
        city.Add<LocalColors>();
        return city.Add<VisualizationPools>(p =>
        {
            p.proceduralConfiguration = look;
            p.MakeParents();
        });
    }
}
