/*
 * Turns an intact vector tile into one that can still be read but holds wrong data. From picks
 * between two ways with equal chance: changing bytes of the unpacked file until the reader accepts
 * the result, or copying the features and spoiling some lines and rings before writing them out
 * again. The choices here draw on the caller's Random, so a seeded one lets a case be repeated.
 */
using Streethaul.VectorTiles;

namespace Streethaul.Common;

/// <summary>A real tile that can still be read, but whose outlines and lines are partly nonsense.</summary>
static class BrokenTile
{
    const int Size = (int)WebMercator.TileExtent;

    /// <summary>Ways to damage a line or ring. The last point of a ring equals its first one.</summary>
    static readonly Action<List<TilePoint>, Random>[] damages =
    [
        (part, _) => part.AddRange([.. Enumerable.Reverse(part)]),
        (part, _) => part.Reverse(),
        (part, _) => Change(part, _ => part[0]),
        (part, random) => Change(part, point => Near(point, 3, random)),
        (part, random) => part.InsertRange(1, Enumerable.Range(0, 30).Select(_ => Near(part[0], 40, random))),
        (part, random) => part.Insert(1, new TilePoint(random.Next(Size), random.Next(Size))),
        (part, random) => part[random.Next(part.Count)] = Near(part[0], 100 * Size, random),
        (part, _) => Change(part, point => new TilePoint(point.Y, point.X)),
        (part, random) => Change(part, _ => part[random.Next(part.Count)]),
    ];

    public static byte[] From(byte[] packed, Random random) =>
        random.Next(2) == 0 ? WithWrongBytes(Gzip.Unpack(packed), random) : WithWrongShapes(VectorTile.Read(packed), random);

    static byte[] WithWrongBytes(byte[] intact, Random random)
    {
        while (true)
        {
            // Each attempt starts from a fresh copy, so the one to eleven changes of a rejected
            // attempt don't add up.
            byte[] bytes = [.. intact];
            for (var changes = random.Next(1, 12); changes > 0; changes--)
                bytes[random.Next(bytes.Length)] = (byte)random.Next(256);
            if (IsReadable(bytes))
                return bytes;
        }
    }

    static bool IsReadable(byte[] bytes)
    {
        // InvalidDataException is how the reader rejects a tile. Any other exception passes
        // through to the caller, so a crash isn't mistaken for a rejection.
        try
        {
            VectorTile.Read(bytes);
            return true;
        }
        catch (InvalidDataException)
        {
            return false;
        }
    }

    /// <summary>Damages some of the tile's lines and rings. In some tiles, all of these are damaged in the same manner.</summary>
    static byte[] WithWrongShapes(VectorTile intact, Random random)
    {
        // Drawn once for the tile, from 0 to just under a half. At 0.3, about three in ten lines
        // and polygons are damaged.
        var share = random.NextDouble() / 2;
        var choice = random.Next(3) == 0 ? [damages[random.Next(damages.Length)]] : damages;
        var layers = new List<LayerWriter>();
        foreach (var layer in intact.Layers)
        {
            var writer = new LayerWriter(layer.Name, layer.Extent);
            foreach (var feature in layer)
            {
                var parts = PartsOf(feature);
                if (feature.Type != GeometryType.Point && random.NextDouble() < share)
                {
                    // One in four of these features is also added before the damage, so the tile
                    // gets two with the same id and tags.
                    if (random.Next(4) == 0)
                        writer.Add(feature.Id, feature.Type, TagsOf(feature), parts);
                    var part = parts[random.Next(parts.Count)];
                    choice[random.Next(choice.Length)](part, random);
                    // Damage can move the first or last point, so the ring is closed again. If it
                    // was still closed, its first point is merely repeated.
                    if (feature.Type == GeometryType.Polygon)
                        part.Add(part[0]);
                }
                writer.Add(feature.Id, feature.Type, TagsOf(feature), parts);
            }
            layers.Add(writer);
        }
        return TileWriter.Write(layers);
    }

    /// <summary>
    /// Copies the points into lists, because the damages insert and overwrite in place.
    /// </summary>
    static List<List<TilePoint>> PartsOf(TileFeature feature)
    {
        var parts = new List<List<TilePoint>>();
        for (var i = 0; i < feature.Geometry.PartCount; i++)
            parts.Add([.. feature.Geometry[i]]);
        return parts;
    }

    /// <summary>
    /// Tags holds pairs of indices into the layer's tables: 0, 3, 2, 1 means Keys[0] with Values[3]
    /// and Keys[2] with Values[1].
    /// </summary>
    static List<KeyValuePair<string, TileValue>> TagsOf(TileFeature feature)
    {
        var tags = new List<KeyValuePair<string, TileValue>>();
        for (var i = 0; i < feature.Tags.Length; i += 2)
            tags.Add(new(feature.Layer.Keys[feature.Tags[i]], feature.Layer.Values[feature.Tags[i + 1]]));
        return tags;
    }

    /// <summary>
    /// Works in place from front to back, so a function that reads the part sees the points already
    /// replaced.
    /// </summary>
    static void Change(List<TilePoint> part, Func<TilePoint, TilePoint> change)
    {
        for (var i = 0; i < part.Count; i++)
            part[i] = change(part[i]);
    }

    /// <summary>
    /// Next excludes its upper bound, hence the + 1: a reach of 3 moves each coordinate by -3 to 3.
    /// </summary>
    static TilePoint Near(TilePoint point, int reach, Random random) =>
        new(point.X + random.Next(-reach, reach + 1), point.Y + random.Next(-reach, reach + 1));
}
