namespace Streethaul.Shell;

/// <summary>
/// Writes a value and all values inside it. A byte for the kind comes
/// first, then little-endian numbers, counts, and texts after their length.
/// </summary>
static class SerializedValueWriter
{
    /// <summary>Written in place of the count if a list, an array or an object is null.</summary>
    public const int NULL = -1;

    public static void Write(BinaryWriter writer, TS_SerializedValue value)
    {
        writer.Write((byte)value.Type);
        switch (value.Type)
        {
            case TS_SerializedType.Int:
                writer.Write(value.AsInt);
                break;
            case TS_SerializedType.UInt64:
                writer.Write(value.ValueUInt64);
                break;
            case TS_SerializedType.Bool:
                writer.Write(value.AsBool);
                break;
            case TS_SerializedType.Float32:
                writer.Write(value.AsFloat32);
                break;
            case TS_SerializedType.Float64:
                writer.Write(value.ValueFloat64);
                break;
            case TS_SerializedType.String:
                writer.Write(value.AsString ?? "");
                break;
            case TS_SerializedType.List:
                WriteAll(writer, value.AsList);
                break;
            case TS_SerializedType.Array:
                WriteAll(writer, value.AsArray);
                break;
            case TS_SerializedType.Object:
                WriteEntries(writer, value.AsObject);
                break;
        }
    }

    static void WriteAll(BinaryWriter writer, IReadOnlyList<TS_SerializedValue>? values)
    {
        writer.Write(values?.Count ?? NULL);
        for (var i = 0; i < values?.Count; i++)
            Write(writer, values[i]);
    }

    static void WriteEntries(BinaryWriter writer, TS_SerializedObject? map)
    {
        writer.Write(map?.Count ?? NULL);
        if (map is null)
            return;
        foreach (var (key, value) in map)
        {
            writer.Write(key);
            Write(writer, value);
        }
    }
}
