using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// A stretch of the oncoming lane that a car needs for a while. Those who come along there see somebody on it, and wait.
/// </summary>
readonly struct OncomingLane(EntityManager entities, PathGraphSystem.Singleton graph, CarHashMap cars, LinePast line)
{
    /// <summary>Metres that somebody keeps from the stretch, and metres a second squared at which he brakes gently.</summary>
    const float Distance = 12, Braking = 4;

    readonly int path = line.Oncoming;
    readonly Vector3 begin = graph.GetClosestPoint(line.Oncoming, line.End);
    readonly Vector3 end = graph.GetClosestPoint(line.Oncoming, line.Places[0].Position);

    /// <summary>Whether nobody is on it, and everybody who comes can stop in good time.</summary>
    internal bool IsFree()
    {
        if (!IsFree(path))
            return false;
        foreach (int before in graph.GetConnectedByPaths(path))
            if (!IsFree(before))
                return false;
        return true;
    }

    bool IsFree(int lane)
    {
        Vector3 direction = Vector3.Normalize(end - begin);
        foreach (ref readonly CarHashData other in cars[lane])
        {
            bool isPast = Vector3.Dot(other.BackwardPoint - end, direction) > 0;
            float needed = Distance + other.Speed + other.Speed * other.Speed / (2 * Braking);
            if (!isPast && Vector3.Distance(other.ForwardPoint, begin) < needed + Vector3.Distance(begin, end))
                return false;
        }
        return true;
    }

    internal Entity Claim(Entity car)
    {
        Vector3 middle = (begin + end) / 2, direction = Vector3.Normalize(end - begin);
        graph.GetClosestPoint(path, middle, out int segment);
        Entity claim = entities.Create(ComponentType.Of<TrafficGuestComponent>());
        entities.Write<TrafficGuestComponent>(claim).Seen = new CarHashData
        {
            MainEntity = car,
            Position = middle,
            Rotation = Rotations.Look(direction),
            Forward = direction,
            Bounds = new BoundsComponent { Extents = new(1, 1, Vector3.Distance(begin, end) / 2) },
            Destination = graph.GetEndPosition(path),
            CurrentNodeIndex = -1,
            DestinationNodeIndex = -1,
            PathIndex = path,
            NextPathIndex = -1,
            LocalPathNodeIndex = Math.Min(segment + 1, graph.GetRouteNodes(path).Length - 1),
            Priority = graph.GetPathData(path).Priority,
            DistanceToEnd = Vector3.Distance(middle, graph.GetEndPosition(path)),
        };
        return claim;
    }
}
