using System.Globalization;
using Streethaul.VectorTiles;

namespace Streethaul.Tools;

/// <summary>The OpenStreetMap tags of one source feature.</summary>
sealed class OsmTags
{
    readonly Dictionary<string, string> tags = [];

    public OsmTags(TileFeature feature)
    {
        var pairs = feature.Tags;
        for (var i = 0; i < pairs.Length; i += 2)
            tags[feature.Layer.Keys[pairs[i]]] = feature.Layer.Values[pairs[i + 1]].ToString();
    }

    public string? this[string key] => tags.GetValueOrDefault(key);

    /// <summary>True if the tag exists and isn't "no", for example for "bridge".</summary>
    public bool Has(string key) => this[key] is not (null or "no");

    public int? Int(string key) => int.TryParse(this[key], CultureInfo.InvariantCulture, out var value) ? value : null;

    /// <summary>Reads a length in metres, such as "12", "12,5" or "12 m".</summary>
    public double? Metres(string key) =>
        this[key] is { } text && double.TryParse(text.Replace(',', '.').Split(' ', 'm')[0], CultureInfo.InvariantCulture, out var value)
            && value is >= 0 and < 600 ? value : null;
}
