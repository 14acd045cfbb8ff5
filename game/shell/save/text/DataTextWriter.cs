/*
 * Builds a readable text from a tree of values. Write picks the notation by the kind and calls
 * itself for elements and, through WriteObject, for members. A null list, array or object looks
 * the same as an empty one.
 */
using System.Globalization;
using System.Text;

namespace Streethaul.Shell;

/// <summary>Writes values in a form for people to read. <see cref="DataTextReader"/> can't read it, as its notation differs.</summary>
static class DataTextWriter
{
    public static string Write(TS_SerializedValue value) => value.Type switch
    {
        TS_SerializedType.Int => value.AsInt.ToString(CultureInfo.InvariantCulture),
        TS_SerializedType.UInt64 => value.AsUInt64.ToString(CultureInfo.InvariantCulture),
        TS_SerializedType.Bool => value.AsBool.ToString(),
        TS_SerializedType.Float32 => value.AsFloat32.ToString(CultureInfo.CurrentCulture),
        TS_SerializedType.Float64 => value.AsFloat64.ToString(CultureInfo.CurrentCulture),
        TS_SerializedType.String => value.AsString ?? "",
        TS_SerializedType.List => $"<{string.Join(", ", (value.AsList ?? []).Select(Write))}>",
        TS_SerializedType.Array => $"[{string.Join(", ", (value.AsArray ?? []).Select(Write))}]",
        TS_SerializedType.Object => WriteObject(value.AsObject),
        _ => "",
    };

    static string WriteObject(TS_SerializedObject? map)
    {
        var text = new StringBuilder("{\n");
        // Counts the members still to come, so that a comma follows each one but the last: with
        // two members it drops to 1, which gives a comma, and then to 0.
        var left = map?.Count ?? 0;
        foreach (var (key, value) in map ?? [])
            text.Append('\t').Append(key).Append(" = ").Append(Write(value)).Append(--left > 0 ? ",\n" : "\n");
        return text.Append("}\n").ToString();
    }
}
