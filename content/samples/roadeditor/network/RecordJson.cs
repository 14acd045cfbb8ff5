using System.Text.Json;
using System.Text.Json.Serialization;
using Streethaul.Sim.Samples;

namespace Streethaul.Content.Samples;

/// <summary>
/// Options for saving a network as JSON: vectors are written as [x, y, z], and enums by their names. Numbers that are too large for any
/// network are refused.
/// </summary>
static class RecordJson
{
    public static readonly JsonSerializerOptions Options = new()
    {
        PropertyNamingPolicy = JsonNamingPolicy.CamelCase,
        DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingNull,
        Converters = { new JsonStringEnumConverter(), new Number(), new Place(), new Turn() },
    };

    sealed class Number : JsonConverter<float>
    {
        public override float Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
            reader.TokenType == JsonTokenType.Number && reader.TryGetSingle(out var number) && MathF.Abs(number) <= SettingsText.Farthest
                ? number
                : throw new JsonException("a number is missing or out of reach");

        /// <summary>Throws an exception for a number that couldn't be read again.</summary>
        public override void Write(Utf8JsonWriter writer, float value, JsonSerializerOptions options)
        {
            if (!(MathF.Abs(value) <= SettingsText.Farthest))
                throw new FormatException("it is too far away");
            writer.WriteNumberValue(value + 0f); // adding 0 turns -0 into 0
        }
    }

    sealed class Place : JsonConverter<Vector3>
    {
        public override Vector3 Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
            JsonSerializer.Deserialize<float[]>(ref reader, options) is [var x, var y, var z]
                ? new(x, y, z)
                : throw new JsonException("a place has three numbers");

        public override void Write(Utf8JsonWriter writer, Vector3 value, JsonSerializerOptions options) =>
            JsonSerializer.Serialize(writer, (float[])[value.X, value.Y, value.Z], options);
    }

    sealed class Turn : JsonConverter<Quaternion>
    {
        public override Quaternion Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
            JsonSerializer.Deserialize<float[]>(ref reader, options) is [var x, var y, var z, var w]
                && new Quaternion(x, y, z, w) is var turn
                && turn.LengthSquared() is > 0.9f and < 1.1f
                ? turn
                : throw new JsonException("a rotation has four numbers");

        public override void Write(Utf8JsonWriter writer, Quaternion value, JsonSerializerOptions options) =>
            JsonSerializer.Serialize(writer, (float[])[value.X, value.Y, value.Z, value.W], options);
    }
}
