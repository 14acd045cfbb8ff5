using Streethaul.VectorTiles;

namespace Streethaul.Tools;

/// <summary>How a line is drawn. Widths are in tile units; one is about 60 cm.</summary>
readonly record struct LineLook(Paint Colour, float Width, bool HasBorder = false);

/// <summary>The colours and widths of everything on a map. Streets that exist in the game are white or yellow and have a border.</summary>
static class MapColours
{
    public static readonly Paint Land = 0xECE8DF, StreetBorder = 0x9C9488, Route = 0xD8432B;

    public static Paint? Area(TileFeature feature) => (feature.Layer.Name, feature["class"].AsText) switch
    {
        ("water", _) => 0x9CC4DC,
        ("landcover", "wood") => 0xA9C795,
        ("landcover", "farmland") => 0xE5DDB4,
        ("landcover", _) => 0xC6DBAE,
        ("landuse", "residential") => 0xE3DED3,
        ("landuse", "industrial" or "railway" or "garages" or "quarry") => 0xDDD3D6,
        ("landuse", "commercial" or "retail") => 0xEBD9CE,
        ("landuse", "cemetery" or "pitch" or "playground" or "stadium" or "track") => 0xBBD3A6,
        ("landuse", _) => 0xE9E1C8,
        ("building", _) => 0xC2B5A5,
        ("transportation", _) => 0xD5CFC5,
        _ => null,
    };

    public static LineLook? Line(TileFeature feature) => (feature.Layer.Name, feature["class"].AsText) switch
    {
        ("boundary", _) => new(0xA58BB5, 6),
        ("transportation", "rail" or "transit") => new(0x7A7A82, 6),
        ("transportation", "service") => new(0xFFFFFF, 10, true),
        ("transportation", "minor" or "residential") => new(0xFFFFFF, 18, true),
        ("transportation", "tertiary") => new(0xFFFFFF, 26, true),
        ("transportation", "secondary") => new(0xFBE9A6, 32, true),
        ("transportation", "primary") => new(0xF7CF74, 40, true),
        ("transportation", _) => new(0xB49F8C, 4),
        _ => null,
    };
}
