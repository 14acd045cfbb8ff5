using System.Text.Json;

namespace Streethaul.Features;

/// <summary>Selects the features that a mapping converts. If <c>Classes</c> or <c>Subclasses</c> is null, any value is accepted.</summary>
public sealed record MapSelection(string Layer, string[] GeometryTypes, string[]? Classes = null, string[]? Subclasses = null)
{
    public static readonly string[]
        Points = ["Point", "MultiPoint"],
        Lines = ["LineString", "MultiLineString"],
        Areas = ["Polygon", "MultiPolygon"];

    /// <summary>
    /// PERF: every mapping calls this for every feature of a tile. So the layer, which excludes most, is checked first, and no string is
    /// created.
    /// </summary>
    public bool Accepts(JsonElement token) =>
        token.TryGetProperty("properties", out var properties)
        && IsInLayer(properties)
        && HasWantedGeometry(token)
        && IsOfWantedClass(properties);

    bool IsInLayer(JsonElement properties) => properties.TryGetProperty("lyr", out var layer) && layer.ValueEquals(Layer);
    bool HasWantedGeometry(JsonElement token) => token.TryGetProperty("geometry", out var geometry) && Has(geometry, "type", GeometryTypes);

    bool IsOfWantedClass(JsonElement properties) =>
        (Classes is null || Has(properties, "class", Classes)) && (Subclasses is null || Has(properties, "subclass", Subclasses));

    static bool Has(JsonElement parent, string name, string[] accepted)
    {
        if (!parent.TryGetProperty(name, out var value))
            return false;
        foreach (var text in accepted)
            if (value.ValueEquals(text))
                return true;
        return false;
    }
}
