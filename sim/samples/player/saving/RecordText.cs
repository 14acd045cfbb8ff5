using System.Buffers;
using System.Collections;
using System.Globalization;
using System.Text;
using System.Text.Json;

namespace Streethaul.Sim.Samples;

/// <summary>
/// Converts records to JSON and back. Their values can be numbers, booleans, strings, enums, structs and classes of these, lists and
/// dictionaries. Reading ignores names that the record doesn't have. If the text has an error, the record stays as it was.
/// </summary>
static class RecordText
{
    public static string Write(AssetRecord record)
    {
        var text = new ArrayBufferWriter<byte>();
        using (var writer = new Utf8JsonWriter(text))
        {
            WriteFields(writer, record);
        }
        return Encoding.UTF8.GetString(text.WrittenSpan);
    }

    static void WriteFields(Utf8JsonWriter writer, object record)
    {
        writer.WriteStartObject();
        foreach (var field in RecordField.Of(record.GetType()))
        {
            writer.WritePropertyName(NameOf(field));
            Write(writer, field.Read(record));
        }
        writer.WriteEndObject();
    }

    /// <exception cref="FormatException">The text is invalid. The record wasn't changed.</exception>
    public static void Read(AssetRecord record, string text)
    {
        using var parsed = Parse(text);
        if (parsed.RootElement.ValueKind != JsonValueKind.Object)
            throw new FormatException("it isn't a record");
        if (!ReadFields(parsed.RootElement, record))
            throw new FormatException("it belongs to a record of another type");
    }

    /// <summary>Returns false if the text has no value for any of the fields.</summary>
    static bool ReadFields(JsonElement json, object record)
    {
        List<(RecordField Field, object Value)> newValues = [];
        foreach (var field in RecordField.Of(record.GetType()))
            if (json.TryGetProperty(NameOf(field), out var value) && value.ValueKind != JsonValueKind.Null)
                newValues.Add((field, Read(value, field.Type) ?? throw new FormatException($"{field.Name} can't be {value.GetRawText()}")));
        foreach (var (field, value) in newValues)
            field.Write(record, value);
        return newValues.Count > 0;
    }

    static JsonDocument Parse(string text)
    {
        try
        {
            return JsonDocument.Parse(text);
        }
        catch (JsonException e)
        {
            throw new FormatException(e.Message, e);
        }
    }

    static string NameOf(RecordField field) => char.ToLowerInvariant(field.Name[0]) + field.Name[1..];

    static void Write(Utf8JsonWriter writer, object? value)
    {
        switch (value)
        {
            case null:
                writer.WriteNullValue();
                break;
            case bool isOn:
                writer.WriteBooleanValue(isOn);
                break;
            case int number:
                writer.WriteNumberValue(number);
                break;
            case float number when float.IsFinite(number):
                writer.WriteNumberValue(number);
                break;
            case float number: // JSON has no numbers for these
                writer.WriteStringValue(number.ToString(CultureInfo.InvariantCulture));
                break;
            case string text:
                writer.WriteStringValue(text);
                break;
            case Enum choice:
                writer.WriteNumberValue(Convert.ToInt32(choice));
                break;
            case IDictionary pairs:
                writer.WriteStartArray();
                foreach (DictionaryEntry pair in pairs)
                    Write(writer, new object?[] { pair.Key, pair.Value });
                writer.WriteEndArray();
                break;
            case IList values:
                writer.WriteStartArray();
                foreach (var element in values)
                    Write(writer, element);
                writer.WriteEndArray();
                break;
            case var plain when IsPlain(plain.GetType()):
                WriteFields(writer, plain);
                break;
            default:
                throw new NotSupportedException($"Values of the type {value.GetType().Name} can't be saved.");
        }
    }

    /// <summary>
    /// Whether the type is a struct or a class that only holds data. It is written with all its fields. References to objects of the scene
    /// and to other records can't be saved.
    /// </summary>
    static bool IsPlain(Type type) => type.IsValueType
        ? !type.IsPrimitive
        : !type.IsAssignableTo(typeof(EngineObject))
            && !type.IsAssignableTo(typeof(AssetRecord))
            && !type.IsAssignableTo(typeof(IEnumerable))
            && type.GetConstructor(Type.EmptyTypes) is not null;

    /// <summary>Returns null if the value doesn't fit the type.</summary>
    static object? Read(JsonElement json, Type type)
    {
        if (type == typeof(string))
            return json.ValueKind == JsonValueKind.String ? json.GetString() : null;
        if (type == typeof(bool))
            return json.ValueKind is JsonValueKind.True or JsonValueKind.False ? json.GetBoolean() : null;
        if (type.IsGenericType && type.IsAssignableTo(typeof(IList)))
            return ReadList(json, type);
        if (type.IsGenericType && type.IsAssignableTo(typeof(IDictionary)))
            return ReadPairs(json, type);
        if (IsPlain(type) && !type.IsEnum)
            return ReadPlain(json, type);
        if (type == typeof(float) && json.ValueKind == JsonValueKind.String)
            return float.TryParse(json.GetString(), CultureInfo.InvariantCulture, out var special) ? special : null;
        if (json.ValueKind != JsonValueKind.Number)
            return null;
        if (type == typeof(float))
            return json.TryGetSingle(out var fraction) ? fraction : null;
        if (!json.TryGetInt32(out var number))
            return null;
        if (!type.IsEnum)
            return number;
        return Enum.IsDefined(type, number) ? Enum.ToObject(type, number) : null;
    }

    static object? ReadPlain(JsonElement json, Type type)
    {
        if (json.ValueKind != JsonValueKind.Object)
            return null;
        var value = Activator.CreateInstance(type)!;
        ReadFields(json, value);
        return value;
    }

    static IDictionary? ReadPairs(JsonElement json, Type type)
    {
        if (json.ValueKind != JsonValueKind.Array)
            return null;
        var pairs = (IDictionary)Activator.CreateInstance(type)!;
        foreach (var pair in json.EnumerateArray())
        {
            if (pair.ValueKind != JsonValueKind.Array
                || pair.GetArrayLength() != 2
                || Read(pair[0], type.GenericTypeArguments[0]) is not { } key
                || Read(pair[1], type.GenericTypeArguments[1]) is not { } value)
                return null;
            pairs[key] = value;
        }
        return pairs;
    }

    static IList? ReadList(JsonElement json, Type type)
    {
        if (json.ValueKind != JsonValueKind.Array)
            return null;
        var values = (IList)Activator.CreateInstance(type)!;
        foreach (var element in json.EnumerateArray())
        {
            if (Read(element, type.GenericTypeArguments[0]) is not { } value)
                return null;
            values.Add(value);
        }
        return values;
    }
}
