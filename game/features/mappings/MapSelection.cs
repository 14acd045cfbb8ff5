using System.Text.Json;

namespace Streethaul.Features;

/// <summary>Which features of a tile a mapping takes. No list of classes or subclasses stands for any.</summary>
public sealed record MapSelection(string Layer, string[] GeometryTypes, string[]? Classes = null, string[]? Subclasses = null)
{
    public static readonly string[]
        Points = ["Point", "MultiPoint"],
        Lines = ["LineString", "MultiLineString"],
        Areas = ["Polygon", "MultiPolygon"];

    /// <summary>PERF: every mapping asks this of every feature of a tile, so the layer comes first and no text is copied.</summary>
    public bool Accepts(JsonElement token) =>
        token.TryGetProperty("properties", out var properties)
        && properties.TryGetProperty("lyr", out var layer)
        && layer.ValueEquals(Layer)
        && token.TryGetProperty("geometry", out var geometry)
        && Has(geometry, "type", GeometryTypes)
        && (Classes is null || Has(properties, "class", Classes))
        && (Subclasses is null || Has(properties, "subclass", Subclasses));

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
