using System.Collections;
using System.Reflection;
using System.Text.Json.Nodes;

namespace Streethaul.Content.Samples;

/// <summary>
/// Finds values that are missing in a damaged file. The deserializer sets them to null, even if their type doesn't allow it.
/// </summary>
static class WholeRecords
{
    static readonly NullabilityInfoContext nullability = new();

    /// <exception cref="FormatException">Something is missing.</exception>
    public static void Check(object? value, string name)
    {
        if (value is null)
            throw new FormatException($"'{name}' has a missing value");
        if (value is JsonNode or string || value.GetType().IsValueType)
            return;
        if (value is IDictionary dictionary)
            Check(dictionary.Values, name);
        else if (value is IEnumerable list)
            CheckAll(list, name);
        else
            CheckFields(value, name);
    }

    static void CheckAll(IEnumerable list, string name)
    {
        foreach (var part in list)
            Check(part, name);
    }

    static void CheckFields(object record, string name)
    {
        foreach (var field in record.GetType().GetProperties(BindingFlags.Instance | BindingFlags.Public))
        {
            var value = field.GetValue(record);
            if (value is not null || !CanBeNull(field))
                Check(value, $"{name}: {field.Name}");
        }
    }

    /// <summary>The lock is needed because several games may run at once in one process, and the context isn't made for that.</summary>
    static bool CanBeNull(PropertyInfo field)
    {
        lock (nullability)
            return nullability.Create(field).ReadState != NullabilityState.NotNull;
    }
}
