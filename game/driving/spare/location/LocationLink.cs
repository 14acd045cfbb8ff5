using System.Text.RegularExpressions;

namespace Streethaul.Driving;

/// <summary>Finds latitude and longitude in the address of a map page.</summary>
public static partial class LocationLink
{
    /// <summary>Tried in this order: a marked place, a search, the centre of the view.</summary>
    static readonly Regex[] patterns = [Place(), Search(), View()];

    /// <summary>Returns latitude and longitude as they are written, and the index of the pattern that found them, or -1.</summary>
    public static (int Pattern, string Latitude, string Longitude) Read(string address)
    {
        for (var i = 0; i < patterns.Length; i++)
            if (patterns[i].Match(address) is { Success: true } found)
                return (i, found.Groups[1].Value, found.Groups[2].Value);
        return (-1, "", "");
    }

    [GeneratedRegex(@"3d(\d+(?:\.\d+)?)!.*?4d(\d+(?:\.\d+)?)(?=\D)")]
    private static partial Regex Place();

    [GeneratedRegex(@"/search/(\d+(?:\.\d+)?),.*?\+(\d+(?:\.\d+)?)\?")]
    private static partial Regex Search();

    [GeneratedRegex(@"@(-?\d+\.\d+),(-?\d+\.\d+)")]
    private static partial Regex View();
}
