using Streethaul.Entities;

namespace Streethaul.Common;

/// <summary>No errors may be logged.</summary>
sealed class NoErrors : TownCheck
{
    const int LongestLine = 200, StackShown = 4;

    int known;

    public override void Check(SeamsTown town, Faults faults)
    {
        var errors = town.Host.LogLines.Errors;
        // The log keeps only its last lines. If there are fewer errors than before, all of them are new.
        foreach (var error in errors.Length < known ? errors : errors.Skip(known))
        {
            var lines = error.Split('\n');
            var kind = lines[0][..Math.Min(lines[0].Length, LongestLine)];
            var stack = lines.Skip(1).Take(StackShown).Select(static line => line.Trim());
            faults.Add($"error: {kind}", Entity.Null, string.Join(Faults.Indent, stack));
        }
        known = errors.Length;
    }
}
