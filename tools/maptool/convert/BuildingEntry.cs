/*
 * Makes the map entry of a building from its tags and ground area, with heights in whole metres
 * and a colour if a usable one is given. The height comes from the first source available: a
 * measured height, the number of storeys, or a guess from the building's type and area.
 */
namespace Streethaul.Tools;

/// <summary>Determines the height and colour of a building. If the source map has no height, it is estimated.</summary>
static class BuildingEntry
{
    /// <summary>
    /// Metres for each storey. Three storeys give 10.98, rounded to 11.
    /// </summary>
    const double StoreyHeight = 3.66;

    public static MapEntry Of(OsmTags tags, string building, double area)
    {
        // A missing level makes the product null, so the bottom falls back to 0. Level 2 gives
        // 7.32, rounded to 7.
        var bottom = tags.Metres("min_height") ?? tags.Metres("building:min_level") * StoreyHeight ?? 0;
        var entry = new MapEntry(
            "building",
            new() { ["render_height"] = Height(tags, building, area), ["render_min_height"] = (int)Math.Round(bottom) });
        if (Colour(tags["building:colour"]) is { } colour)
            entry.Tags["colour"] = colour;
        return entry;
    }

    /// <summary>
    /// The lower limits keep a building visible above the ground: a height of 0.2 becomes 1, and 0
    /// storeys become 3 metres.
    /// </summary>
    static int Height(OsmTags tags, string building, double area)
    {
        if (tags.Metres("height") is { } height)
            return Math.Max(1, (int)Math.Round(height));
        if (tags.Metres("building:levels") is { } storeys)
            return Math.Max(3, (int)Math.Round(storeys * StoreyHeight));
        return (int)Math.Round(UsualStoreys(building, area) * StoreyHeight);
    }

    /// <summary>
    /// An untyped building of 600 m² gets 4 storeys, thus 15 metres. From 3000 m² on it gets only
    /// 3.
    /// </summary>
    static int UsualStoreys(string building, double area) => building switch
    {
        "garage" or "garages" or "shed" or "roof" or "kiosk" => 1,
        "industrial" or "warehouse" or "retail" => 2,
        "apartments" or "hospital" or "university" or "office" => 5,
        _ => area < 220 ? 1 : area < 500 ? 2 : area < 900 ? 4 : area < 3000 ? 5 : 3,
    };

    /// <summary>
    /// An unknown name or malformed code gives null, and then the entry has no colour tag.
    /// </summary>
    static string? Colour(string? colour) => colour switch
    {
        null => null,
        "white" => "#FFFFFF",
        "grey" or "gray" => "#808080",
        "red" => "#B03A2E",
        "brown" => "#8B5A2B",
        "yellow" => "#F2D16B",
        "blue" => "#4A6FA5",
        "green" => "#6B8E5A",
        "orange" => "#D98B4A",
        "beige" => "#F5F5DC",
        "black" => "#303030",
        _ => colour.Length == 7 && colour[0] == '#' && colour.Skip(1).All(Uri.IsHexDigit) ? colour.ToUpperInvariant() : null,
    };
}
