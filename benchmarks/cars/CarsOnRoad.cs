/*
 * Keeps the poses of the cars and of the other vehicles as they were at the last Update, and the
 * counts work on that list. Update tells new cars from old ones by the set of known entities.
 * Begin empties the sets for another drive, but the cases found so far stay and add up.
 */
using System.Numerics;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Bench;

/// <summary>Counts the cars, and finds those that are spawned inside others or fall through the road.</summary>
sealed class CarsOnRoad
{
    /// <summary>Cars within this distance count as near, in metres.</summary>
    public const float Near = 100;
    const float Lowest = -1; // metres

    readonly HashSet<Entity> known = [], fallen = [];
    readonly List<CarPose> cars = [], obstacles = [];
    bool hasUpdated;

    public List<string> PutIntoOthers { get; } = [];
    public List<string> Fallen { get; } = [];

    public int CountAll => cars.Count;
    /// <summary>
    /// Reads the speeds at the time of the call, so it needs the entities that the last Update
    /// used.
    /// </summary>
    public int CountStanding(EntityManager entities) => cars.Count(car => entities.Read<SpeedComponent>(car.Car).Stands);
    public int CountNear(Vector3 place) => cars.Count(car => Vector3.Distance(car.Position, place) < Near);

    public void Begin()
    {
        known.Clear();
        fallen.Clear();
        hasUpdated = false;
    }

    public void Update(EntityManager entities, double seconds)
    {
        CarPose.Read(entities, entities.Query().All<TrafficTag, LocalTransform, BoundsComponent>().Off<PooledEventTag>(), cars);
        CarPose.Read(entities, entities.Query().All<CarTag, LocalTransform, BoundsComponent>().Absent<TrafficTag>(), obstacles);
        foreach (var car in cars)
        {
            // Adding to the set fails for a car that was reported before, so a falling car is
            // listed once and not at each update.
            if (car.Position.Y < Lowest && fallen.Add(car.Car))
                Fallen.Add($"{car.Position:0.0} after {seconds:0.0} s");
            // Add stands first so that it runs even in the first update, when all cars are new and
            // none is judged. Later, only a car that wasn't known gets past this line.
            if (!known.Add(car.Car) || !hasUpdated)
                continue;
            if (cars.Exists(other => other.Car != car.Car && car.Overlaps(other)))
                PutIntoOthers.Add($"another at {car.Position:0} after {seconds:0.0} s");
            if (obstacles.Exists(car.Overlaps))
                PutIntoOthers.Add($"the truck at {car.Position:0} after {seconds:0.0} s");
        }
        hasUpdated = true;
    }
}
