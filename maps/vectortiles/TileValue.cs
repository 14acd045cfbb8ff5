/*
 * Keeps one property value as a kind plus either a text or 64 raw bits, so numbers and booleans
 * need no object of their own. The implicit conversions store a value together with its kind. The
 * As properties read it back without looking at the kind, so callers check Kind first, as ToString
 * does.
 */
using System.Globalization;

namespace Streethaul.VectorTiles;

/// <summary>
/// Absent comes first, so it is the kind of a default TileValue, which the indexer of TileFeature
/// returns for a missing key.
/// </summary>
public enum TileValueKind : byte { Absent, Text, Float, Double, Signed, Unsigned, Boolean }

/// <summary>The value of a property: a text, a number or a boolean.</summary>
public readonly record struct TileValue
{
    readonly string? text;
    /// <summary>
    /// Equality compares these raw bits, the text and the kind, so a signed 1 differs from an
    /// unsigned 1, and 0.0 from -0.0.
    /// </summary>
    readonly long bits;

    public TileValueKind Kind { get; }

    TileValue(TileValueKind kind, long bits, string? text = null)
    {
        Kind = kind;
        this.bits = bits;
        this.text = text;
    }

    public static implicit operator TileValue(string value) => new(TileValueKind.Text, 0, value);
    public static implicit operator TileValue(float value) => new(TileValueKind.Float, BitConverter.SingleToInt32Bits(value));
    public static implicit operator TileValue(double value) => new(TileValueKind.Double, BitConverter.DoubleToInt64Bits(value));
    public static implicit operator TileValue(long value) => new(TileValueKind.Signed, value);
    public static implicit operator TileValue(int value) => new(TileValueKind.Signed, value);
    /// <summary>
    /// Values above long.MaxValue wrap to negative ones, and AsUnsigned wraps them back:
    /// ulong.MaxValue is kept as -1.
    /// </summary>
    public static implicit operator TileValue(ulong value) => new(TileValueKind.Unsigned, (long)value);
    public static implicit operator TileValue(bool value) => new(TileValueKind.Boolean, value ? 1 : 0);

    public string AsText => text ?? "";
    public float AsFloat => BitConverter.Int32BitsToSingle((int)bits);
    public double AsDouble => BitConverter.Int64BitsToDouble(bits);
    public long AsSigned => bits;
    public ulong AsUnsigned => (ulong)bits;
    public bool AsBoolean => bits != 0;

    /// <summary>
    /// Converts the value to a text in the given culture. 32-bit floats get 7 digits and 64-bit floats 15. An absent value becomes an empty
    /// text.
    /// </summary>
    public string ToString(IFormatProvider? culture) => Kind switch
    {
        TileValueKind.Text => AsText,
        TileValueKind.Float => AsFloat.ToString("G7", culture),
        TileValueKind.Double => AsDouble.ToString("G15", culture),
        TileValueKind.Signed => AsSigned.ToString(culture),
        TileValueKind.Unsigned => AsUnsigned.ToString(culture),
        TileValueKind.Boolean => AsBoolean ? "True" : "False",
        _ => "",
    };

    public override string ToString() => ToString(CultureInfo.InvariantCulture);
}
