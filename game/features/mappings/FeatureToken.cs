/*
 * Reads layer, geometry, ids, texts and positions from a GeoJSON feature. Most readers look up
 * their value through Member, which gives an undefined element when the name is missing, and then
 * test its ValueKind, so absence becomes false, null or 0. Coordinates has no such fallback and
 * throws when the geometry is missing.
 */
using System.Numerics;
using System.Text.Json;

namespace Streethaul.Features;

/// <summary>Reads one feature of a tile's GeoJSON text. All properties but the id are texts.</summary>
static class FeatureToken
{
    /// <summary>
    /// Its ValueKind is Undefined, and reading a value from it throws, so callers check the kind
    /// first.
    /// </summary>
    static readonly JsonElement nothing = default;

    static JsonElement Member(this JsonElement token, string group, string name) =>
        token.TryGetProperty(group, out var members) && members.TryGetProperty(name, out var member) ? member : nothing;

    /// <summary>
    /// The kind is checked first because ValueEquals throws on a number or an object. It compares
    /// without creating a string.
    /// </summary>
    public static bool IsInLayer(this JsonElement token, string layer) =>
        token.Member("properties", "lyr") is { ValueKind: JsonValueKind.String } found && found.ValueEquals(layer);

    public static string? GeometryType(this JsonElement token) => token.Member("geometry", "type") is { ValueKind: JsonValueKind.String } type ? type.GetString() : null;

    public static JsonElement Coordinates(this JsonElement token) => token.GetProperty("geometry").GetProperty("coordinates");

    /// <summary>None when the feature has no such property.</summary>
    public static string? Text(this JsonElement token, string property)
    {
        var found = token.Member("properties", property);
        // Other kinds give their JSON text: the number 12 becomes "12", and true becomes "true".
        return found.ValueKind switch
        {
            JsonValueKind.Undefined or JsonValueKind.Null => null,
            JsonValueKind.String => found.GetString(),
            _ => found.GetRawText(),
        };
    }

    /// <exception cref="FormatException">The id doesn't fit into 32 bits.</exception>
    public static int Id(this JsonElement token) => token.Member("properties", "id") is { ValueKind: JsonValueKind.Number } id ? id.GetInt32() : 0;

    /// <summary>
    /// Takes ids such as 3000000000, at which Id throws. A result of 0 can also mean that the id is
    /// missing or isn't a number.
    /// </summary>
    public static long LongId(this JsonElement token) => token.Member("properties", "id") is { ValueKind: JsonValueKind.Number } id ? id.GetInt64() : 0;

    /// <summary>A position is longitude, latitude; the result latitude, longitude.</summary>
    public static Vector2d Coordinate(JsonElement position) => new(position[1].GetDouble(), position[0].GetDouble());

    /// <summary>
    /// Keeps the order and each position, including the repeated last one of a ring.
    /// </summary>
    public static Vector3[] ScenePoints(JsonElement positions, SceneOrigin origin)
    {
        var points = new Vector3[positions.GetArrayLength()];
        var i = 0;
        foreach (var position in positions.EnumerateArray()) points[i++] = origin.ToScene(Coordinate(position));
        return points;
    }
}
