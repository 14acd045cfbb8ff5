using System.Numerics;
using Streethaul.Content;
using Streethaul.Driving;
using Streethaul.Engine;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>Traffic of the drive in a small town, where the player's truck and trailer block a lane.</summary>
public sealed class TruckAsObstacleTest : IDisposable
{
    const float Block = 150, Lane = 1.75f;

    /// <summary>Four blocks of houses, with streets around and between them.</summary>
    static readonly List<Vector3>[] streets =
    [
        .. new[] { -Block, 0, Block }
            .SelectMany(at => new List<Vector3>[] { [new(-Block, 0, at), new(Block, 0, at)], [new(at, 0, -Block), new(at, 0, Block)] }),
    ];

    /// <summary>Metres from the middle of a street to the edge of its asphalt.</summary>
    const float Asphalt = 3.5f;

    /// <summary>Metres from the truck within which cars react to it.</summary>
    const float Near = 25;

    readonly Host host = new() { IsRepeatable = true };
    SceneObject truck = null!;
    SceneObject? trailer;
    Contacts[] contacts = [];

    public void Dispose() => host.Dispose();

    /// <param name="fold">Angle between truck and trailer, in degrees. Null without a trailer.</param>
    [Theory]
    [InlineData(8, 0, 90, 0f)] // across a junction
    [InlineData(Lane, Block / 2, 0, 80f, 6)] // folded, across both lanes
    [InlineData(Lane, Block / 2, 0, 80f, 11)] // here the first vehicle that waits is a bus
    public void Cars_keep_clear_of_truck_and_trailer_and_drive_on_when_these_have_left(
        float x,
        float z,
        float yaw,
        float? fold,
        int seed = 5)
    {
        host.Random = new SeededRandom(seed);
        Place(new(x, 0, z), yaw, fold);
        Run(20); // after the start, cars need time to line up
        var (nearest, farthestOff) = Watch(100);
        Assert.All(contacts, part => Assert.Equal(0, part.Cars));
        Assert.InRange(nearest, 1, 15);
        Assert.InRange(farthestOff, 0, Asphalt);
        var queue = Cars.Where(car => car.Velocity.Length() < 0.3f && ToTruck(car) < 15)
            .ToDictionary(car => car, car => car.Transform.Position);
        Assert.NotEmpty(queue); // not all cars wait, since others avoid the full street

        truck.SetActive(false);
        trailer?.SetActive(false);
        Run(5);
        Assert.All(queue, car => Assert.InRange(Vector3.Distance(car.Key.Transform.Position, car.Value), 1, 100));
        Assert.Equal([], host.LogLines.Errors);
    }

    /// <summary>A player can leave the truck in the street for good.</summary>
    [Theory]
    [InlineData(null)]
    [InlineData(0f)]
    public void Cars_get_past_a_truck_that_stands_in_a_lane_and_none_waits_for_minutes(float? fold)
    {
        var passed = 0;
        for (var seed = 5; seed < 9; seed++)
        {
            using var town = new TruckAsObstacleTest();
            passed += town.CountCarsThatPass(fold, seed);
        }
        Assert.InRange(passed, 3, 400); // few cars come along this street
    }

    int CountCarsThatPass(float? fold, int seed)
    {
        host.Random = new SeededRandom(seed);
        Place(new(Lane, 0, Block / 2), yaw: 0, fold);
        var passed = 0;
        double longestStand = 0;
        Dictionary<Body, (Vector3 Place, double Since)> stands = [];
        Dictionary<Body, float> ahead = [];
        while (host.Time.Now < 180)
        {
            Run(0.2f);
            foreach (var car in Cars.Where(car => MathF.Abs(car.Transform.Position.X) < Asphalt + 1 && ToTruck(car) < 60))
            {
                var place = car.Transform.Position;
                if (!stands.TryGetValue(car, out var last) || Vector3.Distance(place, last.Place) > 3)
                    stands[car] = last = (place, host.Time.Now);
                longestStand = Math.Max(longestStand, host.Time.Now - last.Since);

                // A car from the pool appears at another place at once, and must not count as having passed.
                float before = ahead.GetValueOrDefault(car, float.MaxValue), now = place.Z - truck.Transform.Position.Z - TruckShape.Front;
                passed += before < 0 && now is >= 0 and < 3 ? 1 : 0;
                ahead[car] = now;
            }
        }
        Assert.All(contacts, part => Assert.Equal(0, part.Cars));
        Assert.InRange(longestStand, 0, 60);
        Assert.Equal([], host.LogLines.Errors);
        return passed;
    }

