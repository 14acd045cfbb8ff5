using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;
using Streethaul.Sim.Samples;

namespace Streethaul.Content.Samples;

/// <summary>Options for saving a network as JSON. Numbers that are too large for any network are refused.</summary>
static class RecordJson
{
    public static readonly JsonSerializerOptions Options = new()
    {
        PropertyNamingPolicy = JsonNamingPolicy.CamelCase,
        DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingNull,
        Converters = { new SingleValues() },
    };

    /// <summary>Numbers, places, rotations and enums have the same form as in the settings, which are in the same file.</summary>
    sealed class SingleValues : JsonConverterFactory
    {
        static readonly Type[] types = [typeof(float), typeof(Vector2), typeof(Vector3), typeof(Quaternion)];

        public override bool CanConvert(Type type) => type.IsEnum || types.Contains(type);

        public override JsonConverter? CreateConverter(Type type, JsonSerializerOptions options) =>
            (JsonConverter?)Activator.CreateInstance(typeof(SingleValue<>).MakeGenericType(type));
    }

    sealed class SingleValue<T> : JsonConverter<T> where T : struct
    {
        public override T Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
            SettingsText.ReadValue(JsonNode.Parse(ref reader), typeof(T)) is T value && IsUsable(value)
                ? value
                : throw new JsonException($"a {type.Name} is damaged or out of reach");

        /// <summary>Throws an exception for a value that couldn't be read again.</summary>
        public override void Write(Utf8JsonWriter writer, T value, JsonSerializerOptions options)
        {
            var text = SettingsText.WriteValue(value, typeof(T))!;
            if (SettingsText.ReadValue(text, typeof(T)) is null)
                throw new FormatException("it is too far away");
            text.WriteTo(writer);
        }

        static bool IsUsable(object value) => value is not Quaternion turn || turn.LengthSquared() is > 0.9f and < 1.1f;
    }
}
