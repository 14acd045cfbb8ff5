using Streethaul.VectorTiles;

namespace Streethaul.Common;

/// <summary>A real tile with a few wrong bytes, which may also be cut off. The reader must accept or reject it, not crash.</summary>
static class DamagedTile
{
    /// <returns>False if the tile was rejected.</returns>
    public static bool Read(byte[] packed, Random random)
    {
        var bytes = random.Next(4) == 0 ? [.. packed] : Gzip.Unpack(packed);
        for (var changes = random.Next(1, 6); changes > 0; changes--)
            bytes[random.Next(bytes.Length)] = (byte)random.Next(256);
        var clip = new TileClip();
        try
        {
            foreach (var layer in VectorTile.Read(bytes.AsSpan(0, random.Next(3) == 0 ? random.Next(bytes.Length) : bytes.Length)).Layers)
                foreach (var feature in layer)
                    clip.Clip(feature);
            return true;
        }
        catch (InvalidDataException)
        {
            return false;
        }
    }
}
