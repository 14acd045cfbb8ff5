using Streethaul.Sim;
using Streethaul.Sim.Roads.Runtime;

namespace Streethaul.Content;

/// <summary>
/// Keeps people off the lanes. The builder of a street spreads their nodes evenly beside its lanes, which cut the corner where two
/// streets meet, and knows of no other street. So a node may lie on the asphalt, and the way to the next one may cut across a bend.
/// </summary>
sealed class Walkways
{
    /// <summary>Metres from the middle of a street.</summary>
    const float MiddleOfPavement = StreetPieces.HalfAsphalt + 1.25f;
    const float EdgeOfPavement = StreetPieces.HalfAsphalt + 0.5f;
    const float AmongCars = StreetPieces.HalfAsphalt - Tolerance;
    const float Tolerance = 0.1f;

    /// <summary>Metres between the places at which a way is looked at.</summary>
    const float Step = 1;

    /// <summary>On the way from one node to the next, with these two.</summary>
    const int MostPlaces = 6;

    /// <summary>Whoever is moved off one street may come to stand on the next one.</summary>
    const int MostMoves = 3;

    readonly CentreLines streets = new();

    public static void KeepOffLanes(IReadOnlyList<RuntimeSegmentCustom> roads, IReadOnlyList<List<Vector3>> streets)
    {
        var walkways = new Walkways();
        foreach (var street in streets)
            walkways.streets.Add(street);
        foreach (var road in roads)
        {
            foreach (var node in road.PedestrianNodes)
                node.Position = walkways.OnPavement(node.Position);
            foreach (var node in road.PedestrianNodes.ToArray())
                if (node.Next is { } next)
                    walkways.Lead(node, next);
            road.PedestrianNodes.RemoveAll(node =>
                node is { Previous: null, Next: null } && (!node.CrosswalkNode || walkways.IsAmongCars(node.Position)));
        }
    }

    /// <summary>The place itself if no street is near. Between two streets that leave no room, halfway.</summary>
    Vector3 OnPavement(Vector3 place)
    {
        var middle = place;
        for (var i = 0; i < MostMoves; i++)
        {
            if (streets.FindNearest(place, MiddleOfPavement - Tolerance) is not { } nearest)
                return place;
            middle = nearest;
            place = middle + (place - middle).Normalized() * MiddleOfPavement;
        }
        return streets.FindNearest(place, MiddleOfPavement - Tolerance) is { } other ? (middle + other) / 2 : place;
    }

    /// <summary>Links two nodes by a way that keeps to the pavement, or not at all.</summary>
    void Lead(PedestrianNodeData node, PedestrianNodeData next)
    {
        List<Vector3> way = [node.Position, next.Position];
        while (way.Count < MostPlaces
            && FindEdge(way) is var (piece, place)
            && OnPavement(place) is var better
            && Vector3.Distance(better, place) > Tolerance)
            way.Insert(piece, better);
        node.Next = null;
        next.Previous = null;
        if (LeadsAmongCars(way))
            return;
        foreach (var place in way[1..^1])
        {
            var between = node.Owner!.CreatePedestrianNode(place, node.Width, node.Height, node.NodeShapeType, endNode: false);
            between.ChanceToSpawn = MathF.Min(node.ChanceToSpawn, next.ChanceToSpawn);
            node.ConnectNext(between);
            node = between;
        }
        node.ConnectNext(next);
    }

    /// <summary>Where the way comes nearest to a street, and on which of its pieces. Null if it keeps away from the kerb.</summary>
    (int Piece, Vector3 Place)? FindEdge(List<Vector3> way)
    {
        (int, Vector3)? found = null;
        var least = EdgeOfPavement;
        foreach (var (piece, place) in Along(way))
        {
            var distance = streets.DistanceTo(place, least);
            if (distance >= least)
                continue;
            least = distance;
            found = (piece, place);
        }
        return found;
    }

    bool LeadsAmongCars(List<Vector3> way) => Along(way).Any(at => IsAmongCars(at.Place));
    bool IsAmongCars(Vector3 place) => streets.DistanceTo(place, AmongCars) < AmongCars;

    static IEnumerable<(int Piece, Vector3 Place)> Along(List<Vector3> way)
    {
        for (var piece = 1; piece < way.Count; piece++)
        {
            var steps = MathF.Ceiling(Vector3.Distance(way[piece - 1], way[piece]) / Step);
            for (var i = 0; i <= steps; i++)
                yield return (piece, Vector3.Lerp(way[piece - 1], way[piece], i / MathF.Max(steps, 1)));
        }
    }
}
