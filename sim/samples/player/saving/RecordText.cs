using System.Buffers;
using System.Collections;
using System.Text.Json;

namespace Streethaul.Sim.Samples;

/// <summary>
/// Writes records of numbers, choices and lists of them as JSON. Reading sets
/// only what the record has, and only when all of the text is right.
/// </summary>
static class RecordText
{
    public static byte[] Write(AssetRecord record)
    {
        var text = new ArrayBufferWriter<byte>();
        using (var writer = new Utf8JsonWriter(text))
        {
            writer.WriteStartObject();
            foreach (var field in RecordField.Of(record.GetType()))
            {
                writer.WritePropertyName(NameOf(field));
                Write(writer, field.Read(record));
            }
            writer.WriteEndObject();
        }
        return text.WrittenSpan.ToArray();
    }

    /// <exception cref="FormatException">Nothing was changed.</exception>
    public static void Read(AssetRecord record, ReadOnlyMemory<byte> text)
    {
        using var parsed = Parse(text);
        if (parsed.RootElement.ValueKind != JsonValueKind.Object)
            throw new FormatException("it is no record");
        List<(RecordField Field, object Value)> found = [];
        foreach (var field in RecordField.Of(record.GetType()))
            if (parsed.RootElement.TryGetProperty(NameOf(field), out var value))
                found.Add((field, Read(value, field.Type) ?? throw new FormatException($"{field.Name} can't be {value.GetRawText()}")));
        if (found.Count == 0)
            throw new FormatException("it is another record");
        foreach (var (field, value) in found)
            field.Write(record, value);
    }

    static JsonDocument Parse(ReadOnlyMemory<byte> text)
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
            case bool isOn:
                writer.WriteBooleanValue(isOn);
                break;
            case int number:
                writer.WriteNumberValue(number);
                break;
            case Enum choice:
                writer.WriteNumberValue(Convert.ToInt32(choice));
                break;
            case IList values:
                writer.WriteStartArray();
                foreach (var element in values)
                    Write(writer, element);
                writer.WriteEndArray();
                break;
            default:
                throw new NotSupportedException($"Records with a {value?.GetType().Name ?? "null"} can't be saved.");
        }
    }

    /// <summary>Null for what the type can't be.</summary>
    static object? Read(JsonElement json, Type type)
    {
        if (type == typeof(bool))
            return json.ValueKind is JsonValueKind.True or JsonValueKind.False ? json.GetBoolean() : null;
        if (type.IsGenericType)
            return ReadList(json, type);
        if (json.ValueKind != JsonValueKind.Number || !json.TryGetInt32(out int number))
            return null;
        if (!type.IsEnum)
            return number;
        return Enum.IsDefined(type, number) ? Enum.ToObject(type, number) : null;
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
