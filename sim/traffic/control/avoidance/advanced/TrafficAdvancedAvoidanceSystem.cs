/*
 * Gathers, on each update, the road graph, the cars' hash map, the collision settings, the event
 * singleton and the current time into one AvoidanceManoeuvres, and runs a job with it in parallel
 * over the chunks of cars with a driver. The query built at creation decides which cars take part.
 */
using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// Drives cars round obstacles on their lane, such as a broken-down car, an object or the player.
/// The cars have to find obstacles by casts.
/// </summary>
[CreatedOnRequest]
[RunsIn<TrafficSimulationGroup>]
[RunsAfter<TrafficObstacleSystem>]
[RunsAfter<TrafficChangeLaneSystem>]
public sealed class TrafficAdvancedAvoidanceSystem : EntitySystem
{
    Query cars = null!;

    protected override void OnCreate()
    {
        // AvoidingCar switches the two tags under Present on by index as a car swings out, so a
        // car needs them before it avoids anything.
        cars = Entities.Query()
            .All<TrafficTag, HasDriverTag, LocalTransform, TrafficLightDataComponent>()
            .All<TrafficObstacleComponent, TrafficAvoidanceComponent, TrafficPathComponent, TrafficRaycastObstacleComponent>()
            .All<TrafficDestinationComponent, BoundsComponent, VehicleInputReader>()
            .Present<TrafficCustomRaycastTargetTag, TrafficAvoidanceTag>()
            .None<TrafficPlayerControlTag, TrafficInitTag, TrafficCustomMovementTag, TrafficCollidedTag>();
        RunsOnlyWith(cars);
        RunsOnlyWith<TrafficObstacleSystem.Singleton>();
    }

    protected override void OnUpdate()
    {
        var obstacles = Entities.Singleton<TrafficObstacleSystem.Singleton>();
        // The job's deadlines use this timestamp: a detour begun at 20 s with a reaction time of 1
        // s sets NextTime to 21.
        cars.RunParallel(new AdvancedAvoidanceJob
        {
            Manoeuvres = new AvoidanceManoeuvres
            {
                Entities = Entities,
                Events = Entities.Singleton<TrafficAvoidanceEventPlaybackSystem.Singleton>(),
                Graph = Entities.Singleton<PathGraphSystem.Singleton>(),
                Cars = obstacles.CarHashMap,
                Config = Entities.Singleton<TrafficCollisionConfigReference>().Config,
                CurrentTimestamp = (float)World.Time.ElapsedTime,
            },
            Obstacles = obstacles,
        });
    }
}
