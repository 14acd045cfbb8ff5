/*
 * Decodes a layer in one pass over its fields, then checks it as a whole and hands it over as a
 * TileLayer. The points, part ends and tags of all features go into common buffers, and each
 * feature becomes a small record that says where its share begins. Read runs the steps in their
 * order: ReadFields sends each field to its method, and Finish may only follow when all fields are
 * read. Faulty input throws an InvalidDataException, so a caller gets a whole layer or none.
 */
using System.Text;

namespace Streethaul.VectorTiles;

/// <summary>Decodes one layer of a tile.</summary>
ref struct LayerReader
{
    /// <summary>
    /// Each constant is a complete key, field number and wire type together: NameField is 10. A
    /// known field with an unexpected wire type therefore matches no case and is skipped.
    /// </summary>
    const uint NameField = 1 << 3 | 2, FeatureField = 2 << 3 | 2, KeyField = 3 << 3 | 2, ValueField = 4 << 3 | 2;
    const uint ExtentField = 5 << 3, VersionField = 15 << 3;
    const uint IdField = 1 << 3, TagsField = 2 << 3 | 2, TypeField = 3 << 3, GeometryField = 4 << 3 | 2;

    string? name;
    /// <summary>
    /// Applies when the layer has no extent field. An extent of 0 that is written out is refused in
    /// Finish.
    /// </summary>
    uint extent = 4096;
    readonly List<string> keys = [];
    readonly List<TileValue> values = [];
    TileDataBuffer<TileLayer.Record> records;
    TileDataBuffer<int> tags;
    TileDataBuffer<int> partEnds;
    TileDataBuffer<TilePoint> points;

    LayerReader(int size)
    {
        // These are only first sizes, estimated from the bytes at hand and not from a number in
        // the data. A layer of 3200 bytes starts with 100 records, 200 tags, 100 part ends and 533
        // points.
        records = new(size / 32);
        tags = new(size / 16);
        partEnds = new(size / 32);
        points = new(size / 6);
    }

    public static TileLayer Read(ReadOnlySpan<byte> bytes)
    {
        var layer = new LayerReader(bytes.Length);
        layer.ReadFields(bytes);
        return layer.Finish();
    }

    void ReadFields(ReadOnlySpan<byte> bytes)
    {
        var reader = new ProtobufReader(bytes);
        while (!reader.AtEnd)
        {
            var key = reader.Key();
            switch (key)
            {
                case NameField:
                    name = Encoding.UTF8.GetString(reader.Bytes());
                    break;
                case FeatureField:
                    ReadFeature(reader.Bytes());
                    break;
                case KeyField:
                    keys.Add(Encoding.UTF8.GetString(reader.Bytes()));
                    break;
                case ValueField:
                    values.Add(ReadValue(reader.Bytes()));
                    break;
                case ExtentField:
                    extent = reader.UInt32();
                    break;
                case VersionField:
                    // Only a version that is present is checked. A layer without one is accepted.
                    if (reader.Varint() is not (1 or 2))
                        throw new InvalidDataException("a layer has an unknown version");
                    break;
                default:
                    reader.Skip(key);
                    break;
            }
        }
    }

    void ReadFeature(ReadOnlySpan<byte> bytes)
    {
        ulong id = 0;
        var type = GeometryType.Unknown;
        // Remembers where the common buffers stand, because what this feature adds from here on is
        // its share.
        int firstTag = tags.Count, firstPart = partEnds.Count, firstPoint = points.Count;
        var reader = new ProtobufReader(bytes);
        while (!reader.AtEnd)
        {
            var key = reader.Key();
            switch (key)
            {
                case IdField:
                    id = reader.Varint();
                    break;
                case TagsField:
                    ReadTags(reader.Bytes());
                    break;
                case TypeField:
                    // Clearing the top bit keeps the number from turning negative in the cast.
                    // Numbers without a named type are not refused here.
                    type = (GeometryType)(reader.UInt32() & int.MaxValue);
                    break;
                case GeometryField:
                    GeometryReader.Read(reader.Bytes(), ref points, ref partEnds);
                    break;
                default:
                    reader.Skip(key);
                    break;
            }
        }
        // The tag count is in single numbers, so two properties count as 4. A feature without tags
        // or geometry gets counts of 0.
        records.Add(new(id, type, firstTag, tags.Count - firstTag, firstPart, partEnds.Count - firstPart, firstPoint));
    }

    void ReadTags(ReadOnlySpan<byte> bytes)
    {
        var reader = new ProtobufReader(bytes);
        while (!reader.AtEnd)
        {
            Add(ref reader);
            // Tags are pairs of a key index and a value index. Refusing an odd number here keeps
            // the common buffer in step, so that each pair begins at an even position, as Finish
            // expects.
            if (reader.AtEnd)
                throw new InvalidDataException("a property has no value");
            Add(ref reader);
        }
    }

    /// <summary>
    /// An index too large for an int becomes int.MaxValue instead of wrapping to a small or
    /// negative one, so Finish still finds it out of range.
    /// </summary>
    void Add(ref ProtobufReader reader) => tags.Add((int)Math.Min(reader.Varint(), int.MaxValue));

    static TileValue ReadValue(ReadOnlySpan<byte> bytes)
    {
        // Stays the default if the bytes hold no known field. If they hold several, the last one
        // counts.
        TileValue value = default;
        var reader = new ProtobufReader(bytes);
        while (!reader.AtEnd)
        {
            var key = reader.Key();
            switch (key)
            {
                case 1 << 3 | 2:
                    value = Encoding.UTF8.GetString(reader.Bytes());
                    break;
                case 2 << 3 | 5:
                    value = BitConverter.ToSingle(reader.Take(4));
                    break;
                case 3 << 3 | 1:
                    value = BitConverter.ToDouble(reader.Take(8));
                    break;
                case 4 << 3:
                    value = (long)reader.Varint();
                    break;
                case 5 << 3:
                    value = reader.Varint();
                    break;
                case 6 << 3:
                    value = reader.ZigZag();
                    break;
                case 7 << 3:
                    value = reader.Varint() != 0;
                    break;
                default:
                    reader.Skip(key);
                    break;
            }
        }
        return value;
    }

    // A layer lists its keys and values after its features, so the features' indexes can be checked only now.
    readonly TileLayer Finish()
    {
        if (name == null)
            throw new InvalidDataException("a layer has no name");
        if (extent is 0 or > int.MaxValue)
            throw new InvalidDataException("a layer has no extent");
        var indexes = tags.Span;
        // The indexes can't be negative after the limit in Add, so the upper bound is enough.
        for (var i = 0; i < indexes.Length; i += 2)
            if (indexes[i] >= keys.Count || indexes[i + 1] >= values.Count)
                throw new InvalidDataException("a property has an index that its layer doesn't have");
        // Only the records are cut to their number. The other arrays are passed on as the buffers
        // hold them, so their users must go by the starts and counts in the records, not by the
        // array lengths.
        return new()
        {
            Name = name,
            Extent = extent,
            Keys = [.. keys],
            Values = [.. values],
            Records = records.Span.ToArray(),
            Tags = tags.Items,
            PartEnds = partEnds.Items,
            Points = points.Items,
        };
    }
}
