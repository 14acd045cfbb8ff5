namespace Streethaul.VectorTiles;

/// <summary>
/// A decoded Mapbox Vector Tile (versions 1 and 2). Reading checks everything: what comes back can be walked without care.
/// </summary>
public sealed class VectorTile
{
    const uint LayerField = 3 << 3 | 2;
    const uint FirstExtensionField = 16;

    /// <summary>In the order in which they stand in the tile.</summary>
    public IReadOnlyList<TileLayer> Layers { get; }

    VectorTile(List<TileLayer> layers) => Layers = layers;

    /// <summary>The first layer of that name, or none.</summary>
    public TileLayer? this[string layer]
    {
        get
        {
            foreach (var candidate in Layers)
                if (candidate.Name == layer)
                    return candidate;
            return null;
        }
    }

    /// <param name="bytes">The tile, gzip-compressed or not. No bytes at all are a tile without layers.</param>
    /// <param name="name">What the tile is called when it has to be rejected.</param>
    /// <exception cref="InvalidDataException">The bytes are damaged, cut off or something else than a tile.</exception>
    public static VectorTile Read(ReadOnlySpan<byte> bytes, string name = "tile")
    {
        try
        {
            return new(ReadLayers(Gzip.IsCompressed(bytes) ? Gzip.Unpack(bytes) : bytes));
        }
        catch (InvalidDataException e)
        {
            throw new InvalidDataException($"{name} is not a readable map tile: {e.Message}", e);
        }
    }

    static List<TileLayer> ReadLayers(ReadOnlySpan<byte> bytes)
    {
        var layers = new List<TileLayer>();
        var reader = new ProtobufReader(bytes);
        while (!reader.AtEnd)
        {
            var key = reader.Key();
            if (key == LayerField)
                layers.Add(LayerReader.Read(reader.Bytes()));
            else if (key >> 3 >= FirstExtensionField)
                reader.Skip(key);
            else
                throw new InvalidDataException("it holds something else than layers");
        }
        return layers;
    }
}
