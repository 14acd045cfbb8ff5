/*
 * Encodes features as they are added and keeps only their bytes, together with tables of the
 * distinct keys and values. Add writes a feature whose tags are indexes into these tables, and
 * WriteTo later puts the layer together from the features and both tables. The buffers for the
 * current feature and its fields are reused by each call, so an object can serve only one thread
 * at a time. WriteTo changes neither features nor tables, so it can be repeated after further
 * calls of Add.
 */
using System.Text;

namespace Streethaul.VectorTiles;

/// <summary>Collects the features of one layer and encodes them.</summary>
public sealed class LayerWriter(string name, uint extent = WebMercator.TileExtent)
{
    const int MoveTo = 1, LineTo = 2, ClosePath = 7;

    /// <summary>
    /// The buffers are nested: field holds the innermost contents, which are copied into feature,
    /// and this is copied into features. Each copy must be made before the inner buffer is cleared
    /// again.
    /// </summary>
    readonly ProtobufWriter features = new(), feature = new(), field = new();
    readonly Dictionary<string, int> keys = [];
    readonly Dictionary<TileValue, int> values = [];

    public string Name => name;
    public int FeatureCount { get; private set; }

    /// <param name="parts">
    /// Each part is one point, one line or one closed ring. As seen on the map, outer rings run clockwise and holes counter-clockwise.
    /// </param>
    public void Add(
        ulong id,
        GeometryType type,
        IEnumerable<KeyValuePair<string, TileValue>> tags,
        IReadOnlyList<IReadOnlyList<TilePoint>> parts)
    {
        feature.Clear();
        // LayerReader gives a feature without this field the id 0, so nothing is lost.
        if (id != 0)
            feature.Number(1, id);
        WriteTags(tags);
        feature.Number(3, (ulong)type);
        WriteGeometry(type, parts);
        features.Bytes(2, feature.Written);
        FeatureCount++;
    }

    void WriteTags(IEnumerable<KeyValuePair<string, TileValue>> tags)
    {
        field.Clear();
        foreach (var (key, value) in tags)
        {
            field.Varint(IndexOf(keys, key));
            field.Varint(IndexOf(values, value));
        }
        if (!field.Written.IsEmpty)
            feature.Bytes(2, field.Written);
    }

    static ulong IndexOf<T>(Dictionary<T, int> known, T item) where T : notnull
    {
        // The count is taken before the item is inserted, so the first item gets 0. The keys
        // "class", "name", "class" give 0, 1, 0.
        if (!known.TryGetValue(item, out var index))
            known[item] = index = known.Count;
        return (ulong)index;
    }

    void WriteGeometry(GeometryType type, IReadOnlyList<IReadOnlyList<TilePoint>> parts)
    {
        field.Clear();
        TilePoint pen = default;
        if (type == GeometryType.Point)
        {
            // One command covers all points, and only the first point of each part is drawn. There
            // must be at least one part, because GeometryReader refuses a count of 0.
            Command(MoveTo, parts.Count);
            foreach (var part in parts)
                Draw(part, 0, 1, ref pen);
        }
        else
        {
            foreach (var part in parts)
            {
                // For a ring, the command "close path" replaces the last point.
                var end = type == GeometryType.Polygon ? part.Count - 1 : part.Count;
                Command(MoveTo, 1);
                Draw(part, 0, 1, ref pen);
                // A closed ring A B C A has 4 points, so end is 3 and this announces B and C. A
                // line needs at least two points and a ring three, or the count is not positive.
                Command(LineTo, end - 1);
                Draw(part, 1, end, ref pen);
                // Closing doesn't move the pen. The next part is measured from the last point
                // drawn, and GeometryReader counts in the same way.
                if (type == GeometryType.Polygon)
                    Command(ClosePath, 1);
            }
        }
        feature.Bytes(4, field.Written);
    }

    void Command(int operation, int count) => field.Varint((ulong)(count << 3 | operation));

    void Draw(IReadOnlyList<TilePoint> part, int from, int to, ref TilePoint pen)
    {
        for (var i = from; i < to; i++)
        {
            // The difference of two ints may not fit in an int, so it is taken as a long.
            field.ZigZag((long)part[i].X - pen.X);
            field.ZigZag((long)part[i].Y - pen.Y);
            pen = part[i];
        }
    }

    internal void WriteTo(ProtobufWriter tile)
    {
        var layer = new ProtobufWriter();
        layer.Number(15, 2);
        layer.Bytes(1, Encoding.UTF8.GetBytes(name));
        // Each feature already has its key and length, so the bytes are appended without a new
        // header.
        layer.Append(features);
        // A reader finds a key by its position, so the keys must be written in the order of their
        // indexes. The same holds for the values.
        foreach (var key in keys.OrderBy(k => k.Value))
            layer.Bytes(3, Encoding.UTF8.GetBytes(key.Key));
        foreach (var value in values.OrderBy(v => v.Value))
            layer.Bytes(4, Encode(value.Key));
        layer.Number(5, extent);
        tile.Bytes(3, layer.Written);
    }

    /// <summary>
    /// The result is a view of the shared field buffer and must be copied before the next call. A
    /// kind without a case gives an empty value.
    /// </summary>
    ReadOnlySpan<byte> Encode(TileValue value)
    {
        field.Clear();
        switch (value.Kind)
        {
            case TileValueKind.Text:
                field.Bytes(1, Encoding.UTF8.GetBytes(value.AsText));
                break;
            case TileValueKind.Float:
                field.Fixed(2, BitConverter.GetBytes(value.AsFloat));
                break;
            case TileValueKind.Double:
                field.Fixed(3, BitConverter.GetBytes(value.AsDouble));
                break;
            // With the sign in the lowest bit, -1 takes one byte. As a plain 64-bit number it
            // would take ten.
            case TileValueKind.Signed when value.AsSigned < 0:
                field.Number(6, ProtobufWriter.ToZigZag(value.AsSigned));
                break;
            case TileValueKind.Signed or TileValueKind.Unsigned:
                field.Number(5, value.AsUnsigned);
                break;
            case TileValueKind.Boolean:
                field.Number(7, value.AsBoolean ? 1u : 0u);
                break;
        }
        return field.Written;
    }
}
