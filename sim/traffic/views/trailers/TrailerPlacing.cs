using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>Places a trailer on the road behind its car, and sets the path of each of its bodies to the lane on which it is.</summary>
readonly struct TrailerPlacing(EntityManager entities)
{
    readonly LanesBehind lanes = new(
        entities.Singleton<PathGraphSystem.Singleton>(),
        entities.Singleton<TrafficNodeResolverSystem.RuntimePathDataRef>());

    /// <param name="offset">The trailer's position relative to its car in the template.</param>
    /// <returns>The trailer's new pose.</returns>
    public LocalTransform Place(Entity car, Entity trailer, Vector3 offset) =>
        Place(car, entities.Read<LocalTransform>(car), trailer, offset);

    /// <summary>Like the method above, but for a car that is about to be moved to another pose.</summary>
    public LocalTransform Place(Entity car, in LocalTransform pose, Entity trailer, Vector3 offset)
    {
        var distance = Math.Abs(offset.Z);

        // If there is no road behind the car, the trailer stands straight behind it.
        var placed = LocalTransform.At(pose.Position - pose.Forward * distance, pose.Rotation);
        var bodies = entities.Buffer<TrafficTrailerElement>(trailer);
        for (var i = 0; i < bodies.Length; i++)
        {
            var body = bodies[i].Entity;
            var path = entities.Read<TrafficPathComponent>(car);
            var destination = entities.Read<TrafficDestinationComponent>(car);
            if (i > 0 && entities.TryRead(body, out BoundsComponent bounds))
                distance += bounds.Size.Z;
            var place = distance > 0 ? lanes.Walk(pose.Position, distance, ref path, ref destination) : null;
            if (i == 0 && place is { } found)
                placed = Behind(pose.Position, found);
            entities.Write<TrafficPathComponent>(body) = path;
            entities.Write<TrafficDestinationComponent>(body) = destination;
        }
        placed.Position.Y += offset.Y;
        return placed;
    }

    /// <summary>Turns the trailer towards its car, and a little into the direction of its lane.</summary>
    static LocalTransform Behind(Vector3 car, in LanesBehind.Place place)
    {
        var toCar = (car - place.Position).Normalized();
        var lane = place.Direction == Vector3.Zero ? toCar : place.Direction;
        return LocalTransform.At(place.Position, Rotations.Look(toCar + place.Share / 2 * (lane - toCar)));
    }
}
