namespace Streethaul.VectorTiles;

/// <summary>
/// A decoded Mapbox Vector Tile (version 1 or 2). All data is checked when it is read, so no later check is needed.
/// </summary>
public sealed class VectorTile
{
    const uint LayerField = 3 << 3 | 2;
    const uint FirstExtensionField = 16;

    /// <summary>The layers in their order in the tile.</summary>
    public IReadOnlyList<TileLayer> Layers { get; }

    VectorTile(List<TileLayer> layers) => Layers = layers;

    /// <summary>The first layer with that name, or null.</summary>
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

    /// <param name="bytes">The tile, with or without gzip compression. If there are no bytes, the tile has no layers.</param>
    /// <param name="name">The name of the tile for error messages.</param>
    /// <exception cref="InvalidDataException">The bytes are damaged, incomplete, or not a map tile.</exception>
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
                throw new InvalidDataException("it contains something other than layers");
        }
        return layers;
    }
}
