/*
 * Splits a text at its separator and accepts exactly two parts; null or empty text just returns
 * false, while a wrong number of parts also calls onFailure.
 */
using System.Globalization;

namespace Streethaul.Util;

// Tiles and coordinates in texts.
public static partial class Helpers
{
    /// <summary>Reads "column/row". It doesn't check whether both are numbers.</summary>
    public static bool TryParseTileID(string? text, Action? onFailure, out string x, out string y)
    {
        (x, y) = ("0", "0");
        if (text.IsNullOrEmpty())
            return false;
        if (text.Split('/') is [var column, var row])
        {
            (x, y) = (column, row);
            return true;
        }
        onFailure?.Invoke();
        return false;
    }

    /// <summary>Reads "latitude, longitude".</summary>
    public static bool TryParseCoordinateString(string? text, Action? onFailure, out double latitude, out double longitude)
    {
        (latitude, longitude) = (0, 0);
        if (text.IsNullOrEmpty())
            return false;
        // The single & runs both calls even if the first fails, so "x, 13.4" returns false with 0
        // and 13.4.
        if (text.Split(',') is [var first, var second])
            return TryParse(first, out latitude) & TryParse(second, out longitude);
        onFailure?.Invoke();
        return false;
    }

    /// <summary>
    /// The invariant culture takes a point as decimal separator on any system, and the style allows
    /// the space after the comma.
    /// </summary>
    static bool TryParse(string text, out double value) => double.TryParse(text, NumberStyles.Any, CultureInfo.InvariantCulture, out value);
}
