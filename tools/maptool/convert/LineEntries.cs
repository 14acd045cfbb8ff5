/*
 * Turns the tags of one line into map entries: a road with its name, or else a railway, and in
 * addition a border. CityConverter calls it for lines and also for closed roads that were read as
 * areas, and adds the same geometry for each entry. Optional tags are left out of an entry if the
 * source gives no value.
 */
namespace Streethaul.Tools;

/// <summary>Converts lines of the source map to roads, street names, railways and borders.</summary>
static class LineEntries
{
    public static IEnumerable<MapEntry> Of(OsmTags tags)
    {
        // The line is only the outline of an area, so it gives no entry, not even a border.
        if (tags["area"] == "yes")
            yield break;
        // A highway of unknown kind has no road class, so the line can still become a railway.
        if (tags["highway"] is { } highway && RoadClass(highway) is { } road)
        {
            yield return Road(tags, highway, road);
            if (tags["name"] is { } name)
                yield return StreetName(tags, road, name);
        }
        else if (tags["railway"] is "rail" or "light_rail" or "narrow_gauge" or "tram" or "subway")
            yield return Rail(tags, tags["railway"]!);

        // Separate from the tests above, because a street or railway can also be a border. A
        // missing level becomes 0.
        if (tags["boundary"] == "administrative")
            yield return new(
                "boundary",
                new() { ["admin_level"] = tags.Int("admin_level") ?? 0, ["maritime"] = tags["maritime"] == "yes" ? 1 : 0 });
    }

    // The game doesn't use motorways from the map. But they are the widest streets of a city, so they are converted to primary roads.
    static string? RoadClass(string highway) => highway.Replace("_link", "") switch
    {
        "motorway" or "trunk" => "primary",
        "primary" or "secondary" or "tertiary" or "service" or "track" => highway.Replace("_link", ""),
        "residential" or "unclassified" or "living_street" or "road" => "minor",
        "pedestrian" or "footway" or "path" or "cycleway" or "steps" or "bridleway" => "path",
        _ => null,
    };

    static MapEntry Road(OsmTags tags, string highway, string road)
    {
        var entry = new MapEntry("transportation", new() { ["class"] = road });
        // The class joins footways, steps and cycleways, so the subclass keeps the kind.
        if (road == "path")
            entry.Tags["subclass"] = highway;
        // RoadClass removes "_link", so the ramp tag is what still tells a motorway_link from a
        // full primary road.
        if (highway.EndsWith("_link"))
            entry.Tags["ramp"] = 1;
        // Traffic in both directions gives 0 and no tag. For -1 the line keeps its direction and
        // the tag carries the sign.
        if (OneWay(tags) is var direction and not 0)
            entry.Tags["oneway"] = direction;
        if (Brunnel(tags) is { } brunnel)
            entry.Tags["brunnel"] = brunnel;
        if (tags.Int("layer") is { } layer)
            entry.Tags["layer"] = layer;
        if (road == "service" && tags["service"] is { } service)
            entry.Tags["service"] = service;
        // A surface that IsUnpaved doesn't list counts as paved, but without a surface tag nothing
        // is claimed.
        if (tags["surface"] is { } surface)
            entry.Tags["surface"] = IsUnpaved(surface) ? "unpaved" : "paved";
        return entry;
    }

    /// <summary>1 for a one-way street in the direction of the line, -1 against it, and 0 for traffic in both directions.</summary>
    static int OneWay(OsmTags tags) => tags["oneway"] switch
    {
        "yes" or "1" or "true" => 1,
        "-1" => -1,
        _ => tags["junction"] == "roundabout" ? 1 : 0,
    };

    /// <summary>
    /// If several apply, a bridge comes before a tunnel and a tunnel before a ford.
    /// </summary>
    static string? Brunnel(OsmTags tags) =>
        tags.Has("bridge") ? "bridge" : tags.Has("tunnel") ? "tunnel" : tags["ford"] == "yes" ? "ford" : null;

    static bool IsUnpaved(string surface) =>
        surface is "unpaved" or "dirt" or "earth" or "gravel" or "ground" or "grass" or "sand" or "compacted" or "fine_gravel" or "mud";

    static MapEntry StreetName(OsmTags tags, string road, string name)
    {
        var latin = LatinLetters.From(name);
        // The original name is kept beside the Latin one: "улица Абая" gives "ulitsa Abaya". An
        // English name from the source takes precedence, but only in name_en.
        var entry = new MapEntry("transportation_name",
            new() { ["class"] = road, ["name"] = name, ["name_en"] = tags["name:en"] ?? latin, ["name:latin"] = latin });
        if (tags["ref"] is { } number)
        {
            entry.Tags["ref"] = number;
            entry.Tags["ref_length"] = number.Length;
        }
        return entry;
    }

    static MapEntry Rail(OsmTags tags, string rail)
    {
        // Trams, subways and light rail share the class "transit", and the subclass keeps them
        // apart.
        var entry = new MapEntry(
            "transportation",
            new() { ["class"] = rail is "rail" or "narrow_gauge" ? "rail" : "transit", ["subclass"] = rail });
        if (Brunnel(tags) is { } brunnel)
            entry.Tags["brunnel"] = brunnel;
        if (tags["service"] is { } service)
            entry.Tags["service"] = service;
        return entry;
    }
}
