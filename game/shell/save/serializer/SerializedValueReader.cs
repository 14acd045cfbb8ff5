namespace Streethaul.Shell;

/// <summary>
/// Reads the data that <see cref="SerializedValueWriter"/> has written. The bytes may be damaged, so counts and depth are limited:
/// a wrong count could use up all memory, and an overflow of the stack can't be caught.
/// </summary>
sealed class SerializedValueReader(BinaryReader reader)
{
    const int MaxNesting = 100;

    /// <summary>A value inside another one starts with this, and keeps it if the stored kind is unknown.</summary>
    static readonly TS_SerializedValue startingValue = 0;

    int depth;

    /// <summary>
    /// Returns a failure if the kind of the outermost value is unknown. A wrong count or a text that is cut off causes an exception.
    /// </summary>
    public TS_Result Read(ref TS_SerializedValue value)
    {
        var code = reader.ReadByte();
        if (!TryRead((TS_SerializedType)code, ref value))
            return TS_Result.Failure("Unknown type code `{0}` at position `{1}`", code, reader.BaseStream.Position);
        return TS_Result.Success with { Data = value };
    }

    bool TryRead(TS_SerializedType type, ref TS_SerializedValue value)
    {
        switch (type)
        {
            case TS_SerializedType.Int:
                value = reader.ReadInt32();
                return true;
            case TS_SerializedType.UInt64:
                value = reader.ReadUInt64();
                return true;
            case TS_SerializedType.Bool:
                value = reader.ReadByte() != 0;
                return true;
            case TS_SerializedType.Float32:
                value = reader.ReadSingle();
                return true;
            case TS_SerializedType.Float64:
                value = reader.ReadDouble();
                return true;
            case TS_SerializedType.String:
                value = reader.ReadString();
                return true;
            case TS_SerializedType.List:
                value = ReadList();
                return true;
            case TS_SerializedType.Array:
                value = ReadList()?.ToArray();
                return true;
            case TS_SerializedType.Object:
                value = ReadObject();
                return true;
            default:
                return false;
        }
    }

    List<TS_SerializedValue>? ReadList()
    {
        if (ReadCount(smallestItem: 1) is not { } count)
            return null;
        var list = new List<TS_SerializedValue>(count);
        for (var i = 0; i < count; i++)
            list.Add(ReadNested());
        depth--;
        return list;
    }

    TS_SerializedObject? ReadObject()
    {
        if (ReadCount(smallestItem: 2) is not { } count)
            return null;
        var map = new TS_SerializedObject(count);
        for (var i = 0; i < count; i++)
            map[reader.ReadString()] = ReadNested();
        depth--;
        return map;
    }

    TS_SerializedValue ReadNested()
    {
        var value = startingValue;
        TryRead((TS_SerializedType)reader.ReadByte(), ref value);
        return value;
    }

    /// <summary>Returns null for a collection that is null. Otherwise the nesting depth grows by one.</summary>
    int? ReadCount(int smallestItem)
    {
        var count = reader.ReadInt32();
        if (count == SerializedValueWriter.NULL)
            return null;
        if (count < 0 || count > (reader.BaseStream.Length - reader.BaseStream.Position) / smallestItem)
            throw new InvalidDataException($"A collection of {count} values doesn't fit in the rest of the data.");
        if (++depth > MaxNesting)
            throw new InvalidDataException($"Values are nested deeper than {MaxNesting} levels.");
        return count;
    }
}
