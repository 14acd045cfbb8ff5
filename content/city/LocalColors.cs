using Streethaul.Tiles;

namespace Streethaul.Content;

/// <summary>Paints houses and ground as the <see cref="Climate"/> has them, once the map tells where it lies.</summary>
public sealed class LocalColors : SceneComponent
{
    protected override void EachFrame()
    {
        if (!TileData.IsReferencePointSet)
            return;
        var walls = Climate.Here.Walls;
        var ground = Climate.Here.Ground;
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
