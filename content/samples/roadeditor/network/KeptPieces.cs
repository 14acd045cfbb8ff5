using System.Text.Json.Nodes;
using Streethaul.Sim.Roads;

namespace Streethaul.Content.Samples;

/// <summary>
/// Finds the pieces that can stay when one text of a network replaces another. To create all pieces again would take over a second in a
/// large network.
/// </summary>
static class KeptPieces
{
    /// <summary>
    /// Marks a piece with a walkway that was split, to join another piece's parking places there. When these go, the piece has to be
    /// created again, so that its walkway is whole.
    /// </summary>
    sealed class HasPartedWalkway : SceneComponent;

    /// <summary>Has to be called after parking places were joined to the nearest walkway, which may belong to another piece.</summary>
    public static void MarkNeighbours(RoadSegmentCreator piece)
    {
        var neighbours = piece.CornerNodes.Object.GetInChildren<PedestrianNode>()
            .SelectMany(static node => node.DefaultConnectedPedestrianNodes)
            .Select(EditedNetwork.PieceOf)
            .OfType<RoadSegmentCreator>();
        foreach (var neighbour in neighbours.Where(other => other != piece).Distinct().ToArray())
            neighbour.Object.GetOrAdd<HasPartedWalkway>();
    }

    /// <summary>Returns the numbers of the pieces that are the same in both texts, and that no other part or piece has changed.</summary>
    public static HashSet<int> Find(EditedNetwork network, JsonObject before, JsonObject after, IEnumerable<NetworkPart> parts)
    {
        NetworkPart[] changing = [.. parts.Where(static part => part.ChangesPieces)];
        if (changing.Any(part => part.ChangesAllPieces(before[part.Key]) || part.ChangesAllPieces(after[part.Key])))
            return [];
        var old = PiecesOf(before);
        var now = PiecesOf(after);
        HashSet<int> kept = [.. now.Select(static piece => piece.Number)];
        kept.ExceptWith(old.Except(now).Concat(now.Except(old)).Select(static piece => piece.Number));
        kept.ExceptWith(network.Pieces.Where(static piece => piece.Get<HasPartedWalkway>() is not null).Select(EditedNetwork.NumberOf));
        foreach (var part in changing)
        {
            kept.ExceptWith(PiecesNamedIn(before[part.Key]));
            kept.ExceptWith(PiecesNamedIn(after[part.Key]));
        }
        return kept;
    }

    static (int Number, string Text)[] PiecesOf(JsonObject network) =>
        [.. network[PiecesPart.Name]!.AsArray().Select(static piece => (piece!["number"]!.GetValue<int>(), piece.ToJsonString()))];

    /// <summary>All names of a piece's parts begin with its number.</summary>
    static IEnumerable<int> PiecesNamedIn(JsonNode? text) => text switch
    {
        JsonObject record => record.SelectMany(static field => PiecesNamedIn(field.Value)),
        JsonArray list => list.SelectMany(PiecesNamedIn),
        JsonValue value when value.TryGetValue(out string? name) && int.TryParse(name.Split('.')[0], out var number) => [number],
        _ => [],
    };
}
