using System.Numerics;

namespace Streethaul.Common;

/// <summary>
/// Shows what is behind a fault: FOLLOW=1621,1615 FROM=80 prints, from the 80th second on, where the people or cars with these entity
/// numbers are, and what they do.
/// </summary>
static class Followed
{
    static readonly string[] who = Environment.GetEnvironmentVariable("FOLLOW")?.Split(',') ?? [];
    static readonly double from = double.Parse(Environment.GetEnvironmentVariable("FROM") ?? "0");

    public static void Show(SeamsTown town, Sight sight)
    {
        if (who.Length == 0 || sight.Seconds < from)
            return;
        foreach (var one in sight.All)
            if (who.Contains(one.Who.Index.ToString()))
                Figures.Note(
                    $"{sight.Seconds:0.0} s, looks to {one.Forward:0.00}{Light(one)}{Lane(one)}: {EntityText.Of(town.Entities, one.Who)}");
    }

    static string Lane(in Seen one) => one.BesideLane is { } metres ? $", {metres:0.0} m to the right of its lane" : "";

    static string Light(in Seen one) => one.StopLine is not { } line ? ""
        : $", {Vector3.Dot(line.Place - one.Front, line.Forward):0.0} m before a {(line.IsRed ? "red" : "green or yellow")} light";
}
