using System.Globalization;
using System.Reflection;

namespace Streethaul.Sim.Roads;

public enum VariableType
{
    Integer = 0,
    Float = 1,
    Boolean = 2,
    Enum = 3,
}

/// <summary>How a property of an object is shown beside the object.</summary>
public sealed class VariableData
{
    /// <summary>Name of the property in the code.</summary>
    public required string SerializedParamName { get; init; }
    public required string ViewParamName { get; init; }
    public required string ViewParamShortName { get; init; }
    public VariableType VariableType { get; init; }

    public Type? Type => VariableType switch
    {
        VariableType.Integer => typeof(int),
        VariableType.Float => typeof(float),
        VariableType.Boolean => typeof(bool),
        VariableType.Enum => typeof(Enum),
        _ => null,
    };
}

public sealed class VariableDataDictionary : AbstractSerializableDictionary<string, VariableData>;

/// <summary>Which properties of its objects a scene shows while it is edited.</summary>
public sealed class SceneDataViewerConfig : AssetRecord
{
    public VariableDataDictionary VariableDataDict { get; } = [];

    /// <summary>Lists the values in which an object differs from a usual one.</summary>
    /// <param name="isFull">Whether full names are used instead of short ones.</param>
    public string Describe(object shown, object usual, bool isFull) => string.Join("  ", VariableDataDict.Values
        .Where(data => !Equals(Read(shown, data), Read(usual, data)))
        .Select(data => $"{(isFull ? data.ViewParamName : data.ViewParamShortName)} {TextOf(Read(shown, data))}"));

    /// <summary>Null if the object has no such property of this type.</summary>
    static object? Read(object shown, VariableData data)
    {
        var value = shown.GetType().GetProperty(data.SerializedParamName, BindingFlags.Instance | BindingFlags.Public)?.GetValue(shown);
        return data.Type?.IsInstanceOfType(value) == true ? value : null;
    }

    static string TextOf(object? value) =>
        value is float number ? number.ToString("0.##", CultureInfo.InvariantCulture) : $"{value}";
}