    /// <summary>The cars used to wait until the truck drove on, though their lane was free.</summary>
    [Fact]
    public void Cars_behind_a_truck_drive_on_when_it_has_left_their_lane_for_the_opposite_pavement()
    {
        host.Random = new SeededRandom(5);
        Place(new(Lane, 0, Block / 2), yaw: 0, fold: null);
        host.StepUntil(() => Cars.Any(Waits), 0.02f);
        var (car, place) = Cars.Where(Waits).Select(car => (car, car.Transform.Position)).First();
        truck.Get<Body>()!.Place(new(-Asphalt - 0.5f, 0, Block / 2), Quaternion.Identity);
        for (var look = 0; look < 50 && Distance() < 15; look++)
            Run(0.2f);
        Assert.InRange(Distance(), 15, 20);

        float Distance() => Vector3.Distance(car.Transform.Position, place);
        bool Waits(Body car) => car.Velocity.Length() < 0.1f && car.Transform.Position.Z < Block / 2 && ToTruck(car) < 10;
    }

    /// <summary>
    /// Before a right turn, a truck with a trailer needs the oncoming lane. Cars used to come out of the junction there, one after the
    /// other, and then truck and cars stood before each other.
    /// </summary>
    [Theory]
    [InlineData(5)]
    [InlineData(4)] // here cars choose the empty lane only when they enter the junction
    public void Cars_wait_before_a_junction_while_a_long_vehicle_needs_the_lane_behind_it(int seed)
    {
        host.Random = new SeededRandom(seed);
        Place(new(-25, 0, Block - 25), yaw: 0, fold: null, StreetsWithJunctions); // beside the street
        Run(40);
        Assert.InRange(CarsOutOfJunction(60, keptFree: []), 1, 60);
        Vector3[] needed = [new(-20, 0, Block + 1), new(-14, 0, Block + 1), new(-8, 0, Block + 1)];
        CarsOutOfJunction(40, needed); // some are in the junction already, and wait there for others
        Assert.Equal(0, CarsOutOfJunction(40, needed));
        Assert.InRange(CarsOutOfJunction(60, keptFree: []), 1, 60);
    }

    /// <summary>
    /// In a bend, a truck with a trailer needs both lanes. Oncoming cars used to drive up to it, and none of them could go on.
    /// </summary>
    [Fact]
    public void Cars_wait_in_their_lane_while_a_long_vehicle_needs_a_part_of_it()
    {
        host.Random = new SeededRandom(5);
        Place(new(-25, 0, Block / 2), yaw: 0, fold: null, StreetsWithJunctions); // beside the street
        Run(40);
        Vector3[] needed = [new(Lane, 0, Block / 2 - 5), new(Lane, 0, Block / 2), new(Lane, 0, Block / 2 + 5)];
        Assert.InRange(CarsIn(needed[1], 150, keptFree: []), 1, 60);
        CarsIn(needed[1], 10, needed); // some are there already
        Assert.Equal(0, CarsIn(needed[1], 40, needed));
        Assert.InRange(CarsIn(needed[1], 150, keptFree: []), 1, 60);
    }

    /// <summary>
    /// Cars between the truck and the junction used to wait too until the lanes behind the junction were no longer needed, and the truck
    /// waited behind them.
    /// </summary>
    [Theory]
    [InlineData(5)]
    [InlineData(1)] // here others wait before those lanes on the main road, where they have the right of way
    public void Cars_between_a_long_vehicle_and_the_junction_drive_on_while_it_needs_the_lanes_behind_it(int seed)
    {
        host.Random = new SeededRandom(seed);
        Place(new(Lane, 0, Block - 45), yaw: 0, fold: null, StreetsWithJunctions);
        var left = 0;
        for (var look = 0; look < 900; look++)
        {
            host.Service<ICityTraffic>()!.KeepFree([new(-10, 0, Block + Lane), new(10, 0, Block - Lane)]);
            var before = Between();
            Run(0.2f);
            left += before.Except(Between()).Count();
        }
        Assert.InRange(left, 1, 60);
        Assert.DoesNotContain(Between(), car => car.Velocity.Length() < 0.1f);

        List<Body> Between() => [.. Cars.Where(car =>
            car.Transform.Position is { X: > 0 and < Asphalt, Z: > Block - 40 and < Block - Asphalt } && car.Transform.Forward.Z > 0.9f)];
    }

    /// <summary>Streets have a junction only where one of them ends.</summary>
    static List<Vector3>[] StreetsWithJunctions =>
    [
        .. streets.SelectMany(street => new List<Vector3>[]
        {
            [street[0], (street[0] + street[1]) / 2],
            [(street[0] + street[1]) / 2, street[1]],
        }),
    ];

    /// <summary>Returns how many cars leave the junction to the west.</summary>
    int CarsOutOfJunction(int seconds, Vector3[] keptFree) => CarsIn(new(-13, 0, Block + Asphalt / 2), seconds, keptFree);

    /// <summary>Returns how many cars come to a place in their lane.</summary>
    int CarsIn(Vector3 place, int seconds, Vector3[] keptFree)
    {
        HashSet<Body> seen = [];
        for (var look = 0; look < seconds * 5; look++)
        {
            host.Service<ICityTraffic>()!.KeepFree(keptFree);
            Run(0.2f);
            seen.UnionWith(Cars.Where(car => Vector3.Distance(car.Transform.Position, place) < 3));
        }
        return seen.Count;
    }

