using System.Globalization;

namespace Streethaul.Shell;

/// <summary>The text form of the moment of a save: universal time, the same on every machine.</summary>
static class SaveTime
{
    public static string Write(DateTime time) => time.ToString(CultureInfo.InvariantCulture);

    public static bool TryRead(string? text, out DateTime time) =>
        DateTime.TryParse(text, CultureInfo.CurrentCulture, Universal, out time)
        || DateTime.TryParse(text, CultureInfo.InvariantCulture, Universal, out time);

    const DateTimeStyles Universal = DateTimeStyles.AssumeUniversal | DateTimeStyles.AdjustToUniversal;
}
