/*
 * Every update, each player character on foot gets the nearest car it may enter written into its
 * PlayerNpcComponent, or Entity.Null and index -1 if there is none. UpdateCells keeps the hash map
 * keys of the nine cells around the character, and FindNearest searches only the cars filed under
 * them. PlayerInteractCarStateListenerSystem reads the index for the user interface, and
 * PlayerInteractCarSystem takes the entity when the player asks to get in.
 */
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Samples;

/// <summary>Finds the nearest car into which the player's character can get.</summary>
[CreatedOnRequest]
[RunsIn<HashMapGroup>]
[RunsAfter<CarHashMapSystem>]
public sealed class PlayerGetAvailableCarForEnterSystem : EntitySystem
{
    /// <summary>The player must be nearer to the middle of the car than half its width, multiplied by this, or stand at its body.</summary>
    const float SizeMultiplier = 2.7f;

    readonly HashSet<int> availablePlayerPoolCars = [];

    /// <summary>The keys of the cells around the player. They only change when he walks into another cell.</summary>
    readonly List<int> keys = new(9);
    int previousKey;
    float distanceToBody;
    Query updateQuery = null!;

    protected override void OnCreate()
    {
        RunsOnlyWith(updateQuery = Entities.Query().All<PlayerNpcComponent, LocalTransform>());
        RunsOnlyWith<CarHashMapSystem.Singleton>();
        RunsOnlyWith<PlayerCarCollectionReference>();
    }

    protected override void OnStartRunning()
    {
        var cars = Entities.Singleton<PlayerCarCollectionReference>().Config;
        availablePlayerPoolCars.UnionWith(cars.AvailableIds);
        distanceToBody = cars.DistanceToBody;
    }

    protected override void OnUpdate()
    {
        var cars = Entities.Singleton<CarHashMapSystem.Singleton>().CarHashMap!;
        foreach (var chunk in updateQuery)
        {
            var poses = chunk.Read<LocalTransform>();
            foreach (var i in chunk)
            {
                UpdateCells(poses[i].Position);
                // A character without AliveTag counts as alive; only a tag that is present but
                // disabled means dead, and then no car is offered.
                var isDead = chunk.Has<AliveTag>() && !chunk.Enabled<AliveTag>()[i];
                var nearest = isDead ? Entity.Null : FindNearest(cars, poses[i].Position);
                var index = nearest == Entity.Null ? -1 : nearest.Index;
                // Both fields are compared, since a component holding Entity.Null with index 0
                // still has to be rewritten to -1, the only index that the listener takes for no
                // car.
                if (chunk.Read<PlayerNpcComponent>()[i].AvailableCar == nearest
                    && chunk.Read<PlayerNpcComponent>()[i].AvailableCarEntityIndex == index)
                    continue;
                chunk.Write<PlayerNpcComponent>()[i] = new PlayerNpcComponent { AvailableCarEntityIndex = index, AvailableCar = nearest };
            }
        }
    }

    void UpdateCells(Vector3 position)
    {
        var key = CarHashMapSystem.KeyOf(position);
        // The count matters on the first call: previousKey is still 0 then, and a real cell may
        // have that key.
        if (key == previousKey && keys.Count > 0)
            return;
        previousKey = key;
        keys.Clear();
        HashMapHelper.GetHashMapPosition9Cells(
            keys,
            position with { Y = 0 },
            HashMapHelper.DEFAULT_CELL_RADIUS,
            HashMapHelper.DEFAULT_CELL_RADIUS);
    }

    Entity FindNearest(MultiMap<int, CarHashEntityComponent> cars, Vector3 position)
    {
        var best = Entity.Null;
        var bestDistance = float.MaxValue;
        foreach (var key in keys)
            foreach (ref readonly var car in cars[key])
            {
                if (car.Health == 0 || !availablePlayerPoolCars.Contains(car.CarModel))
                    continue;
                var distance = Vector3.Distance(position, car.Position);
                // With BoundsExtents.X = 1, a car 2.5 m away passes by the first test (limit 2.7).
                // At 3 m it passes only if StandsAt holds. The order of the tests spares the box
                // calculation for cars that are no nearer than the best so far.
                if (distance >= bestDistance || distance >= car.BoundsExtents.X * SizeMultiplier && !StandsAt(car, position))
                    continue;
                best = car.Entity;
                bestDistance = distance;
            }
        return best;
    }

    /// <summary>
    /// Covers long vehicles: beside the bumper, the middle can be farther away than the width
    /// allows while the box is within reach.
    /// </summary>
    bool StandsAt(in CarHashEntityComponent car, Vector3 position) =>
        new CarBody(car.Middle, car.BoundsExtents, car.Rotation).DistanceTo(position) < distanceToBody;
}
