/*
 * Runs the started game in a test mission and checks the street life around the truck through the
 * entity world. One test stages a crash with a parked truck speed and position, one compares
 * copies of all entities before, during and after a pause, and one compares the path lookup maps
 * with the entities that they should list. Each test gets its own game and its own temporary
 * folder, which is deleted once the game is disposed.
 */
using System.Numerics;
using Streethaul.Content;
using Streethaul.Driving;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Shell;
using Streethaul.Sim;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using Streethaul.Tests.Shell;
using Xunit;

namespace Streethaul.Tests.Sim;

public sealed class StreetLifeOfDriveTest : IDisposable
{
    const float Kmh = 3.6f, TruckSpeed = 50;

    readonly string folder = Directory.CreateTempSubdirectory("streethaul-shove").FullName;
    readonly StartedGame game;

    public StreetLifeOfDriveTest()
    {
        game = new StartedGame(folder);
        game.BeginTestMission();
    }

    public void Dispose()
    {
        game.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    static EntityManager Entities => DefaultWorldUtils.EntityManager;

    [Fact]
    public void A_truck_that_hits_a_waiting_car_pushes_it_away_slows_down_makes_a_sound_and_is_charged_once()
    {
        var truck = game.Host.FindAll<PalloweCarController>().Single();
        var penalties = 0;
        CollisionPenaltyHandler.Instance!.OnPenaltyApplied += (_, _) => penalties++;
        var crash = truck.Get<CollisionSound>()!.Source;

        Entity car = default;
        // The search is repeated until a car fits, since it returns Entity.Null while no car waits
        // alone.
        game.Until(() => (car = FindLonelyWaitingCar()) != Entity.Null);
        var place = Entities.Read<LocalTransform>(car);
        PlaceBehindCar();
        game.Host.Step(1 / 30f); // The camera gets there too. Otherwise a new car could appear beside the truck.
        StartedGame.ClearStreets(car);
        // The truck is placed a second time because the step above has moved the simulation on.
        // The target is the place read before, so both calls put it at the same spot.
        PlaceBehindCar();
        truck.vehicleRB!.Velocity = place.Forward * TruckSpeed / Kmh;
        truck.vehicleRB.AngularVelocity = Vector3.Zero;
        var isHeard = false;
        // 40 frames are about 1.3 s. At 50 km/h, or 13.9 m/s, the truck covers the 8 m to the
        // middle of the car in about 0.6 s, so the crash falls well within them.
        for (var frame = 0; frame < 40; frame++) // Later, the truck may reach a lamp post beside the street.
        {
            game.Host.Step(1 / 30f);
            // The sound may end before the last frame, so one frame in which it plays is enough.
            isHeard |= crash.IsPlaying;
        }
        Assert.True(isHeard);
        Assert.Equal(1, penalties);
        Assert.InRange(truck.currentSpeed, 15, 42); // without the crash the truck would still drive at 47 km/h
        // Only the way along the car's first heading counts, so a car that is merely pushed
        // sideways or turned fails here.
        Assert.InRange(Vector3.Dot(Entities.Read<LocalTransform>(car).Position - place.Position, place.Forward), 5, 30);
        Assert.Equal([], game.Host.LogLines.Errors);

        // The truck's front ends up 8 m behind the car's position, with both facing the same way.
        void PlaceBehindCar() =>
            truck.vehicleRB!.Place(place.Position.OnGround() - place.Forward * (TruckShape.Front + 8), place.Rotation);
    }

    [Fact]
    public void A_pause_changes_no_entity_and_no_clock()
    {
        game.Host.Hit(Key.Escape);
        game.Until(() => game.IsOpen(eUIType.DrivePause));
        var clock = game.Host.Time.Now;
        var worldClock = DefaultWorldUtils.DefaultWorld.Time;
        var before = new CopiedEntities(Entities);
        game.Wait(60);
        Assert.Equal((clock, worldClock), (game.Host.Time.Now, DefaultWorldUtils.DefaultWorld.Time));
        Assert.Equal([], before.DifferencesTo(new CopiedEntities(Entities)));

        game.Press("Resume");
        game.Wait(5);
        // This proves that the comparison notices changes. Without it, the empty list above could
        // also come from a copy that misses them.
        Assert.NotEqual([], before.DifferencesTo(new CopiedEntities(Entities)));
    }

    [Fact]
    public void Pedestrians_and_cars_are_found_by_the_path_that_they_use()
    {
        game.Wait(5);
        var people = Entities.Singleton<PedestrianPathHashMapSystem.Singleton>();
        var walkers = Entities.Query().All<DestinationComponent>().ToArray();
        Assert.NotEmpty(walkers);
        // Equal counts rule out leftover entries, and the lookup of each walker below rules out
        // wrong keys.
        Assert.Equal(walkers.Length, people.HashMap!.Count);
        Assert.All(walkers, walker => Assert.Contains(walker, WalkersOn(people, Entities.Read<DestinationComponent>(walker))));

        var cars = Entities.Singleton<TrafficNextPathHashMapSystem.Singleton>();
        // Trailers and cars whose next path is -1 must be left out here, or the count would exceed
        // that of the map.
        var drivers = Entities.Query().All<TrafficDestinationComponent>().None<TrailerEntityTag>().ToArray()
            .Where(static car => Entities.Read<TrafficDestinationComponent>(car).NextGlobalPathIndex != -1).ToArray();
        Assert.NotEmpty(drivers);
        Assert.Equal(drivers.Length, cars.HashMap.Count);
        Assert.All(
            drivers,
            car => Assert.Contains(car, DriversTo(cars, Entities.Read<TrafficDestinationComponent>(car).NextGlobalPathIndex)));
    }

    static List<Entity> WalkersOn(PedestrianPathHashMapSystem.Singleton people, DestinationComponent destination)
    {
        List<Entity> found = [];
        // The order in the key matters: the node ahead comes first, then the one behind.
        foreach (var person in people.HashMap![new EntityPair(destination.DestinationNode, destination.PreviuosDestinationNode)])
            found.Add(person.Entity);
        return found;
    }

    static List<Entity> DriversTo(TrafficNextPathHashMapSystem.Singleton cars, int path)
    {
        List<Entity> found = [];
        foreach (var car in cars.HashMap[path])
            found.Add(car.Entity);
        return found;
    }

    /// <summary>Finds a waiting car with room around it. Lorries are left out, because they would stop the truck.</summary>
    static Entity FindLonelyWaitingCar()
    {
        var cars = Entities.Query().All<TrafficTag, CarEntityAdapterRef>().ToArray();
        foreach (var car in cars)
        {
            if (Entities.Read<CarEntityAdapterRef>(car).Value is null || Entities.Read<SpeedComponent>(car).ValueAbs > 0.1f)
                continue;
            if (Entities.Read<BoundsComponent>(car).Size.Z > 5)
                continue;
            var place = Entities.Read<LocalTransform>(car);
            // The car itself is among those counted, at distance 0, so a count of 1 means that no
            // other is within 20 m.
            if (cars.Count(other => Vector3.Distance(place.Position, Entities.Read<LocalTransform>(other).Position) < 20) == 1)
                return car;
        }
        return Entity.Null;
    }
}
