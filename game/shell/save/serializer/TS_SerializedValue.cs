/*
 * Holds one node of the tree that stands between records and bytes: a kind, a number, and a
 * reference to a text or collection. Values are made by the implicit conversions, which lead to
 * the constructors, and are read by the As properties or the explicit conversions. These look only
 * at the field they need and don't check the kind, so a mismatch gives a default or a marker
 * number and no exception. Copies of a value share the same array, list or object, so a change
 * inside it shows in each copy.
 */
namespace Streethaul.Shell;

/// <summary>The kind of a value. It is stored as a byte in front of the value.</summary>
public enum TS_SerializedType : byte
{
    /// <summary>
    /// These numbers are part of the saved bytes, so changing one makes stored data of that kind
    /// unreadable. None of them is 0, so default(TS_SerializedValue) has no known kind: the writer
    /// stores just its byte, which the reader doesn't recognize.
    /// </summary>
    Int = 0x11,
    UInt64 = 0x44,
    List = 0x77,
    Array = 0xAA,
    Bool = 0xBB,
    String = 0xCC,
    Float64 = 0xDD,
    Object = 0xEE,
    Float32 = 0xFF,
}

/// <summary>
/// A stored value. All numbers except UInt64 are kept as a double, and are converted to the type that the reader expects,
/// whatever their kind. So a field can change from int to float, and older files can still be read.
/// </summary>
public readonly struct TS_SerializedValue
{
    /// <summary>
    /// Stands in the number field of texts and collections, so AsInt gives -99999 for them and not
    /// 0.
    /// </summary>
    const double kNotInitialized = -99999f;

    /// <summary>
    /// Kept apart because a double holds whole numbers exactly only up to 2^53: 9007199254740993
    /// would become 9007199254740992. The two fields don't mix: AsUInt64 gives 0 for an Int, and
    /// AsInt gives 0 for a UInt64.
    /// </summary>
    public readonly ulong ValueUInt64;
    public readonly double ValueFloat64;

    /// <summary>The text, array, list or object. Null for numbers, or if the value itself is null.</summary>
    public readonly object? ValueRaw;
    public readonly TS_SerializedType Type;

    TS_SerializedValue(TS_SerializedType type, double number)
    {
        Type = type;
        ValueFloat64 = number;
    }

    TS_SerializedValue(TS_SerializedType type, object? raw)
    {
        Type = type;
        ValueFloat64 = kNotInitialized;
        ValueRaw = raw;
    }

    public TS_SerializedValue(int value) : this(TS_SerializedType.Int, value) { }

    public TS_SerializedValue(ulong value)
    {
        Type = TS_SerializedType.UInt64;
        ValueUInt64 = value;
    }

    public TS_SerializedValue(bool value) : this(TS_SerializedType.Bool, value ? 1 : 0) { }
    public TS_SerializedValue(float value) : this(TS_SerializedType.Float32, (double)value) { }
    public TS_SerializedValue(double value) : this(TS_SerializedType.Float64, value) { }
    /// <summary>
    /// A null text keeps the kind String. The writer stores it as "", so it comes back empty and
    /// not null, while null collections stay null.
    /// </summary>
    public TS_SerializedValue(string? value) : this(TS_SerializedType.String, (object?)value) { }
    public TS_SerializedValue(TS_SerializedValue[]? value) : this(TS_SerializedType.Array, (object?)value) { }
    public TS_SerializedValue(List<TS_SerializedValue>? value) : this(TS_SerializedType.List, (object?)value) { }
    public TS_SerializedValue(TS_SerializedObject? value) : this(TS_SerializedType.Object, (object?)value) { }

    /// <summary>
    /// The cast cuts off the fraction, so 2.9 gives 2 and -2.9 gives -2. A double holds each int
    /// exactly, so a stored int comes back unchanged.
    /// </summary>
    public int AsInt => (int)ValueFloat64;
    public float AsFloat32 => (float)ValueFloat64;
    public double AsFloat64 => ValueFloat64;
    public ulong AsUInt64 => ValueUInt64;
    /// <summary>
    /// The fraction is cut off first, so 1.5 counts as true, but 2 and -1 count as false.
    /// </summary>
    public bool AsBool => AsInt == 1;
    public string? AsString => ValueRaw as string;
    /// <summary>
    /// Arrays and lists aren't converted into each other: a stored List gives null here, and a
    /// stored Array gives null from AsList. ListForm and ArrayForm then set their variable to null.
    /// </summary>
    public TS_SerializedValue[]? AsArray => ValueRaw as TS_SerializedValue[];
    public List<TS_SerializedValue>? AsList => ValueRaw as List<TS_SerializedValue>;
    public TS_SerializedObject? AsObject => ValueRaw as TS_SerializedObject;

    public static implicit operator TS_SerializedValue(int value) => new(value);
    public static implicit operator TS_SerializedValue(ulong value) => new(value);
    public static implicit operator TS_SerializedValue(bool value) => new(value);
    public static implicit operator TS_SerializedValue(float value) => new(value);
    public static implicit operator TS_SerializedValue(double value) => new(value);
    public static implicit operator TS_SerializedValue(string? value) => new(value);
    public static implicit operator TS_SerializedValue(TS_SerializedValue[]? value) => new(value);
    public static implicit operator TS_SerializedValue(List<TS_SerializedValue>? value) => new(value);
    public static implicit operator TS_SerializedValue(TS_SerializedObject? value) => new(value);

    public static explicit operator int(TS_SerializedValue value) => value.AsInt;
    public static explicit operator ulong(TS_SerializedValue value) => value.AsUInt64;
    public static explicit operator float(TS_SerializedValue value) => value.AsFloat32;
    public static explicit operator double(TS_SerializedValue value) => value.AsFloat64;
    public static explicit operator string?(TS_SerializedValue value) => value.AsString;

    /// <summary>Stricter than <see cref="AsBool"/>: only exactly 1 is true.</summary>
    public static explicit operator bool(TS_SerializedValue value) => value.ValueFloat64 == 1;

    public bool TryGetValue(string key, out TS_SerializedValue value)
    {
        // Needed because the test below can stop before the map sets the value, for another kind
        // or a null object.
        value = default;
        return Type == TS_SerializedType.Object && AsObject is { } map && map.TryGetValue(key, out value);
    }

    /// <summary>
    /// The literal 0 is an int, so the four number kinds give a value of kind Int. It reads as 0
    /// through AsUInt64 too, since that field stays 0. Texts and collections keep the requested
    /// kind and are null.
    /// </summary>
    public static TS_SerializedValue Default(TS_SerializedType type) => type switch
    {
        TS_SerializedType.Int or TS_SerializedType.UInt64 or TS_SerializedType.Float32 or TS_SerializedType.Float64 => 0,
        TS_SerializedType.Bool => false,
        TS_SerializedType.String or TS_SerializedType.Array or TS_SerializedType.List or TS_SerializedType.Object => new(type, null),
        _ => throw new NotSupportedException($"There is no kind {type}."),
    };

    /// <summary>
    /// Reaches inner values by recursion, as string.Join calls ToString on each element. A Bool
    /// appears as 1 or 0, because its number is printed.
    /// </summary>
    public override string ToString() => Type switch
    {
        TS_SerializedType.UInt64 => ValueUInt64.ToString(),
        TS_SerializedType.Int or TS_SerializedType.Bool or TS_SerializedType.Float32 or TS_SerializedType.Float64 =>
            ValueFloat64.ToString(),
        TS_SerializedType.String => AsString ?? "Null (String)",
        TS_SerializedType.List => AsList is { } list ? string.Join(", ", list) : "Null (List)",
        TS_SerializedType.Array => AsArray is { } array ? string.Join(", ", array) : "Null (Array)",
        TS_SerializedType.Object => AsObject is { } map ? string.Join(", ", map.Select(e => $"[{e.Key}, {e.Value}]")) : "Null (Object)",
        _ => "Not Supported Type",
    };
}
