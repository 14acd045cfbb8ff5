using System.Globalization;
using System.Numerics;
using System.Text.Json;

namespace Streethaul.Features;

/// <summary>
/// Reads one GeoJSON feature of a tile. All its properties are strings, except for the number "id". Positions are longitude and latitude.
/// </summary>
public readonly struct MapFeature(JsonElement token, SceneOrigin origin)
{
    readonly JsonElement properties = token.GetProperty("properties"), geometry = token.GetProperty("geometry");

    public string GeometryType => CommonTexts.Read(geometry.GetProperty("type"))!;
    public string Layer => Text("lyr", "");
    public JsonElement Coordinates => geometry.GetProperty("coordinates");

    /// <summary>
    /// The lower 32 bits of the id. Some map services use all 64 bits; ids only distinguish features, so the rest can be cut off.
    /// </summary>
    public int Id32 => unchecked((int)Id64);
    public long Id64 => properties.TryGetProperty("id", out var id) ? unchecked((long)id.GetUInt64()) : 0;

    public string? Text(string property) => properties.TryGetProperty(property, out var value) ? CommonTexts.Read(value) : null;

    public string Text(string property, string missing) => Text(property) ?? missing;

    /// <summary>Returns 0 when the property is missing.</summary>
    /// <exception cref="FormatException">The property's text isn't a whole number.</exception>
    public int Integer(string property) => Text(property) is { } text ? int.Parse(text, CultureInfo.InvariantCulture) : 0;

    public Vector3 Position(JsonElement position) => origin.ToScene(Coordinate(position));

    /// <summary>Converts a GeoJSON position to latitude and longitude.</summary>
    public static Vector2d Coordinate(JsonElement position) => new(position[1].GetDouble(), position[0].GetDouble());

    public Vector3[] Positions(JsonElement positions)
    {
        var result = new Vector3[positions.GetArrayLength()];
        var i = 0;
        foreach (var position in positions.EnumerateArray())
            result[i++] = Position(position);
        return result;
    }

    /// <summary>The corners of a ring. GeoJSON repeats the first position at the end; that one is left out.</summary>
    public Vector3[] Ring(JsonElement ring)
    {
        var points = Positions(ring);
        return points.Length > 1 && IsSame(ring[0], ring[points.Length - 1]) ? points[..^1] : points;
    }

    public List<Vector3[]> Rings(JsonElement ringList)
    {
        var rings = new List<Vector3[]>();
        foreach (var ring in ringList.EnumerateArray())
            rings.Add(Ring(ring));
        return rings;
    }

    static bool IsSame(JsonElement a, JsonElement b) => a[0].GetDouble() == b[0].GetDouble() && a[1].GetDouble() == b[1].GetDouble();

    /// <summary>The line of a street, or several lines if the street has several parts.</summary>
    public IEnumerable<JsonElement> Lines() => GeometryType == "LineString" ? [Coordinates] : Coordinates.EnumerateArray();

    /// <summary>Lists of rings: a single one for an area, or one for each part of a multi-part area.</summary>
    public IEnumerable<JsonElement> RingLists() => GeometryType switch
    {
        "Polygon" => [Coordinates],
        "MultiPolygon" => Coordinates.EnumerateArray(),
        _ => [],
    };
}
