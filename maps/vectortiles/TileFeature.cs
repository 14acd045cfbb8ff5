namespace Streethaul.VectorTiles;

public enum GeometryType { Unknown, Point, LineString, Polygon }

/// <summary>One feature of a layer. It only refers to the layer's arrays, so it needs no memory of its own.</summary>
public readonly struct TileFeature
{
    readonly TileLayer layer;
    readonly int index;

    internal TileFeature(TileLayer layer, int index)
    {
        this.layer = layer;
        this.index = index;
    }

    public TileLayer Layer => layer;
    public ulong Id => layer.Records[index].Id;
    public GeometryType Type => layer.Records[index].Type;

    /// <summary>
    /// Pairs of indexes, one pair for each property: the first one into the layer's <see cref="TileLayer.Keys"/>, the second one into its
    /// <see cref="TileLayer.Values"/>.
    /// </summary>
    public ReadOnlySpan<int> Tags
    {
        get
        {
            ref readonly var record = ref layer.Records[index];
            return layer.Tags.AsSpan(record.FirstTag, record.TagCount);
        }
    }

    public TileGeometry Geometry
    {
        get
        {
            ref readonly var record = ref layer.Records[index];
            return new(layer.Points, layer.PartEnds.AsSpan(record.FirstPart, record.PartCount), record.FirstPoint);
        }
    }

    /// <summary>The value of a property. Its kind is <see cref="TileValueKind.Absent"/> if the feature doesn't have the property.</summary>
    public TileValue this[string key]
    {
        get
        {
            var tags = Tags;
            for (var i = 0; i < tags.Length; i += 2)
                if (layer.Keys[tags[i]] == key)
                    return layer.Values[tags[i + 1]];
            return default;
        }
    }
}
