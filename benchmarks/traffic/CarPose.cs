using System.Numerics;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Traffic;

namespace Streethaul.Bench;

/// <summary>Position and size of a car, and the path that it should follow.</summary>
readonly record struct CarPose(Entity Car, Vector3 Position, Vector3 Forward, Vector3 Extents, int Path)
{
    /// <summary>Boxes are smaller than the cars by this many metres, so that cars that touch don't count as overlapping.</summary>
    const float Shrunk = 0.1f;

    /// <summary>
    /// Reads all cars of the traffic. A car keeps its index in the list, and a new car takes the index of the one that it replaces.
    /// </summary>
    public static void ReadAll(TrafficWorld traffic, List<CarPose> poses)
    {
        poses.Clear();
        foreach (var car in traffic.Cars)
        {
            ref readonly var transform = ref traffic.Entities.Read<LocalTransform>(car);
            poses.Add(new CarPose(car, transform.Position, transform.Forward, traffic.Entities.Read<BoundsComponent>(car).Extents,
                traffic.Entities.Read<TrafficPathComponent>(car).CurrentGlobalPathIndex));
        }
    }

    /// <summary>Reads the cars of a query, also those that are on no path, such as the player's truck.</summary>
    public static void Read(EntityManager entities, Query cars, List<CarPose> poses)
    {
        poses.Clear();
        foreach (var chunk in cars)
        {
            var places = chunk.Read<LocalTransform>();
            var bounds = chunk.Read<BoundsComponent>();
            foreach (var i in chunk)
            {
                var car = chunk.Entities[i];
                var path = entities.TryRead(car, out TrafficPathComponent destination) ? destination.CurrentGlobalPathIndex : -1;
                poses.Add(new CarPose(car, places[i].Position, places[i].Forward, bounds[i].Extents, path));
            }
        }
    }

    /// <summary>
    /// Whether the boxes of two cars overlap on the ground. They don't if they are separated along one of their four axes.
    /// </summary>
    public bool Overlaps(CarPose other) =>
        !Separates(Forward, other)
        && !Separates(Right(Forward), other)
        && !Separates(other.Forward, other)
        && !Separates(Right(other.Forward), other);

    bool Separates(Vector3 axis, in CarPose other) =>
        Math.Abs(Vector3.Dot(other.Position - Position, axis)) > Reach(axis) + other.Reach(axis);

    float Reach(Vector3 axis) =>
        Math.Abs(Vector3.Dot(Forward, axis)) * (Extents.Z - Shrunk) + Math.Abs(Vector3.Dot(Right(Forward), axis)) * (Extents.X - Shrunk);

    static Vector3 Right(Vector3 forward) => new(forward.Z, 0, -forward.X);
}
