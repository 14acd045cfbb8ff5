/*
 * Packs small layers into a vector tile, reads it back and checks the GeoJSON made from it. One
 * test compares the text character by character, the other only the type and the nesting of the
 * coordinates. Write and Layer build the input for both.
 */
using System.Text.Json;
using Streethaul.Tiles;
using Streethaul.VectorTiles;
using Xunit;

namespace Streethaul.Tests;

public class GeoJsonTest
{
    const string Start = """{"type":"FeatureCollection","features":[""";
    /// <summary>
    /// Write uses zoom 0, where one tile covers the world: a is its north-west corner at -180,
    /// 85.05 and b its middle at 0, 0.
    /// </summary>
    static readonly TilePoint a = new(0, 0), b = new(2048, 2048), c = new(4096, 1024);

    static string Write(params LayerWriter[] layers) =>
        MapboxToGeoJsonOptimized.ToGeoJson(VectorTile.Read(TileWriter.Write(layers)), 0, 0, 0, 0);

    static LayerWriter Layer(string name, GeometryType type, ulong id, Dictionary<string, TileValue> tags, params TilePoint[][] parts)
    {
        var layer = new LayerWriter(name);
        layer.Add(id, type, tags, parts);
        return layer;
    }

    [Fact]
    public void A_tile_is_written_as_exactly_this_text()
    {
        var street = Layer("transportation", GeometryType.LineString, 42, new() { ["class"] = "primary" }, [a, b]);
        Assert.Equal(
            Start + """{"type":"Feature","geometry":{"type":"LineString","coordinates":[[-180,85.0511287798066],[0,0]]},"""
            + """
            "properties":{"id":42,"lyr":"transportation","class":"primary"}}]}
            """, Write(street));

        var odd = Layer(
            "odd",
            GeometryType.Point,
            ulong.MaxValue,
            new() { ["say \"\\"] = "a/b\tö\u0008", ["n"] = 0.00005, ["f"] = 0.1f, ["yes"] = true },
            [b]);
        // The expected text is a raw literal, so its \t is a backslash and a letter, while the tag
        // holds a real tab. Numbers and booleans are expected as quoted .NET text, but the id as a
        // bare number with all its digits.
        Assert.EndsWith(
            """properties":{"id":18446744073709551615,"lyr":"odd","say \"\\":"a/b\tö\u0008","n":"5E-05","f":"0.1","yes":"True"}}]}""",
            Write(odd));

        // A "poi" layer is left out entirely, leaving an empty collection, while "POI" is kept:
        // the name is compared by case.
        Assert.Equal(Start + "]}", Write(Layer("poi", GeometryType.Point, 1, [], [b])));
        Assert.NotEqual(Start + "]}", Write(Layer("POI", GeometryType.Point, 1, [], [b])));
    }

    [Fact]
    public void Every_geometry_has_its_own_nesting()
    {
        // In this order the ring's shoelace sum is positive (4096 * 2048 - 2048 * 1024), which
        // marks an outer ring in vector tiles. Two of them are therefore two polygons, not one
        // with a hole.
        TilePoint[] ring = [a, c, b, a];
        (GeometryType Type, TilePoint[][] Parts, string Name, string Shape)[] cases =
        [
            (GeometryType.Point, [[b]], "Point", "nn"),
            (GeometryType.Point, [[a], [b]], "MultiPoint", "[nn][nn]"),
            (GeometryType.LineString, [[a, b]], "LineString", "[nn][nn]"),
            (GeometryType.LineString, [[a, b], [b, c]], "MultiLineString", "[[nn][nn]][[nn][nn]]"),
            (GeometryType.Polygon, [ring], "Polygon", "[[nn][nn][nn][nn]]"),
            (GeometryType.Polygon, [ring, ring], "MultiPolygon", "[[[nn][nn][nn][nn]][[nn][nn][nn][nn]]]"),
        ];
        foreach (var (type, parts, name, shape) in cases)
        {
            using var document = JsonDocument.Parse(Write(Layer("x", type, 1, [], parts)));
            var geometry = document.RootElement.GetProperty("features")[0].GetProperty("geometry");
            Assert.Equal(
                (name, shape),
                (
                    geometry.GetProperty("type").GetString(),
                    string.Concat(geometry.GetProperty("coordinates").EnumerateArray().Select(Nesting))));
        }
    }

    /// <summary>
    /// Turns numbers into n and arrays into brackets. The caller joins the items of the outermost
    /// array, so its own brackets are missing: a single point gives "nn".
    /// </summary>
    static string Nesting(JsonElement e) =>
        e.ValueKind == JsonValueKind.Array ? $"[{string.Concat(e.EnumerateArray().Select(Nesting))}]" : "n";
}
