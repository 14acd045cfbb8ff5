/*
 * Turns the tags of one area into map entries, tested in the order building, bridge, water, land
 * cover, land use. A building or water ends the search, whereas a bridge, land cover and land use
 * can all come from the same area. CityConverter adds the same shape once for each entry, so an
 * area without known tags leaves nothing on the map.
 */
namespace Streethaul.Tools;

/// <summary>Converts areas of the source map to buildings, bridges, water, land cover and land use.</summary>
static class AreaEntries
{
    /// <param name="area">Size of the area in square metres.</param>
    public static IEnumerable<MapEntry> Of(OsmTags tags, double area)
    {
        // The value "no" means that there is no building, so such an area goes on to the other
        // tests.
        if (tags["building"] is { } building and not "no")
        {
            yield return BuildingEntry.Of(tags, building, area);
            yield break;
        }
        // The search goes on after a bridge, so its area can also get land cover or land use.
        if (tags["man_made"] == "bridge")
            yield return new("transportation", new() { ["class"] = "bridge", ["subclass"] = "bridge", ["brunnel"] = "bridge" });
        // Water must come before land cover and land use, and it ends the search. Otherwise the
        // same surface could be drawn as both water and land.
        if (IsWater(tags))
        {
            yield return new("water", new() { ["class"] = WaterClass(tags, area) });
            yield break;
        }
        // The first tag present among natural, landuse and leisure decides, even if its value is
        // unknown: natural=cliff with landuse=grass gives no land cover.
        if (LandCover(tags) is { } cover)
            yield return new("landcover", new() { ["class"] = cover.Class, ["subclass"] = cover.Subclass });
        if (LandUse(tags) is { } use)
            yield return new("landuse", new() { ["class"] = use });
    }

    static bool IsWater(OsmTags tags) =>
        tags["natural"] == "water" || tags["waterway"] is "riverbank" or "dock" || tags["landuse"] is "reservoir" or "basin"
            || tags["leisure"] == "swimming_pool";

    /// <summary>
    /// Without other hints, the size decides: a reservoir of 4000 m² becomes a pond, one of 6000 m²
    /// a lake. A basin is a pond at any size.
    /// </summary>
    static string WaterClass(OsmTags tags, double area)
    {
        var water = tags["water"];
        if (tags["leisure"] == "swimming_pool")
            return "swimming_pool";
        // The name counts only if there is no water tag. A dock has a waterway tag, so it becomes
        // a river too.
        if (tags["waterway"] != null || water is "river" or "canal" or "stream" || water == null && IsRiver(tags["name"]))
            return "river";
        return tags["landuse"] == "basin" || water is "pond" or "basin" || area < 5000 ? "pond" : "lake";
    }

    static bool IsRiver(string? name) =>
        name != null
        && (name.Contains("река")
            || name.Contains("Есиль")
            || name.Contains("Ишим")
            || name.StartsWith("Río ")
            || name.StartsWith("Arroyo "));

    // The game has only wood, grass and farmland. Wetland and sand are converted to scrub, which is a kind of grass.
    static (string Class, string Subclass)? LandCover(OsmTags tags) => (tags["natural"] ?? tags["landuse"] ?? tags["leisure"]) switch
    {
        "wood" => ("wood", "wood"),
        "forest" => ("wood", "forest"),
        "scrub" or "heath" or "fell" or "wetland" or "beach" or "sand" => ("grass", "scrub"),
        "grass" or "grassland" or "meadow" or "village_green" or "greenfield" or "park" or "common" or "cemetery" => ("grass", "grass"),
        "recreation_ground" or "golf_course" => ("grass", "recreation_ground"),
        "garden" => ("grass", "garden"),
        "farmland" or "orchard" or "vineyard" or "allotments" or "plant_nursery" => ("farmland", tags["landuse"] ?? "farmland"),
        _ => null,
    };

    /// <summary>
    /// Gives at most one use, and the more specific tags win: a school with landuse=residential
    /// becomes "school". A cemetery appears here and also as grass in LandCover.
    /// </summary>
    static string? LandUse(OsmTags tags)
    {
        if (tags["amenity"] is "university" or "school" or "kindergarten" or "college" or "bus_station" or "hospital" or "library")
            return tags["amenity"];
        if (tags["leisure"] is "stadium" or "track" or "pitch" or "playground")
            return tags["leisure"];
        if (tags["tourism"] == "theme_park")
            return "theme_park";
        return tags["landuse"] is "residential"
            or "industrial"
            or "commercial"
            or "retail"
            or "military"
            or "railway"
            or "cemetery"
            or "garages"
            or "quarry"
            ? tags["landuse"] : null;
    }
}
