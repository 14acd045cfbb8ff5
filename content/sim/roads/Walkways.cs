using Streethaul.Sim;
using Streethaul.Sim.Roads.Runtime;

namespace Streethaul.Content;

/// <summary>
/// Keeps pedestrians off the lanes. The road builder spreads pedestrian nodes evenly beside the lanes of each street. It ignores other
/// streets, and lanes cut the corner where two streets meet. So a node may lie on the asphalt, and a walkway may cut across a bend.
/// </summary>
sealed class Walkways
{
    public const float Tolerance = 0.1f; // metres

    // Distances in metres from the middle of a street.
    const float MiddleOfPavement = StreetPieces.HalfAsphalt + 1.25f;
    const float EdgeOfPavement = StreetPieces.HalfAsphalt + 0.5f;
    public const float EdgeOfAsphalt = StreetPieces.HalfAsphalt - Tolerance;

    /// <summary>Largest number of points on a walkway from one node to the next, including the two nodes.</summary>
    const int MostPlaces = 6;

    /// <summary>A node that is moved off one street may land on the next one, and is then moved again, up to this many times.</summary>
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
                    walkways.Connect(node, next);
        }
        WalkwayEnds.JoinOrRemove(roads, walkways.streets);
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
        while (line.Count < MostPlaces && streets.FindNearestOn(line, EdgeOfPavement) is var (piece, onKerb))
        {
            var better = OnPavement(onKerb);
            // Another point at the same place wouldn't lead farther off the kerb.
            if (line.Append(onKerb).Any(place => Vector3.Distance(place, better) <= Tolerance))
                break;
            line.Insert(piece, better);
        }
        node.Next = null;
        next.Previous = null;
        if (streets.FindNearestOn(line, EdgeOfAsphalt) is not null)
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
}
