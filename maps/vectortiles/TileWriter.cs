namespace Streethaul.VectorTiles;

/// <summary>Writes Mapbox Vector Tiles, version 2.</summary>
public static class TileWriter
{
    /// <summary>Returns the uncompressed bytes of the tile. Layers without features are left out.</summary>
    public static byte[] Write(IEnumerable<LayerWriter> layers)
    {
        var tile = new ProtobufWriter();
        foreach (var layer in layers)
            if (layer.FeatureCount > 0)
                layer.WriteTo(tile);
        return tile.Written.ToArray();
    }
}
