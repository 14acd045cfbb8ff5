using Streethaul.Driving;
using Streethaul.Sim;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Content;

/// <summary>
/// Finds the car that the truck has to wait for while that car waits for the truck. Cars of the city end
/// such a wait among each other by backing up, and do the same for the truck once they know of it.
/// </summary>
sealed class CarInTheWay(EntityManager entities, Body truck)
{
    /// <summary>
    /// Metres before the truck's front, beside its way there, and behind its front, where somebody can keep it from turning.
    /// </summary>
    const float Ahead = 9, Beside = 4, Behind = 7;

    /// <summary>Cosine above which a car drives ahead in the same direction, so that it will go by itself.</summary>
    const float Along = 0.7f;

    /// <summary>M/s.</summary>
    const float Stands = 0.3f;

    readonly Query cars = entities.Query()
        .All<TrafficTag, HasDriverTag, LocalTransform>()
        .All<TrafficObstacleComponent, BoundsComponent, SpeedComponent>();

    /// <summary>Null when there is none.</summary>
    public Entity Find()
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
            foreach (int i in chunk)
            {
                var way = places[i].Position - front;
                if (way.LengthSquared() > 4 * Ahead * Ahead || !entities.Has<TrafficGuestComponent>(obstacles[i].ObstacleEntity))
                    continue;
                if (MathF.Abs(speeds[i].Value) > Stands)
                    continue;
                var to = way + places[i].Forward * bounds[i].Extents.Z; // its front is nearest
                var ahead = Vector3.Dot(to, truck.Transform.Forward);
                var aside = MathF.Abs(Vector3.Dot(to, truck.Transform.Right));
                if (ahead is < -Behind or > Ahead || aside > Beside || MathF.Abs(ahead) + aside >= nearest)
                    continue;
                if (ahead > 0 && Vector3.Dot(places[i].Forward, truck.Transform.Forward) > Along)
                    continue;
                best = chunk.Entities[i];
                nearest = MathF.Abs(ahead) + aside;
            }
        }
        return best;
    }
}
