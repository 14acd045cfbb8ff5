using System.Collections;
using System.Globalization;
using System.Runtime.CompilerServices;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;

namespace Streethaul.Sim.Samples;

/// <summary>
/// Converts values to JSON and back. It has the only list of the types that can be saved, in records as well as in settings. To save
/// another type, add it there.
/// </summary>
/// <param name="writeFields">Writes an object that only holds data. The type is that of the field or list with the object.</param>
/// <param name="readFields">Fills a new object.</param>
sealed class ValueText(Func<object, Type, JsonObject> writeFields, Action<object, JsonObject> readFields)
{
    /// <summary>Some types, and how their values are written and read. Reading returns null if the text doesn't fit the type.</summary>
    sealed record Kind(
        Predicate<Type> Includes,
        Func<ValueText, object, Type, JsonNode?> Write,
        Func<ValueText, JsonNode, Type, object?> Read);

    /// <summary>JSON has no infinite numbers, so they are written as texts.</summary>
    static readonly JsonSerializerOptions specialNumbers = new() { NumberHandling = JsonNumberHandling.AllowNamedFloatingPointLiterals };

    static readonly string[] axes = ["x", "y", "z", "w"];

    static readonly Kind[] kinds =
    [
        new(type => type == typeof(bool), (_, value, _) => (bool)value, (_, text, _) => Simple<bool>(text)),
        new(type => type == typeof(int), (_, value, _) => (int)value, (_, text, _) => Simple<int>(text)),
        new(type => type == typeof(float), (_, value, _) => WriteNumber((float)value), (form, text, _) => form.ReadNumber(text)),
        new(
            static type => type.IsPrimitive,
            static (_, value, type) => JsonSerializer.SerializeToNode(value, type, specialNumbers),
            static (_, text, type) => ReadPrimitive(text, type)),
        new(type => type == typeof(string), (_, value, _) => (string)value, (_, text, _) => TextOf(text)),
        new(type => type.IsEnum, (form, value, _) => form.WriteChoice((Enum)value), (_, text, type) => ReadChoice(text, type)),
        new(
            type => type == typeof(Vector2),
            (_, value, _) => WriteNumbers(((Vector2)value).X, ((Vector2)value).Y),
            (form, text, _) => form.ReadNumbers(text) is [var x, var y] ? new Vector2(x, y) : null),
        new(
            type => type == typeof(Vector3),
            (_, value, _) => WriteNumbers(((Vector3)value).X, ((Vector3)value).Y, ((Vector3)value).Z),
            (form, text, _) => form.ReadNumbers(text) is [var x, var y, var z] ? new Vector3(x, y, z) : null),
        new(
            type => type == typeof(Quaternion),
            (_, value, _) => WriteNumbers(((Quaternion)value).X, ((Quaternion)value).Y, ((Quaternion)value).Z, ((Quaternion)value).W),
            (form, text, _) => form.ReadNumbers(text) is [var x, var y, var z, var w] ? new Quaternion(x, y, z, w) : null),
        new(
            type => type.IsAssignableTo(typeof(IDictionary)) && ArgumentsOf(type, typeof(IDictionary<,>)) is not null,
            (form, value, type) => form.WritePairs((IDictionary)value, ArgumentsOf(type, typeof(IDictionary<,>))!),
            (form, text, type) => form.ReadPairs(text, type, ArgumentsOf(type, typeof(IDictionary<,>))!)),
        new(
            type => type.IsAssignableTo(typeof(IList)) && ArgumentsOf(type, typeof(IList<>)) is not null,
            (form, value, type) => form.WriteList((IList)value, ArgumentsOf(type, typeof(IList<>))![0]),
            (form, text, type) => form.ReadList(text, type, ArgumentsOf(type, typeof(IList<>))![0])),
        new(IsData, (form, value, type) => form.WriteFields(value, type), (form, text, type) => form.ReadFields(text, type)),
    ];

    /// <summary>Whether enums are written as names, for people who read the text. Otherwise they are numbers. Both can be read.</summary>
    public bool WritesNames { private get; init; }

    /// <summary>Whether lists may have empty places. Otherwise a text with one is refused.</summary>
    public bool HasEmptyPlaces { private get; init; }

    /// <summary>The greatest number that is accepted when a text is read.</summary>
    public float? Greatest { private get; init; }

    /// <exception cref="NotSupportedException">Values of this type can't be saved.</exception>
    public JsonNode? Write(object? value, Type type)
    {
        if (value is null)
            return null;
        RuntimeHelpers.EnsureSufficientExecutionStack(); // an object that contains itself has no end
        type = WithoutNull(type);
        var kind = KindOf(type) ?? throw new NotSupportedException($"Values of the type {type.Name} can't be saved.");
        return kind.Write(this, value, type);
    }

    /// <summary>Returns null if the text doesn't fit the type.</summary>
    public object? Read(JsonNode? text, Type type)
    {
        type = WithoutNull(type);
        return text is null ? null : KindOf(type)?.Read(this, text, type);
    }

    static Type WithoutNull(Type type) => Nullable.GetUnderlyingType(type) ?? type;

    static Kind? KindOf(Type type) => Array.Find(kinds, kind => kind.Includes(type));

    static Type[]? ArgumentsOf(Type type, Type definition) => Array.Find(
        type.GetInterfaces(),
        found => found.IsGenericType && found.GetGenericTypeDefinition() == definition)?.GenericTypeArguments;

