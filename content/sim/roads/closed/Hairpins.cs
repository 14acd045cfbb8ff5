using Streethaul.Sim.Roads.Runtime;

namespace Streethaul.Content;

/// <summary>
/// Finds streets that turn back right beside a junction, where cars would have to turn on the spot. If two streets of the map leave a
/// junction in the same direction, one of them begins on another side, and bends back from there.
/// </summary>
static class Hairpins
{
    /// <summary>Length in metres in which no car can turn back.</summary>
    const float TooTight = 4;

    public static IEnumerable<(TrafficNodeData Start, PathData Path)> Find(IReadOnlyList<RuntimeSegmentCustom> roads) =>
        from road in roads
        where road.StraightRoad && TurnsBack(road)
        from start in road.Nodes
        from path in LaneLinks.PathsFrom(start)
        select (start, path);

    /// <summary>
    /// Whether a lane of the street turns on the spot. Only the inner one does, but cars on the outer one would swing over it.
    /// </summary>
    static bool TurnsBack(RuntimeSegmentCustom street) =>
        street.Nodes.Exists(start => LaneLinks.PathsFrom(start).Any(lane =>
            TurnsBack(lane.Waypoints, start) || TurnsBack(Enumerable.Reverse(lane.Waypoints), street.Nodes[lane.ConnectedNodeIndex])));

    /// <param name="lane">Its points, beginning at this end. The end looks out of the street.</param>
    static bool TurnsBack(IEnumerable<Vector3> lane, TrafficNodeData end)
    {
        var first = lane.First();
        var next = lane.FirstOrDefault(point => Vector3.Distance(first, point) > TooTight, first);
        return Vector3.Dot(next - first, end.Forward) > 0;
    }
}
