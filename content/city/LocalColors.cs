using Streethaul.Tiles;

namespace Streethaul.Content;

/// <summary>Paints houses and ground as it is usual where the city lies: pale stone in dry grass far from the equator, warm plaster in green nearer to it.</summary>
public sealed class LocalColors : SceneComponent
{
    const double ColdFrom = 45;

    static readonly (Color Walls, Color Ground) cold = (Color.Hex("e4dfd2"), Color.Hex("839f5a")), warm = (Color.Hex("ecc9a4"), Color.Hex("76a058"));

    protected override void EachFrame()
    {
        if (!TileData.IsReferencePointSet) return;
        var (walls, ground) = Math.Abs(TileData.Origin.ToCoordinate(Vector3.Zero).x) > ColdFrom ? cold : warm;
        foreach (var houses in (ReadOnlySpan<Material>)[CityMaterials.ShortBuilding, CityMaterials.MediumBuilding, CityMaterials.HighBuilding])
            houses.SetColor("_CityTint", walls);
        CityMaterials.Ground.SetColor("_Color", ground);
        CityMaterials.Ground.SetColor("_BorderColor", ground);
        Enabled = false;
    }
}
