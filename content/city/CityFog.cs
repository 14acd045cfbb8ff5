using Streethaul.Visual;

namespace Streethaul.Content;

/// <summary>
/// Sets how far one can see through the fog of the map's city, which is built around the player. The fog hides the edge up to which the
/// city is built. With a higher graphics quality that edge lies farther away. The fog of a town never changes.
/// </summary>
public sealed class CityFog : SceneComponent
{
    /// <summary>Metres at which the fog of the map's city begins.</summary>
    const float Start = 40;

    /// <summary>Metres at which the fog of a town begins.</summary>
    const float StartInTown = 250;

    /// <summary>Metres at which the fog of a town hides nearly everything.</summary>
    const float EndInTown = 1500;

    public Sun Sun = null!;

    /// <param name="isStreamed">True for the map's city, false for a town, which has no edge to hide.</param>
    public static void Add(SceneObject light, Sun sun, bool isStreamed)
    {
        sun.FogStart = isStreamed ? Start : StartInTown;
        if (isStreamed)
            light.Add<CityFog>(f => f.Sun = sun);
        else
            sun.FogEnd = EndInTown;
    }

    protected override void EachFrame() =>
        Sun.FogEnd = CityRecords.Tiles.BuildingDistance + TileConfiguration.Reach(FeatureProximityVisualizationManager.ReferenceAhead);
}
