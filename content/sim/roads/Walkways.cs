using Streethaul.Sim;
using Streethaul.Sim.Roads.Runtime;

namespace Streethaul.Content;

/// <summary>
/// Keeps people off the lanes. The builder of a street spreads their nodes evenly and knows of no other street. So the way to the next node
/// may cut across a bend, and the pavement between the two roads of an avenue may lie on one of them.
/// </summary>
static class Walkways
{
    /// <summary>Metres from the middle of a street.</summary>
    const float MiddleOfPavement = StreetPieces.HalfAsphalt + 1.25f;
    const float EdgeOfPavement = StreetPieces.HalfAsphalt + 0.5f;
    const float AmongCars = StreetPieces.HalfAsphalt - 0.5f;

    /// <summary>Metres between a street and the straight line from its start to its end.</summary>
    const float LeastBend = 0.5f;
    const int MostNodesInBend = 4;

    public static void KeepOffLanes(IReadOnlyList<RuntimeSegmentCustom> roads, IReadOnlyList<List<Vector3>> streets)
    {
        var lines = new CentreLines();
        foreach (var street in streets) lines.Add(street);
        foreach (var road in roads)
        {
            if (!road.StraightRoad) continue;
            LeadRoundBends(road);
            Cut(road, lines);
        }
    }

    // ---- bends ----

    static void LeadRoundBends(RuntimeSegmentCustom road)
    {
        if (MiddleOf(road) is not { } middle || !Bends(middle)) return;
        foreach (var node in road.PedestrianNodes)
            if (!node.CrosswalkNode) node.Position = OnPavement(middle, node.Position);
        foreach (var node in road.PedestrianNodes.ToArray()) AddNodesAfter(node, middle);
    }

    /// <summary>Between the first lanes of both directions.</summary>
    static List<Vector3>? MiddleOf(RuntimeSegmentCustom road)
    {
        var there = road.AllPaths.Find(static path => path is { ConnectedNodeIndex: 1, ConnectedLaneIndex: 0 })?.Waypoints;
        var back = road.AllPaths.Find(static path => path is { ConnectedNodeIndex: 0, ConnectedLaneIndex: 0 })?.Waypoints;
        return there?.Count == back?.Count ? there?.Select((point, i) => (point + back![^(i + 1)]) / 2).ToList() : null;
    }

    static bool Bends(List<Vector3> line)
    {
        var whole = line[^1] - line[0];
        return line.Exists(point => Vector3.Distance(Math3d.ProjectPointOnLineSegment(line[0], line[0] + whole, point), point) > LeastBend);
    }

    static Vector3 OnPavement(List<Vector3> middle, Vector3 place)
    {
        var nearest = middle[0];
        for (var i = 1; i < middle.Count; i++)
        {
            var point = Math3d.ProjectPointOnLineSegment(middle[i - 1], middle[i], place);
            if (Vector3.DistanceSquared(point, place) < Vector3.DistanceSquared(nearest, place)) nearest = point;
        }
        return nearest + (place - nearest).Normalized() * MiddleOfPavement;
    }

    static void AddNodesAfter(PedestrianNodeData node, List<Vector3> middle)
    {
        for (var i = 0; i < MostNodesInBend && node.Next is { } next; i++)
        {
            if (FindBend(middle, node.Position, next.Position) is not { } place) return;
            var between = node.Owner!.CreatePedestrianNode(place, node.Width, node.Height, node.NodeShapeType, endNode: false);
            node.ConnectNext(between);
            between.ConnectNext(next);
            node = between;
        }
    }

    /// <summary>A place on the pavement where the straight way comes nearest to the street, if it leaves the pavement there.</summary>
    static Vector3? FindBend(List<Vector3> middle, Vector3 from, Vector3 to)
    {
        Vector3? bend = null;
        var least = EdgeOfPavement;
        foreach (var point in middle)
        {
            var away = Math3d.ProjectPointOnLineSegment(from, to, point) - point;
            if (away.Length() >= least) continue;
            least = away.Length();
            bend = point + away.Normalized() * MiddleOfPavement;
        }
        return bend;
    }

    // ---- other streets ----

    static void Cut(RuntimeSegmentCustom road, CentreLines streets)
    {
        foreach (var node in road.PedestrianNodes)
            if (node.Next is { } next && LeadsAmongCars(node.Position, next.Position, streets))
            {
                node.Next = null;
                next.Previous = null;
            }
        road.PedestrianNodes.RemoveAll(static node => node is { CrosswalkNode: false, Previous: null, Next: null });
    }

    static bool LeadsAmongCars(Vector3 from, Vector3 to, CentreLines streets) =>
        streets.DistanceTo(to, AmongCars) < AmongCars || streets.DistanceTo((from + to) / 2, AmongCars) < AmongCars;
}
