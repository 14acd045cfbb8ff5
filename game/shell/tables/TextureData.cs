/*
 * Holds the images in arrays and finds them by kind in dictionaries, which
 * DefinitionLookups.AddTextures fills from the arrays. A later change to an array doesn't reach
 * the dictionaries.
 */
namespace Streethaul.Shell;

public sealed class TextureData
{
    public Sprite?[] cargoIcons = []; // in the order of eCargoType
    public Sprite?[] uiIcons = []; // in the order of eIconType
    public Sprite?[] truckPaintIcons = []; // in the order of eTruckPaint

    public static Dictionary<eIconType, Sprite?> IconLookupByType => DefinitionLookups.Current.Icons;
    public static Dictionary<eTruckPaint, Sprite?> paintIconLookupByType => DefinitionLookups.Current.PaintIcons;
    public static Dictionary<eCargoType, Sprite?> cargoIconLookupByType => DefinitionLookups.Current.CargoIcons;

    /// <summary>
    /// Null means that the tables aren't filled yet or that the kind has no image.
    /// </summary>
    public static Sprite? Texture_GetIconSprite(eIconType type) => IconLookupByType.GetValueOrDefault(type);
    public static Sprite? Texture_GetPaintSprite(eTruckPaint paint) => paintIconLookupByType.GetValueOrDefault(paint);
    public static Sprite? Texture_GetCargoSprite(eCargoType cargo) => cargoIconLookupByType.GetValueOrDefault(cargo);
}
