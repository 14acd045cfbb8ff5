/*
 * Runs cars, pedestrians and a truck through a grid of streets and counts how they meet on the
 * road. The constructor prepares the city for each test case, since xUnit creates a new instance
 * of the class for each one, and Dispose ends the host. Both tests advance the host by 1/30 s at a
 * time and read the components of the entities between steps. They compare totals with limits
 * instead of exact numbers.
 */
using System.Numerics;
using Streethaul.Content;
using Streethaul.Driving;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>Nine blocks of a city without traffic lights, with the cars and pedestrians of a drive.</summary>
public sealed class UnlitJunctionsTest : IDisposable
{
    const int Streets = 4;
    const float Block = 70;

    readonly Host host = new() { Random = new SeededRandom(4), IsRepeatable = true };
    readonly SceneObject truck;

    public UnlitJunctionsTest()
    {
        // The order matters: the road service has to be ready before it is given the streets, and
        // the tests need the cars that are waited for last.
        truck = TruckInCity.Load(host, new Vector3(Block / 2, 0, Block / 2));
        host.StepUntil(() => host.Service<ITrafficRoads>()!.IsReady, 0.02f);
        host.Service<ITrafficRoads>()!.CreateRoads(static () => new TrafficStreets([.. Lines()]));
        host.StepUntil(() => host.FindAll<DriveBootstrap>().Single().HasFirstCars, 0.02f);
    }

    public void Dispose() => host.Dispose();

    /// <summary>
    /// Yields each street in pieces of one block, from one block before the grid to one beyond it:
    /// 4 streets, 5 pieces and 2 directions make 40 lines between -70 and 280. Pieces meet at
    /// shared end points, such as (70, 0, 0).
    /// </summary>
    static IEnumerable<List<Vector3>> Lines()
    {
        for (var street = 0; street < Streets; street++)
            for (var block = -1; block < Streets; block++)
            {
                yield return [new(street * Block, 0, block * Block), new(street * Block, 0, (block + 1) * Block)];
                yield return [new(block * Block, 0, street * Block), new((block + 1) * Block, 0, street * Block)];
            }
    }

    [Fact]
    public void Cars_and_pedestrians_let_each_other_pass()
    {
        var entities = host.EntityWorld!.Entities;
        var people = entities.Query().All<StateComponent, LocalTransform>();
        var cars = entities.Query().All<TrafficTag, BoundsComponent, SpeedComponent>().All<LocalTransform>();
        // Sets count a person once, however many steps a crossing or a contact lasts.
        HashSet<Entity> crossing = [], hit = [];
        for (var end = host.Time.Now + 120; host.Time.Now < end; host.Step(1 / 30f))
        {
            // A person who brushes past a car that waits or crawls is no hit, so only cars faster
            // than 2 are compared.
            var moving = cars.ToArray().Where(car => entities.Read<SpeedComponent>(car).Value > 2).ToArray();
            foreach (var person in people.ToArray())
            {
                if (entities.Read<StateComponent>(person).ActionState != ActionState.CrossingTheRoad)
                    continue;
                crossing.Add(person);
                var place = entities.Read<LocalTransform>(person).Position;
                if (moving.Any(car => Touches(entities.Read<LocalTransform>(car), entities.Read<BoundsComponent>(car).Extents, place)))
                    hit.Add(person);
            }
        }
        Assert.InRange(crossing.Count, 200, int.MaxValue);
        Assert.InRange(hit.Count, 0, 10);
    }

    /// <summary>The truck comes from beyond the junction, so at first it isn't on the road that they cross.</summary>
    [Theory]
    [InlineData(1.75f)]
    [InlineData(-1.75f)] // it overtakes
    public void Nobody_steps_onto_the_road_right_in_front_of_the_truck(float lane)
    {
        const float speed = 12, seconds = 2, halfRoad = 3.3f, halfLane = 1.55f;
        var entities = host.EntityWorld!.Entities;
        var people = entities.Query().All<StateComponent, DestinationComponent, LocalTransform>();
        HashSet<Entity> onRoad = [];
        int met = 0, steppedOut = 0;
        for (var run = 0; run < 6; run++)
        {
            // The six runs use the streets at 0, 70, 140, 210, 0 and 70.
            var street = run % Streets * Block;
            truck.Transform.Place(new Vector3(street + lane, 0.1f, -Block), Quaternion.Identity);
            while (truck.Transform.Position.Z < Streets * Block)
            {
                // The cars that it hits would turn it aside, onto the pavement.
                truck.Transform.Place(truck.Transform.Position with { X = street + lane }, Quaternion.Identity);
                truck.Get<Body>()!.AngularVelocity = Vector3.Zero;
                // Set before each step, so that the truck keeps its speed whatever it hit in the
                // last one. The distance that counts as too close is derived from this speed.
                truck.Get<Body>()!.Velocity = new Vector3(0, 0, speed);
                host.Step(1 / 30f);
                foreach (var person in people.ToArray())
                {
                    var place = entities.Read<LocalTransform>(person).Position;
                    // A negative product means that the person walks from one side of this street
                    // to the other: from 64 to 76 across the street at 70 it is -6 * 6 = -36.
                    var way = entities.Read<DestinationComponent>(person);

                    // Those who cross the side street may walk round a car there, but not onto the truck's lane.
                    var isOnRoad = (way.Value.X - street) * (way.PreviousDestination.X - street) < 0
                        ? MathF.Abs(place.X - street) < halfRoad
                        : MathF.Abs(place.X - street - lane) < halfLane;
                    if (!isOnRoad || entities.Read<StateComponent>(person).ActionState != ActionState.CrossingTheRoad)
                    {
                        // Once forgotten, the person counts again when stepping onto the road
                        // another time.
                        onRoad.Remove(person);
                        continue;
                    }
                    // Negative for people whom the front of the truck has passed. They are still
                    // added to the set below, so they aren't counted in a later step either.
                    var ahead = place.Z - truck.Transform.Position.Z - TruckShape.Front;
                    if (!onRoad.Add(person) || ahead < 0)
                        continue;
                    met++;
                    // Too close is less than 2 * 12 = 24 ahead of the truck.
                    steppedOut += ahead < seconds * speed ? 1 : 0;
                }
            }
        }
        Assert.InRange(met, 20, int.MaxValue);
        Assert.InRange(steppedOut, 0, met / 30); // if nobody looked out for the truck, about one in ten would
    }

    /// <summary>
    /// Projects the offset onto the car's own axes, so the test holds for a car turned in any
    /// direction. Height is ignored, and the extents count from the centre to each side.
    /// </summary>
    static bool Touches(in LocalTransform car, Vector3 extents, Vector3 place)
    {
        var away = place - car.Position;
        return MathF.Abs(Vector3.Dot(away, car.Forward)) < extents.Z && MathF.Abs(Vector3.Dot(away, car.Right)) < extents.X;
    }
}
