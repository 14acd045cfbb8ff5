/*
 * Prints values beside their limits and remembers in AllKept whether one was exceeded.
 */
namespace Streethaul.Bench;

/// <summary>Prints measured figures beside the limits they have to keep.</summary>
static class Figures
{
    public static bool AllKept { get; private set; } = true;

    public static void Show(string what, double value, double limit, string unit)
    {
        var isKept = value <= limit;
        AllKept &= isKept;
        // Trimmed before the bracket is added, so an empty unit leaves no gap.
        Console.WriteLine($"{(isKept ? "  " : "! ")}{what,-70} {value,10:0.###} {unit,-3} (at most {limit} {unit}".TrimEnd() + ")");
    }

    public static double Median(IEnumerable<double> values)
    {
        var sorted = values.Order().ToArray();
        // With an even count, this is the upper middle value.
        return sorted[sorted.Length / 2];
    }
}
