using System.Collections;
using System.Text.Json.Nodes;

namespace Streethaul.Sim.Samples;

/// <summary>Converts the settings of an object to JSON and back. It can also write only those that differ from an earlier state.</summary>
public static class SettingsText
{
    /// <summary>The greatest number that is accepted, in metres. Greater ones only occur in damaged texts.</summary>
    public const float Farthest = 20_000;

    public static JsonObject Write(object settings)
    {
        var text = new JsonObject();
        foreach (var field in PublicSettings.Of(settings.GetType()))
            text[field.Name] = WriteValue(field.Read(settings));
        return text;
    }

    /// <summary>Writes the settings that have changed since the earlier text was written. Returns null if there are none.</summary>
    public static JsonObject? WriteChanges(object settings, JsonObject before) => Difference(Write(settings), before);

    /// <summary>Returns null if both texts are equal.</summary>
    public static JsonObject? Difference(JsonObject now, JsonObject before)
    {
        var changes = new JsonObject();
        foreach (var (name, value) in now)
        {
            if (JsonNode.DeepEquals(value, before[name]))
                continue;
            changes[name] = value is JsonObject record && before[name] is JsonObject old ? Difference(record, old) : value?.DeepClone();
        }
        return changes.Count > 0 ? changes : null;
    }

    /// <summary>Whether two objects of the same type have the same settings. This is much faster than comparing their texts.</summary>
    public static bool AreEqual(object settings, object others)
    {
        foreach (var field in PublicSettings.Of(settings.GetType()))
            if (!AreValuesEqual(field.Read(settings), field.Read(others)))
                return false;
        return true;
    }

    static bool AreValuesEqual(object? value, object? other) => value switch
    {
        null or ValueType => Equals(value, other),
        IList values => other is IList others && values.Cast<object?>().SequenceEqual(others.Cast<object?>()),
        _ => other is not null && AreEqual(value, other),
    };

    static JsonNode? WriteValue(object? value) => value switch
    {
        null => null,
        bool isOn => JsonValue.Create(isOn),
        int count => JsonValue.Create(count),
        float number => JsonValue.Create(number),
        Enum choice => JsonValue.Create(choice.ToString()),
        Vector2 vector => new JsonArray(vector.X, vector.Y),
        Vector3 vector => new JsonArray(vector.X, vector.Y, vector.Z),
        IList values => new JsonArray([.. values.Cast<object?>().Select(WriteValue)]),
        _ => Write(value),
    };

    /// <summary>Changes the settings that occur in the text. All others keep their values.</summary>
    /// <exception cref="FormatException">The text contains an unknown setting, or a value that doesn't fit its type.</exception>
    public static void Read(object settings, JsonObject? changes)
    {
        foreach (var (name, value) in changes ?? [])
        {
            RecordField field = PublicSettings.Of(settings.GetType()).FirstOrDefault(field => field.Name == name)
                ?? throw new FormatException($"{settings.GetType().Name} has no setting '{name}'");
            var old = field.Read(settings);
            if (old is not null && PublicSettings.IsRecord(field.Type))
            {
                Read(old, value as JsonObject ?? throw new FormatException($"{name} can't be {value?.ToJsonString() ?? "null"}"));
                continue;
            }
            field.Write(
                settings,
                ReadValue(value, field.Type) ?? throw new FormatException($"{name} can't be {value?.ToJsonString() ?? "null"}"));
        }
    }

    /// <summary>Returns null if the value doesn't fit the type.</summary>
    static object? ReadValue(JsonNode? text, Type type)
    {
        if (text is JsonArray values)
            return ReadValues(values, type);
        if (text is JsonObject record && PublicSettings.IsRecord(type))
        {
            var created = Activator.CreateInstance(type)!;
            Read(created, record);
            return created;
        }
        if (text is not JsonValue value)
            return null;
        if (type == typeof(bool))
            return value.TryGetValue(out bool isOn) ? isOn : null;
        if (type == typeof(int))
            return value.TryGetValue(out int count) ? count : null;
        if (type == typeof(float))
            return ReadNumber(value);
        return type.IsEnum && value.TryGetValue(out string? choice) && Enum.TryParse(type, choice, out var chosen) ? chosen : null;
    }

    static float? ReadNumber(JsonNode? text) =>
        text is JsonValue value && value.TryGetValue(out float number) && MathF.Abs(number) <= Farthest ? number : null;

    static object? ReadValues(JsonArray values, Type type)
    {
        if (type == typeof(Vector2))
            return values.Count == 2 && ReadNumber(values[0]) is { } x && ReadNumber(values[1]) is { } y ? new Vector2(x, y) : null;
        if (type == typeof(Vector3))
        {
            return values.Count == 3 && ReadNumber(values[0]) is { } x && ReadNumber(values[1]) is { } y && ReadNumber(values[2]) is { } z
                ? new Vector3(x, y, z)
                : null;
        }
        if (!PublicSettings.IsList(type))
            return null;
        var list = type.IsArray ? Array.CreateInstance(type.GetElementType()!, values.Count) : (IList)Activator.CreateInstance(type)!;
        for (var i = 0; i < values.Count; i++)
        {
            if (ReadValue(values[i], PublicSettings.ElementOf(type)) is not { } element)
                return null;
            if (type.IsArray)
                list[i] = element;
            else
                list.Add(element);
        }
        return list;
    }
}
