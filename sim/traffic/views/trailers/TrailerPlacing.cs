using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>Stands a trailer on the road behind its car, and gives each of its bodies the state of the lane where it is.</summary>
readonly struct TrailerPlacing(EntityManager entities)
{
    readonly LanesBehind lanes = new(
        entities.Singleton<PathGraphSystem.Singleton>(),
        entities.Singleton<TrafficNodeResolverSystem.RuntimePathDataRef>());

    /// <param name="offset">Where the trailer stands in the car's template.</param>
    /// <returns>Where the trailer belongs now.</returns>
    public LocalTransform Place(Entity car, Entity trailer, Vector3 offset) =>
        Place(car, entities.Read<LocalTransform>(car), trailer, offset);

    /// <summary>For a car that is going to stand elsewhere.</summary>
    public LocalTransform Place(Entity car, in LocalTransform pose, Entity trailer, Vector3 offset)
    {
        float distance = Math.Abs(offset.Z);

        // Without a road behind, it stands straight behind its car.
        var placed = LocalTransform.At(pose.Position - pose.Forward * distance, pose.Rotation);
        var bodies = entities.Buffer<TrafficTrailerElement>(trailer);
        for (int i = 0; i < bodies.Length; i++)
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

    /// <summary>It looks at its car, and a little along its lane.</summary>
    static LocalTransform Behind(Vector3 car, in LanesBehind.Place place)
    {
        var toCar = (car - place.Position).Normalized();
        var lane = place.Direction == Vector3.Zero ? toCar : place.Direction;
        return LocalTransform.At(place.Position, Rotations.Look(toCar + place.Share / 2 * (lane - toCar)));
    }
}
