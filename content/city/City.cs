using Streethaul.Visual;

namespace Streethaul.Content;

/// <summary>The city of the map, built round whoever moves through it.</summary>
public static class City
{
    /// <summary>
    /// Shows what is near the player in every tile that the manager is told of: connect its Visualize and PostVisualize with
    /// whoever brings the tiles, and let that one use <see cref="CityRecords.Tiles"/>. Tiles that leave the store take their
    /// part of the city along by themselves.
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

    /// <summary>For a drive whose whole way is built beforehand.</summary>
    public static FullMapVisualizationManager AddPrepared(Scene scene)
    {
        var pools = AddPools(scene, CityRecords.Look);
        return pools.Object.Add<FullMapVisualizationManager>(m =>
        {
            m.pools = pools;
            m.proceduralConfiguration = CityRecords.Look;
        });
    }

    static VisualizationPools AddPools(Scene scene, VisualizationConfiguration look)
    {
        var city = scene.Create("City");
        city.Add<SignalsBlink>();
        city.Add<LocalColors>();
        return city.Add<VisualizationPools>(p =>
        {
            p.proceduralConfiguration = look;
            p.MakeParents();
        });
    }
}
