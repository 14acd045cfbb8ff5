using System.Runtime.InteropServices;
using System.Text.Json;

namespace Streethaul.Features;

/// <summary>
/// PERF: thousands of features have the same layer, class and colour. They share one string instead of keeping a copy each.
/// </summary>
static class CommonTexts
{
    /// <summary>
    /// The latest string for each hash. Threads may overwrite each other's entries without a lock: at worst a string is created once more.
    /// </summary>
    static readonly string?[] latest = new string[1024];

    public static string? Read(JsonElement value)
    {
        if (value.ValueKind != JsonValueKind.String)
            return value.GetString();
        var hash = new HashCode();
        hash.AddBytes(JsonMarshal.GetRawUtf8Value(value));
        ref var place = ref latest[(uint)hash.ToHashCode() % latest.Length];
        if (place is { } known && value.ValueEquals(known))
            return known;
        var text = value.GetString();
        place = text;
        return text;
    }
}
