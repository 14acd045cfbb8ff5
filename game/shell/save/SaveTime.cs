using System.Globalization;

namespace Streethaul.Shell;

/// <summary>Writes and reads the time of a save as text, in UTC and in a form that doesn't depend on the machine's language.</summary>
static class SaveTime
{
    public static string Write(DateTime time) => time.ToString(CultureInfo.InvariantCulture);

    public static bool TryRead(string? text, out DateTime time) =>
        DateTime.TryParse(text, CultureInfo.CurrentCulture, Universal, out time)
        || DateTime.TryParse(text, CultureInfo.InvariantCulture, Universal, out time);

    /// <summary>The time for the player, as his clock shows it.</summary>
    public static string Describe(DateTime? time) =>
        time?.ToLocalTime().ToString("d MMM yyyy, HH:mm", CultureInfo.InvariantCulture) ?? "an unknown time";

    const DateTimeStyles Universal = DateTimeStyles.AssumeUniversal | DateTimeStyles.AdjustToUniversal;
}
