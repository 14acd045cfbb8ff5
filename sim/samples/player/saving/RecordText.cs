using System.Text.Json;
using System.Text.Json.Nodes;

namespace Streethaul.Sim.Samples;

/// <summary>
/// Converts records to JSON and back, with all their fields. Reading ignores names that the record doesn't have. If the text has an error,
/// the record stays as it was.
/// </summary>
static class RecordText
{
    /// <summary>How deep objects may contain others. It is as much as can be written.</summary>
    const int MaxDepth = 1000;

    static readonly ValueText values = new(WriteNested, static (record, text) => ReadFields(text, record)) { HasEmptyPlaces = true };

    public static string Write(AssetRecord record) => WriteFields(record).ToJsonString();

    static JsonObject WriteFields(object record)
    {
        var text = new JsonObject();
        foreach (var field in RecordField.Of(record.GetType()))
            text[NameOf(field)] = values.Write(field.Read(record), field.Type);
        return text;
    }

    /// <summary>The text doesn't name the object's type, so reading creates one of the type that is expected there.</summary>
    static JsonObject WriteNested(object value, Type expected) => value.GetType() == expected
        ? WriteFields(value)
        : throw new NotSupportedException($"A {value.GetType().Name} can't be saved in the place of a {expected.Name}.");

    /// <exception cref="FormatException">The text is invalid. The record wasn't changed.</exception>
    public static void Read(AssetRecord record, string text)
    {
        if (Parse(text) is not JsonObject fields)
            throw new FormatException("it isn't a record");
        if (!ReadFields(fields, record))
            throw new FormatException("it belongs to a record of another type");
    }

    /// <summary>Returns false if the text has no value for any of the fields.</summary>
    static bool ReadFields(JsonObject text, object record)
    {
        List<(RecordField Field, object? Value)> newValues = [];
        foreach (var field in RecordField.Of(record.GetType()))
        {
            if (!text.TryGetPropertyValue(NameOf(field), out var stored))
                continue;
            if (values.TryRead(stored, field.Type, out var value))
                newValues.Add((field, value));
            else if (stored is not null)
                throw new FormatException($"{field.Name} can't be {stored.ToJsonString()}");
        }
        foreach (var (field, value) in newValues)
            field.Write(record, value);
        return newValues.Count > 0;
    }

    static JsonNode? Parse(string text)
    {
        try
        {
            return JsonNode.Parse(text, documentOptions: new() { AllowDuplicateProperties = false, MaxDepth = MaxDepth });
        }
        catch (JsonException e)
        {
            throw new FormatException(e.Message, e);
        }
    }

    static string NameOf(RecordField field) => char.ToLowerInvariant(field.Name[0]) + field.Name[1..];
}