    [Theory]
    [InlineData(6, 0f)]
    [InlineData(8, 0f)]
    [InlineData(6, null)]
    public void The_first_cars_leave_room_for_a_truck_across_a_junction_even_if_it_is_placed_last(int seed, float? fold)
    {
        host.Random = new SeededRandom(seed);
        Place(new(8, 0, 0), 90, fold);
        if (trailer is null)
        {
            truck.SetActive(false);
            Run(3);
            truck.SetActive(true);
        }
        host.StepUntil(() => Cars.Any(), 0.02f);
        Assert.InRange(Cars.Min(ToTruck), 1, 50);
    }

    void Place(Vector3 place, float yaw, float? fold, List<Vector3>[]? lines = null)
    {
        truck = TruckInCity.Load(host, place, yaw);
        if (fold is { } angle)
            AddTrailer(yaw + angle);
        contacts = [.. Vehicle.Select(part => part.Add<Contacts>())];
        host.StepUntil(() => host.Service<ITrafficRoads>()!.IsReady, 0.02f);
        host.Service<ITrafficRoads>()!.CreateRoads(() => new TrafficStreets(lines ?? streets));
    }

    void AddTrailer(float yaw)
    {
        trailer = truck.Scene.Create(Trailers.TrailerBox);
        PlayerVehicleEntities.AddTrailer(trailer);
        var controller = truck.Get<PalloweCarController>()!;
        PhysicsWorld.Of(host).Sync();
        trailer.Get<TrailerHitch>()!.Attach(truck.Get<Body>()!, controller, truck.Child(PlayerTruck.FifthWheelName)!.Transform,
            [controller.rearLeftWheelCollider, controller.rearRightWheelCollider]);
        trailer.Get<Body>()!.Place(trailer.Transform.Position, Rotations.Yaw(yaw));
    }

    SceneObject[] Vehicle => trailer is null ? [truck] : [truck, trailer];

    void Run(float seconds)
    {
        for (var end = host.Time.Now + seconds; host.Time.Now < end;)
            host.Step(0.02f);
    }

    /// <summary>Returns how near cars have come to the truck, and how far cars near it were from the middle of their street.</summary>
    (float Nearest, float FarthestOff) Watch(int seconds)
    {
        var nearest = float.MaxValue;
        var farthestOff = 0f;
        HashSet<Body> seen = [], strays = [];
        for (var look = 0; look < seconds * 5; look++)
        {
            Run(0.2f);
            foreach (var car in Cars)
            {
                nearest = Math.Min(nearest, ToTruck(car));
                if (ToTruck(car) > Near)
                    continue;
                var off = Math.Min(ToStreet(car.Transform.Position.X), ToStreet(car.Transform.Position.Z));
                // A car that already arrives beside its lane was pushed there by other cars.
                if (seen.Add(car) && off > Lane + 1)
                    strays.Add(car);
                if (!strays.Contains(car))
                    farthestOff = Math.Max(farthestOff, off);
            }
        }
        return (nearest, farthestOff);
    }

    IEnumerable<Body> Cars => host.FindAll<Body>().Where(body => body.Object.Layer == Layers.Traffic && body.Object.IsActiveInHierarchy);

    static float ToStreet(float at) => new[] { -Block, 0, Block }.Min(street => MathF.Abs(at - street));

    float ToTruck(Body car)
    {
        var ground = Ground.Of(car.Object.Get<BoxCollider>()!);
        var toTruck = ground.DistanceTo(new(truck.Transform, TruckShape.HalfWidth, TruckShape.Rear, TruckShape.Front));
        return trailer is null
            ? toTruck
            : Math.Min(toTruck, ground.DistanceTo(new(trailer.Transform, TrailerShape.HalfWidth, TrailerShape.Rear, TrailerShape.Front)));
    }

    /// <summary>The rectangle on the ground that a vehicle covers.</summary>
    readonly record struct Ground(Transform Vehicle, float HalfWidth, float Rear, float Front)
    {
        public static Ground Of(BoxCollider box) =>
            new(box.Transform, box.Size.X / 2, box.Center.Z - box.Size.Z / 2, box.Center.Z + box.Size.Z / 2);

        /// <summary>The smallest distance between two rectangles is always at a corner.</summary>
        public float DistanceTo(Ground other) => Math.Min(Corners.Min(other.DistanceTo), other.Corners.Min(DistanceTo));

        Vector3[] Corners => [At(-HalfWidth, Rear), At(HalfWidth, Rear), At(-HalfWidth, Front), At(HalfWidth, Front)];

        Vector3 At(float x, float z) => Vehicle.ToWorld(new(x, 0, z));

        float DistanceTo(Vector3 point)
        {
            var local = Vehicle.ToLocal(point);
            return new Vector2(MathF.Max(MathF.Abs(local.X) - HalfWidth, 0), local.Z - Math.Clamp(local.Z, Rear, Front)).Length();
        }
    }

    sealed class Contacts : SceneComponent
    {
        public int Cars;

        protected override void CollisionBegan(Contact contact) => Cars += contact.Other.Object.Layer == Layers.Traffic ? 1 : 0;
    }
}
