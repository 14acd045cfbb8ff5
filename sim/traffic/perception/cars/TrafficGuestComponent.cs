using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// Makes the city's cars treat something else as a car, such as the player's truck: they give way to it and wait behind it. The
/// system that created the entity keeps this up to date. A vehicle that is on several paths at once has an entity for each.
/// </summary>
public struct TrafficGuestComponent
{
    public CarHashData Seen;

    /// <summary>What cars see of something that stands on a lane and looks along it. It drives to no node.</summary>
    public static CarHashData StandingOn(PathGraphSystem.Singleton graph, int path, Vector3 place)
    {
        graph.GetClosestPoint(path, place, out var segment);
        var direction = graph.GetDirection(path, segment);
        var end = graph.GetEndPosition(path);
        return new()
        {
            Position = place,
            Forward = direction,
            Rotation = Rotations.Look(direction),
            Destination = end,
            CurrentNodeIndex = -1,
            DestinationNodeIndex = -1,
            PathIndex = path,
            NextPathIndex = -1,
            LocalPathNodeIndex = Math.Min(segment + 1, graph.GetRouteNodes(path).Length - 1),
            Priority = graph.GetPathData(path).Priority,
            DistanceToEnd = Vector3.Distance(place, end),
            States = State.IsIdle,
        };
    }
}
