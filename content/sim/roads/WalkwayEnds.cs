using Streethaul.Sim.Roads.Runtime;

namespace Streethaul.Content;

/// <summary>Joins walkways that break off with others, or removes them. Otherwise people would turn to and fro at their ends.</summary>
static class WalkwayEnds
{
    /// <summary>Greatest distance in metres between two walkways that break off and are joined there.</summary>
    const float WidestGap = 10;

    public static void JoinOrRemove(IReadOnlyList<RuntimeSegmentCustom> roads, CentreLines streets)
    {
        List<PedestrianNodeData> ends = [.. roads.SelectMany(static road => road.PedestrianNodes).Where(IsLoose)];
        Join(ends, streets);
        ends.ForEach(RemoveDeadEnd);
        RemoveUnused(roads);
    }

    /// <summary>
    /// Joins walkways that break off near each other. Where streets meet at a narrow angle, the pavement between them ends before their
    /// junction, and people go round its end from one street to the other.
    /// </summary>
    static void Join(List<PedestrianNodeData> ends, CentreLines streets)
    {
        foreach (var end in ends)
            if (!end.CrosswalkNode && IsLoose(end) && FindNearest(end, ends, streets) is { } nearest)
            {
                Replace(end, null, nearest);
                Replace(nearest, null, end);
            }
    }

    /// <summary>
    /// Returns the nearest loose end to which people can walk straight on. Null if there is none. Those near the start of the walkway don't
    /// count, because people would walk in a small circle.
    /// </summary>
    static PedestrianNodeData? FindNearest(PedestrianNodeData end, List<PedestrianNodeData> ends, CentreLines streets)
    {
        var start = StartOf(end).Position;
        return ends
            .Where(other => other != end && IsLoose(other) && Vector3.Distance(other.Position, end.Position) < WidestGap)
            .Where(other => Vector3.Distance(other.Position, end.Position) < Vector3.Distance(other.Position, start))
            .Where(other => streets.FindNearestOn([end.Position, other.Position], Walkways.EdgeOfAsphalt) is null)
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

        bool IsUsed(Vector3 place) => Array.Exists(kerbs, kerb => Vector3.Distance(kerb, place) <= Walkways.Tolerance);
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
}
