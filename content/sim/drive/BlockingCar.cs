using Streethaul.Driving;
using Streethaul.Sim;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Content;

/// <summary>
/// Finds a car that blocks the truck while the car itself waits for the truck. When two cars of the city block each other, one of them
/// backs up. A car also backs up for the truck if it is told that the truck waits for it.
/// </summary>
sealed class BlockingCar(EntityManager entities, Body truck)
{
    // The area around the truck's front in which a car blocks it, in metres. A car behind the front can keep the truck from turning.
    const float AheadOfFront = 9;
    const float BesideFront = 4;
    const float BehindFront = 7;

    /// <summary>
    /// Cosine of the angle between two directions. Above it, a car ahead drives in the truck's direction, so it will make room by itself.
    /// </summary>
    const float SameDirectionCosine = 0.7f;

    /// <summary>Largest number of cars that are followed from one that waits to the truck.</summary>
    const int LongestChain = 8;

    readonly Query cars = entities.Query()
        .All<TrafficTag, HasDriverTag, LocalTransform>()
        .All<TrafficObstacleComponent, BoundsComponent, SpeedComponent>();

    /// <summary>Returns the nearest blocking car, or <see cref="Entity.Null"/>.</summary>
    /// <param name="throughOthers">
    /// Whether cars count, too, that wait for others which wait for the truck. They do while ground is kept free for it: a car that gives
    /// way to one which isn't allowed to drive there would stand in front of the truck for good.
    /// </param>
    public Entity Find(bool throughOthers)
    {
        var best = Entity.Null;
        var nearest = float.MaxValue;
        var front = VehicleBox.FrontOf(truck);
        foreach (var chunk in cars)
        {
            var places = chunk.Read<LocalTransform>();
            var obstacles = chunk.Read<TrafficObstacleComponent>();
            var bounds = chunk.Read<BoundsComponent>();
            var speeds = chunk.Read<SpeedComponent>();
            foreach (var i in chunk)
            {
                var offset = places[i].Position - front;
                if (offset.LengthSquared() > 4 * AheadOfFront * AheadOfFront || !WaitsForTruck(obstacles[i].ObstacleEntity, throughOthers))
                    continue;
                if (!speeds[i].Stands)
                    continue;
                var to = offset + places[i].Forward * bounds[i].Extents.Z; // from the truck's front to the car's front
                var ahead = Vector3.Dot(to, truck.Transform.Forward);
                var aside = MathF.Abs(Vector3.Dot(to, truck.Transform.Right));
                if (ahead is < -BehindFront or > AheadOfFront || aside > BesideFront || MathF.Abs(ahead) + aside >= nearest)
                    continue;
                if (ahead > 0 && Vector3.Dot(places[i].Forward, truck.Transform.Forward) > SameDirectionCosine)
                    continue;
                best = chunk.Entities[i];
                nearest = MathF.Abs(ahead) + aside;
            }
        }
        return best;
    }

    /// <param name="obstacle">What the car waits for.</param>
    bool WaitsForTruck(Entity obstacle, bool throughOthers)
    {
        for (var i = 0; i < (throughOthers ? LongestChain : 1); i++)
        {
            if (entities.Has<TrafficGuestComponent>(obstacle))
                return true;
            if (!entities.TryRead(obstacle, out TrafficObstacleComponent next))
                return false;
            obstacle = next.ObstacleEntity;
        }
        return false;
    }
}
