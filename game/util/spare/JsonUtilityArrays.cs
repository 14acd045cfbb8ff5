using System.Text.Json;

namespace Streethaul.Util;

/// <summary>Writes an array of records as a JSON object with the single key "Items", for readers that accept no plain array.</summary>
public static class JsonUtilityArrays
{
    sealed class Wrapper<T>
    {
        public T[] Items = [];
    }

    static readonly JsonSerializerOptions compact = new() { IncludeFields = true }, pretty = new(compact) { WriteIndented = true };

    public static string ToJson<T>(T[] array, bool prettyPrint = false) =>
        JsonSerializer.Serialize(new Wrapper<T> { Items = array }, prettyPrint ? pretty : compact);
    public static T[] FromJson<T>(string json) => JsonSerializer.Deserialize<Wrapper<T>>(json, compact)!.Items;
}
