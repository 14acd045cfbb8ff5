using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// The stretch of another lane, mostly the oncoming one, that a car needs to pass what blocks its own lane. The car reserves it by an
/// entity that the cars on that lane treat as a vehicle, so that they wait before it.
/// </summary>
readonly struct BorrowedLane(EntityManager entities, PathGraphSystem.Singleton graph, CarHashMap cars, PassingLine line)
{
    /// <summary>Metres that an oncoming car on the lane has to keep from the stretch when it stops.</summary>
    const float DistanceAhead = 12;

    /// <summary>The same for a car that comes from behind.</summary>
    const float DistanceBehind = 3;

    readonly int path = line.Borrowed;
    readonly float distance = IsOncoming(graph, line) ? DistanceAhead : DistanceBehind;

    /// <summary>The cars on the lane come to this end of the stretch first.</summary>
    readonly Vector3 begin = graph.GetClosestPoint(line.Borrowed, IsOncoming(graph, line) ? line.End : line.Places[0].Position);
    readonly Vector3 end = graph.GetClosestPoint(line.Borrowed, IsOncoming(graph, line) ? line.Places[0].Position : line.End);

    static bool IsOncoming(PathGraphSystem.Singleton graph, PassingLine line)
    {
        graph.GetPositionOnRoad(line.Borrowed, line.End, 0, out _, out var direction, out _, out _);
        return Vector3.Dot(direction, line.Places[^1].Direction) < 0;
    }

    /// <summary>
    /// Whether no car is on the stretch, and all cars that come can still stop before it. Those that wait for this car already don't count.
    /// </summary>
    internal bool IsFreeFor(Entity car)
    {
        if (!IsFreeFor(car, path))
            return false;
        foreach (var before in graph.GetConnectedByPaths(path))
            if (!IsFreeFor(car, before))
                return false;
        return true;
    }

    bool IsFreeFor(Entity car, int lane)
    {
        var direction = Vector3.Normalize(end - begin);
        var length = Vector3.Distance(begin, end);
        foreach (ref readonly var other in cars[lane])
        {
            // The passing car may be on this lane already, because it was changing to it.
            if (other.MainEntity == car || other.ObstacleEntity == car || Vector3.Dot(other.BackwardPoint - end, direction) > 0)
                continue;
            var needed = distance + Reaction.GentleStop(other.Speed);
            var away = Vector3.Distance(other.ForwardPoint, begin);
            var isOnStretch = Vector3.Dot(other.ForwardPoint - begin, direction) > 0 && away < length + other.Bounds.Size.Z;
            if (isOnStretch || away < needed)
                return false;
        }
        return true;
    }

    /// <summary>Returns the entity that keeps other cars away. The caller has to destroy it once the car has passed.</summary>
    internal Entity Claim(Entity car)
    {
        Vector3 middle = (begin + end) / 2, direction = Vector3.Normalize(end - begin);
        var claim = entities.Create(ComponentType.Of<TrafficGuestComponent>());
        entities.Write<TrafficGuestComponent>(claim).Seen = TrafficGuestComponent.StandingOn(graph, path, middle) with
        {
            MainEntity = car,
            Rotation = Rotations.Look(direction),
            Forward = direction,
            Bounds = new BoundsComponent { Extents = new(1, 1, Vector3.Distance(begin, end) / 2) },
            States = State.IsKeptFree,
        };
        return claim;
    }
}
