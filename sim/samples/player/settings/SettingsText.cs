using System.Collections;
using System.Text.Json.Nodes;

namespace Streethaul.Sim.Samples;

/// <summary>Converts the settings of an object to JSON and back. It can also write only those that differ from an earlier state.</summary>
public static class SettingsText
{
    /// <summary>The greatest number that is accepted, in metres. Greater ones only occur in damaged texts.</summary>
    public const float Farthest = 20_000;

    static readonly ValueText values = new(static (settings, _) => Write(settings), Read) { WritesNames = true, Greatest = Farthest };

    public static JsonObject Write(object settings)
    {
        var text = new JsonObject();
        foreach (var field in PublicSettings.Of(settings.GetType()))
            text[field.Name] = values.Write(field.Read(settings), field.Type);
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

    public static JsonNode? WriteValue(object? value, Type type) => values.Write(value, type);

    /// <summary>Returns null if the text doesn't fit the type.</summary>
    public static object? ReadValue(JsonNode? text, Type type) => values.Read(text, type);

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
                values.Read(value, field.Type) ?? throw new FormatException($"{name} can't be {value?.ToJsonString() ?? "null"}"));
        }
    }
}
