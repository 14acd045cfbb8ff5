namespace Streethaul.Shell;

public sealed class TextureData
{
    /// <summary>In the order of <see cref="eCargoType"/>, <see cref="eIconType"/> and <see cref="eTruckPaint"/>.</summary>
    public Texture?[] cargoIcons = [], uiIcons = [], truckPaintIcons = [];

    public static Dictionary<eIconType, Texture?> IconLookupByType => DefinitionLookups.Current.Icons;
    public static Dictionary<eTruckPaint, Texture?> paintIconLookupByType => DefinitionLookups.Current.PaintIcons;
    public static Dictionary<eCargoType, Texture?> cargoIconLookupByType => DefinitionLookups.Current.CargoIcons;

    public static Texture? Texture_GetIconSprite(eIconType type) => IconLookupByType.GetValueOrDefault(type);
    public static Texture? Texture_GetPaintSprite(eTruckPaint paint) => paintIconLookupByType.GetValueOrDefault(paint);
    public static Texture? Texture_GetCargoSprite(eCargoType cargo) => cargoIconLookupByType.GetValueOrDefault(cargo);
}
