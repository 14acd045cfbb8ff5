namespace Streethaul.Common;

/// <summary>Prints the lines of all reports in one form: a verdict, what was measured, the value, and its limit.</summary>
static class Figures
{
    public const string Holds = "holds ", Missed = "MISSED";
    const string NoVerdict = "      ";

    /// <summary>Prints a value that must not exceed its limit.</summary>
    public static void Show(string what, double value, double limit, string unit) =>
        Print(value <= limit ? Holds : Missed, what, value, unit, $"at most {limit:0.######} {unit}");

    /// <summary>Prints how often something happened that must never happen, with the first few cases.</summary>
    public static void ShowCases(string what, IReadOnlyCollection<string> cases)
    {
        Show(what, cases.Count, 0, "");
        foreach (var one in cases.Take(5))
            Note($"    {one}");
    }

    public static void AtLeast(string what, double value, double limit, string unit) =>
        Print(value >= limit ? Holds : Missed, what, value, unit, $"at least {limit:0.######} {unit}");

    /// <summary>Prints a value that has no limit, but helps to understand the others.</summary>
    public static void Tell(string what, double value, string unit, string remark = "") => Print(NoVerdict, what, value, unit, remark);

    /// <summary>Prints a heading or a detail.</summary>
    public static void Note(string text) => Console.WriteLine($"{NoVerdict} {text}");

    static void Print(string verdict, string what, double value, string unit, string against) =>
        Console.WriteLine($"{verdict} {what,-84} {value,10:0.###} {unit,-3} {against}".TrimEnd());

    public static double Median(IEnumerable<double> values) => Percentile(values, 50);

    public static double Percentile(IEnumerable<double> values, double percent)
    {
        var sorted = values.Order().ToArray();
        if (sorted.Length == 0)
            return 0;
        return sorted[Math.Min((int)(sorted.Length * percent / 100), sorted.Length - 1)];
    }

    /// <summary>How many minutes a report plays. MINUTES=30 before ./bench overrides the usual time.</summary>
    public static double Minutes(double usual) =>
        double.TryParse(Environment.GetEnvironmentVariable("MINUTES"), out var minutes) ? minutes : usual;

    /// <summary>Whether to run this part of a report. ONLY=Astana before ./bench selects the parts with that word in their names.</summary>
    public static bool IsWanted(string part) => part.Contains(Environment.GetEnvironmentVariable("ONLY") ?? "");
}
