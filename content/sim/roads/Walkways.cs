using Streethaul.Sim;
using Streethaul.Sim.Roads.Runtime;

namespace Streethaul.Content;

/// <summary>
/// Keeps pedestrians off the lanes. The road builder spreads pedestrian nodes evenly beside the lanes of each street. It ignores other
/// streets, and lanes cut the corner where two streets meet. So a node may lie on the asphalt, and a walkway may cut across a bend.
/// </summary>
sealed class Walkways
{
    const float Tolerance = 0.1f; // metres

    // Distances in metres from the middle of a street.
    const float MiddleOfPavement = StreetPieces.HalfAsphalt + 1.25f;
    const float EdgeOfPavement = StreetPieces.HalfAsphalt + 0.5f;
    const float EdgeOfAsphalt = StreetPieces.HalfAsphalt - Tolerance;

    /// <summary>Distance in metres between the points of a walkway that are checked.</summary>
    const float Step = 1;

    /// <summary>Largest number of points on a walkway from one node to the next, including the two nodes.</summary>
    const int MostPlaces = 6;

    /// <summary>A node that is moved off one street may land on the next one, and is then moved again, up to this many times.</summary>
    const int MostMoves = 3;

    /// <summary>Greatest distance in metres between two walkways that break off and are joined there.</summary>
    const float WidestGap = 10;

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
                    walkways.Connect(node, next);
        }
        List<PedestrianNodeData> ends = [.. roads.SelectMany(static road => road.PedestrianNodes).Where(IsLoose)];
        walkways.Join(ends);
        ends.ForEach(RemoveDeadEnd);
        RemoveUnused(roads);
    }

    /// <summary>
    /// Returns the nearest point on a pavement, or the place itself if no street is near. If two streets leave no room between them, it
    /// returns the point halfway.
    /// </summary>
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

    /// <summary>Connects two nodes by a walkway that stays on the pavement. If there is none, they aren't connected.</summary>
    void Connect(PedestrianNodeData node, PedestrianNodeData next)
    {
        List<Vector3> line = [node.Position, next.Position];
        while (line.Count < MostPlaces && FindEdge(line) is var (piece, onKerb))
        {
            var better = OnPavement(onKerb);
            // Another point at the same place wouldn't lead farther off the kerb.
            if (line.Append(onKerb).Any(place => Vector3.Distance(place, better) <= Tolerance))
                break;
            line.Insert(piece, better);
        }
        node.Next = null;
        next.Previous = null;
        if (LeadsAmongCars(line))
            return;
        foreach (var place in line[1..^1])
        {
            var between = node.Owner!.CreatePedestrianNode(place, node.Width, node.Height, node.NodeShapeType, endNode: false);
            between.ChanceToSpawn = MathF.Min(node.ChanceToSpawn, next.ChanceToSpawn);
            node.ConnectNext(between);
            node = between;
        }
        node.ConnectNext(next);
    }

    /// <summary>
    /// Joins walkways that break off near each other. Where streets meet at a narrow angle, the pavement between them ends before their
    /// junction, and people go round its end from one street to the other.
    /// </summary>
    void Join(List<PedestrianNodeData> ends)
    {
        foreach (var end in ends)
            if (!end.CrosswalkNode && IsLoose(end) && FindNearest(end, ends) is { } nearest)
            {
                Replace(end, null, nearest);
                Replace(nearest, null, end);
            }
    }

    /// <summary>
    /// Returns the nearest loose end to which people can walk straight on. Null if there is none. Those near the start of the walkway don't
    /// count, because people would walk in a small circle.
    /// </summary>
    PedestrianNodeData? FindNearest(PedestrianNodeData end, List<PedestrianNodeData> ends)
    {
        var start = StartOf(end).Position;
        return ends
            .Where(other => other != end && IsLoose(other) && Vector3.Distance(other.Position, end.Position) < WidestGap)
            .Where(other => Vector3.Distance(other.Position, end.Position) < Vector3.Distance(other.Position, start))
            .Where(other => !LeadsAmongCars([end.Position, other.Position]))
            .MinBy(other => Vector3.Distance(other.Position, end.Position));
    }

    static PedestrianNodeData StartOf(PedestrianNodeData end)
    {
        PedestrianNodeData? last = null;
        var node = end;
        while (!node.CrosswalkNode && (node.Next == last ? node.Previous : node.Next) is { } next)
            (last, node) = (node, next);
        return node;
    }

    /// <summary>Removes a walkway that still breaks off, as far as the crosswalk where it begins.</summary>
    static void RemoveDeadEnd(PedestrianNodeData end)
    {
        while (!end.CrosswalkNode && IsLoose(end))
        {
            var before = end.Previous ?? end.Next!;
            Replace(end, before, null);
            Replace(before, end, null);
            end = before;
        }
    }

    /// <summary>
    /// Removes nodes without a walkway, so that no crosswalk leads to them. Where two road pieces meet, both have a node at the same place,
    /// and one walkway is enough for both.
    /// </summary>
    static void RemoveUnused(IReadOnlyList<RuntimeSegmentCustom> roads)
    {
        Vector3[] kerbs =
        [
            .. from road in roads
               from node in road.PedestrianNodes
               where node.CrosswalkNode && !IsAlone(node)
               select node.Position,
        ];
        foreach (var road in roads)
            road.PedestrianNodes.RemoveAll(node => IsAlone(node) && !(node.CrosswalkNode && IsUsed(node.Position)));

        bool IsUsed(Vector3 place) => Array.Exists(kerbs, kerb => Vector3.Distance(kerb, place) <= Tolerance);
    }

    /// <summary>Whether the node lacks a neighbour. At a crosswalk one is enough, because a walkway begins or ends there.</summary>
    static bool IsLoose(PedestrianNodeData node) => node.CrosswalkNode ? IsAlone(node) : node.Previous is null != node.Next is null;

    static bool IsAlone(PedestrianNodeData node) => node is { Previous: null, Next: null };

    static void Replace(PedestrianNodeData node, PedestrianNodeData? neighbour, PedestrianNodeData? other)
    {
        if (node.Next == neighbour)
            node.Next = other;
        else if (node.Previous == neighbour)
            node.Previous = other;
    }

    /// <summary>
    /// Returns the point at which a line comes nearest to a street, and the number of its piece. Null if it stays away from the kerb.
    /// </summary>
    (int Piece, Vector3 Place)? FindEdge(List<Vector3> line)
    {
        (int, Vector3)? found = null;
        var least = EdgeOfPavement;
        foreach (var (piece, place) in Along(line))
        {
            var distance = streets.DistanceTo(place, least);
            if (distance >= least)
                continue;
            least = distance;
            found = (piece, place);
        }
        return found;
    }

    bool LeadsAmongCars(List<Vector3> line) => Along(line).Any(at => IsAmongCars(at.Place));
    bool IsAmongCars(Vector3 place) => streets.DistanceTo(place, EdgeOfAsphalt) < EdgeOfAsphalt;

    static IEnumerable<(int Piece, Vector3 Place)> Along(List<Vector3> line)
    {
        for (var piece = 1; piece < line.Count; piece++)
        {
            var steps = MathF.Ceiling(Vector3.Distance(line[piece - 1], line[piece]) / Step);
            for (var i = 0; i <= steps; i++)
                yield return (piece, Vector3.Lerp(line[piece - 1], line[piece], i / MathF.Max(steps, 1)));
        }
    }
}
