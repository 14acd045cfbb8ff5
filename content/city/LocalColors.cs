using Streethaul.Tiles;

namespace Streethaul.Content;

/// <summary>
/// Gives houses and ground the colours of the <see cref="Climate"/>, as soon as it is known which part of the world the map shows.
/// </summary>
public sealed class LocalColors : SceneComponent
{
    protected override void EachFrame()
    {
        if (!TileData.IsReferencePointSet)
            return;
        var walls = Climate.OfMap.Walls;
        var ground = Climate.OfMap.Ground;
        foreach (var houses in (ReadOnlySpan<Material>)
        [
            CityMaterials.ShortBuilding,
            CityMaterials.MediumBuilding,
            CityMaterials.HighBuilding
        ])
            houses.SetColor("_CityTint", walls);
        CityMaterials.Ground.SetColor("_Color", ground);
        CityMaterials.Ground.SetColor("_BorderColor", ground);
        Enabled = false;
    }
}
