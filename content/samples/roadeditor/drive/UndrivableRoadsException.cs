using System.Text.RegularExpressions;
using Streethaul.Sim.Roads;

namespace Streethaul.Content.Samples;

/// <summary>A step of the user has added roads on which cars can't drive.</summary>
sealed class UndrivableRoadsException(IReadOnlyList<TownMistake> mistakes) : FormatException(mistakes[0].Advice)
{
    public IReadOnlyList<TownMistake> Mistakes => mistakes;

    /// <param name="before">The network before the step. Mistakes that it had already don't count.</param>
    public static void ThrowIfNew(string? before, string now)
    {
        var found = DrivenTown.FindMistakes(now);
        if (found.Length == 0)
            return;
        HashSet<string> known = before is null ? [] : [.. DrivenTown.FindMistakes(before).Select(static mistake => mistake.Advice)];
        var added = found.Where(mistake => !known.Contains(mistake.Advice)).Take(DrivenTown.MostMistakes).ToArray();
        if (added.Length == 0)
            return;
        var old = before is null ? [] : KindsOf(before);
        var newPieces = KindsOf(now).Where(piece => !old.ContainsKey(piece.Key)).ToArray();
        throw new UndrivableRoadsException([.. added.Select(mistake => mistake with { Advice = WithoutNewNames(mistake.Advice) })]);

        string WithoutNewNames(string advice)
        {
            foreach (var (number, kind) in newPieces)
            {
                var name = kind == RoadSegmentType.CustomStraightRoad ? "the new street" : "the new junction";
                advice = Regex.Replace(advice, $@"\b{EditorPieces.NameOf(kind)} {number}\b", name);
            }
            return char.ToUpperInvariant(advice[0]) + advice[1..];
        }
    }

    /// <summary>Returns the kinds of all pieces by their numbers. The user never sees the names of those that aren't built.</summary>
    static Dictionary<int, RoadSegmentType> KindsOf(string network) => NetworkText.Parse(network)[PiecesPart.Name]!.AsArray().ToDictionary(
        static piece => piece!["number"]!.GetValue<int>(),
        static piece => Enum.Parse<RoadSegmentType>(piece!["type"]!.GetValue<string>()));
}
