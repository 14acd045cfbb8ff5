namespace Streethaul.Shell;

/// <summary>
/// Saves records in two steps: a record is converted to a tree of named values (see <see cref="SaveLayout"/>), and the tree
/// is written as bytes. Loading does the same backwards.
/// </summary>
public static class TinySerializer
{
    [ThreadStatic] static SerializedObjectPool? pool;

    static SerializedObjectPool Pool => pool ??= new SerializedObjectPool();

    /// <summary>Must be called before each save. Trees of earlier saves are empty afterwards.</summary>
    public static void ClearSerializedObjectPool() => Pool.Clear();

    public static TS_SerializedObject RequestSerializedObject() => Pool.Take();

    // ---- values and bytes ----

    public static void SerializeData(BinaryWriter writer, TS_SerializedValue value) => SerializedValueWriter.Write(writer, value);

    public static TS_Result DeserializeData(BinaryReader reader, ref TS_SerializedValue value) =>
        new SerializedValueReader(reader).Read(ref value);

    // ---- records and values; T is any type that SaveLayout contains ----

    public static TS_SerializedValue ConvertToData<T>(T? item) => SaveLayout.Of<T>().ToData(item);

    public static void ConvertFromData<T>(ref T? item, TS_SerializedValue value) => SaveLayout.Of<T>().FromData(ref item, value);

    // ---- both stages ----

    public static void Serialize<T>(BinaryWriter writer, T? item) => SerializeData(writer, ConvertToData(item));

    /// <summary>Reads a record. If the data has an unknown kind, the record doesn't change.</summary>
    public static TS_Result Deserialize<T>(BinaryReader reader, ref T? item)
    {
        var value = default(TS_SerializedValue);
        var result = DeserializeData(reader, ref value);
        if (result.IsSuccessful)
            ConvertFromData(ref item, value);
        return result;
    }

    // ---- texts; see DataTextReader for their notation ----

    public static void ParseData(List<TS_SerializedValue> values, string data) => values.AddRange(DataTextReader.ReadObjects(data));

    /// <summary>Reads the last object of a text.</summary>
    public static void ParseData(ref TS_SerializedValue value, string data)
    {
        foreach (var read in DataTextReader.ReadObjects(data))
            value = read;
    }

    public static string ConvertSerializedValueToString(TS_SerializedValue value) => DataTextWriter.Write(value);
    public static void AddEnums(List<Type> types) => DataNames.AddEnums(types);
    public static void AddStaticTypes(List<Type> types) => DataNames.AddStaticTypes(types);

    public static void Error(string message, params object[] context) =>
        Log.Error(context.Length == 0 ? message : string.Format(message, context));

    public static void Assert(bool condition, params object[] context)
    {
        if (!condition)
            Error("Assertion failure", context);
    }
}
