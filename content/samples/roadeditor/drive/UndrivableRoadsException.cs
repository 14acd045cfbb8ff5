using System.Text.RegularExpressions;
using Streethaul.Sim.Roads;

namespace Streethaul.Content.Samples;

/// <summary>A step of the user has added roads on which cars can't drive.</summary>
sealed class UndrivableRoadsException(IReadOnlyList<TownMistake> mistakes) : FormatException(mistakes[0].Advice)
{
    static readonly Regex pieceName = new($@"\b({string.Join('|', EditorPieces.Names)}) (?<number>\d+)\b");

    public IReadOnlyList<TownMistake> Mistakes => mistakes;

    /// <param name="before">The text of the network before the step. Mistakes that it had already don't count.</param>
    /// <param name="now">The text of the network after the step.</param>
    public static void ThrowIfNew(EditedNetwork network, string before, string now)
    {
        var old = NumbersIn(before);
        var newPieces = network.Pieces.Where(piece => !old.Contains(EditedNetwork.NumberOf(piece))).ToDictionary(EditedNetwork.NumberOf);
        // PERF: laying out a large town takes a quarter of a second. Overlaps can already be found in the edited roads, and those that name
        // a new piece are surely new.
        var found = NamingNew([.. TownOverlaps.Find(network.Roads)]);
        if (found.Length == 0 && DrivenTown.FindMistakes(now) is { Length: > 0 } inTown)
        {
            found = NamingNew(inTown);
            if (found.Length == 0)
            {
                HashSet<string> known = [.. DrivenTown.FindMistakes(before).Select(static mistake => mistake.Advice)];
                found = [.. inTown.Where(mistake => !known.Contains(mistake.Advice))];
            }
        }
        if (found.Length > 0)
            throw new UndrivableRoadsException([.. found.Take(DrivenTown.MostMistakes)]);

        TownMistake[] NamingNew(TownMistake[] all) =>
            [.. all.Select(mistake => mistake with { Advice = Rename(mistake.Advice) }).Except(all)];

        // The user never sees the names of pieces that aren't built.
        string Rename(string advice)
        {
            var renamed = pieceName.Replace(advice, name =>
                !newPieces.TryGetValue(int.Parse(name.Groups["number"].Value), out var piece) ? name.Value
                : piece.IsCustomStraight ? "the new street"
                : "the new junction");
            return renamed == advice ? advice : char.ToUpperInvariant(renamed[0]) + renamed[1..];
        }
    }

    static HashSet<int> NumbersIn(string network) =>
        [.. NetworkText.Parse(network)[PiecesPart.Name]!.AsArray().Select(static piece => piece!["number"]!.GetValue<int>())];
}
