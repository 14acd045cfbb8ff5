using Streethaul.Visual;

namespace Streethaul.Content;

/// <summary>
/// Sets how far one can see through the fog of a streamed city. The fog hides the edge up to which the city is built. With a higher
/// graphics quality that edge lies farther away.
/// </summary>
public sealed class CityFog : SceneComponent
{
    /// <summary>Metres at which the fog begins.</summary>
    const float Start = 40;

    /// <summary>Metres at which the fog of a city that is always drawn whole begins, and at which it hides everything.</summary>
    const float StartOfWholeCity = 110, EndOfWholeCity = 750;

    public Sun Sun = null!;

    /// <param name="isStreamed">Whether the city is built around the player, so that it has an edge to hide.</param>
    public static void Add(SceneObject light, Sun sun, bool isStreamed)
    {
        sun.FogStart = isStreamed ? Start : StartOfWholeCity;
        if (isStreamed)
            light.Add<CityFog>(f => f.Sun = sun);
        else
            sun.FogEnd = EndOfWholeCity;
    }

    protected override void EachFrame() =>
        Sun.FogEnd = CityRecords.Tiles.BuildingDistance + TileConfiguration.Reach(FeatureProximityVisualizationManager.ReferenceAhead);
}