    // ---- single values ----

    static T? Simple<T>(JsonNode text) where T : struct => text is JsonValue value && value.TryGetValue(out T found) ? found : null;

    static object? ReadPrimitive(JsonNode text, Type type)
    {
        try
        {
            return text.Deserialize(type, specialNumbers);
        }
        catch (JsonException)
        {
            return null;
        }
    }

    static string? TextOf(JsonNode text) => text is JsonValue value && value.TryGetValue(out string? found) ? found : null;

    /// <summary>JSON has no infinite numbers, so they are written as texts. Adding 0 turns -0 into 0.</summary>
    static JsonNode? WriteNumber(float number) => float.IsFinite(number) ? number + 0f : number.ToString(CultureInfo.InvariantCulture);

    float? ReadNumber(JsonNode? text)
    {
        var number = text is null ? null : Simple<float>(text);
        if (number is null && text is not null && float.TryParse(TextOf(text), CultureInfo.InvariantCulture, out var special))
            number = special;
        return Greatest is { } greatest && !(MathF.Abs(number ?? 0) <= greatest) ? null : number;
    }

    static JsonArray WriteNumbers(params float[] numbers) => new(Array.ConvertAll(numbers, WriteNumber));

    /// <summary>
    /// Returns null if one isn't a number. Older records have an object with a name for each number, and are read as well.
    /// </summary>
    float[]? ReadNumbers(JsonNode text)
    {
        float?[] numbers = text switch
        {
            JsonArray values => [.. values.Select(ReadNumber)],
            JsonObject named => [.. axes.Where(named.ContainsKey).Select(axis => ReadNumber(named[axis]))],
            _ => [null],
        };
        return Array.TrueForAll(numbers, static number => number is not null)
            ? Array.ConvertAll(numbers, static number => number!.Value)
            : null;
    }

    JsonNode? WriteChoice(Enum choice) => WritesNames ? choice.ToString() : JsonNode.Parse(choice.ToString("D"));

    /// <summary>Any flags together are a value as well. 0 is what every enum begins with, even if it has no name.</summary>
    static object? ReadChoice(JsonNode text, Type type)
    {
        if (!Enum.TryParse(type, TextOf(text) ?? text.ToJsonString(), out var choice))
            return null;
        var isKnown = type.IsDefined(typeof(FlagsAttribute), false)
            || Enum.IsDefined(type, choice)
            || choice.Equals(Enum.ToObject(type, 0));
        return isKnown ? choice : null;
    }

    // ---- lists and objects ----

    /// <summary>Returns false if the text doesn't fit the type. An empty place is read as null.</summary>
    public bool TryRead(JsonNode? text, Type type, out object? value)
    {
        value = Read(text, type);
        return value is not null || text is null && HasEmptyPlaces && (!type.IsValueType || WithoutNull(type) != type);
    }

    JsonArray WriteList(IList values, Type element) =>
        new([.. values.Cast<object?>().Select(value => Write(value, element))]);

    IList? ReadList(JsonNode text, Type type, Type element)
    {
        if (text is not JsonArray values)
            return null;
        var found = new object?[values.Count];
        for (var i = 0; i < found.Length; i++)
            if (!TryRead(values[i], element, out found[i]))
                return null;
        if (type.IsArray)
        {
            var array = Array.CreateInstance(element, found.Length);
            found.CopyTo(array, 0);
            return array;
        }
        var list = (IList)Activator.CreateInstance(type)!;
        foreach (var value in found)
            list.Add(value);
        return list;
    }

    JsonArray WritePairs(IDictionary pairs, Type[] types)
    {
        var text = new JsonArray();
        foreach (DictionaryEntry pair in pairs)
            text.Add((JsonNode)new JsonArray(Write(pair.Key, types[0]), Write(pair.Value, types[1])));
        return text;
    }

    IDictionary? ReadPairs(JsonNode text, Type type, Type[] types)
    {
        if (text is not JsonArray texts)
            return null;
        var pairs = (IDictionary)Activator.CreateInstance(type)!;
        foreach (var pair in texts)
        {
            if (pair is not JsonArray { Count: 2 } || Read(pair[0], types[0]) is not { } key || !TryRead(pair[1], types[1], out var value))
                return null;
            pairs[key] = value;
        }
        return pairs;
    }

    /// <summary>
    /// Whether the type is a struct or a class that only holds data. It is written with all its fields. References to objects of the scene
    /// and to other records can't be saved.
    /// </summary>
    static bool IsData(Type type) => type.IsValueType
        ? !type.IsPrimitive
        : type.Namespace?.StartsWith("Streethaul", StringComparison.Ordinal) == true
            && !type.IsAbstract
            && !type.IsAssignableTo(typeof(EngineObject))
            && !type.IsAssignableTo(typeof(AssetRecord))
            && !type.IsAssignableTo(typeof(IEnumerable))
            && !type.IsAssignableTo(typeof(Delegate));

    JsonObject WriteFields(object value, Type type) => writeFields(value, type);

    object? ReadFields(JsonNode text, Type type)
    {
        if (text is not JsonObject fields)
            return null;
        var value = type.IsValueType || type.GetConstructor([]) is not null
            ? Activator.CreateInstance(type)!
            : RuntimeHelpers.GetUninitializedObject(type);
        readFields(value, fields);
        return value;
    }
}
