/*
 * Lets traffic run into a truck that stands in its lane, alone or with a trailer, and checks that
 * cars stop behind it without touching it and drive on once it is gone. The constructor loads the
 * town, waits until the road service is ready and only then creates the streets. The tests add the
 * trailer if they need it, let time pass with Run, and then look for cars behind the vehicle with
 * physics queries.
 */
using System.Numerics;
using Streethaul.Content;
using Streethaul.Driving;
using Streethaul.Engine;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>The drive's own traffic in a small town, with the player's truck and trailer standing in a lane.</summary>
public sealed class TruckInTheWayTest : IDisposable
{
    const float Block = 150, Lane = 1.75f;

    /// <summary>Four blocks of houses, with streets round and between them.</summary>
    static readonly List<Vector3>[] streets =
    [
        .. new[] { -Block, 0, Block }.SelectMany(at => new List<Vector3>[] { [new(-Block, 0, at), new(Block, 0, at)], [new(at, 0, -Block), new(at, 0, Block)] }),
    ];

    readonly Host host = new() { Random = new SeededRandom(3) };
    SceneObject truck = null!;

    public TruckInTheWayTest()
    {
        host.Load("Town", s =>
        {
            var ground = s.Create("ground");
            ground.Layer = Layers.Ground;
            ground.Transform.Position = new Vector3(0, -1, 0);
            ground.Add<BoxCollider>(c => c.Size = new Vector3(4000, 2, 4000));
            truck = s.Create(PlayerTruck.Template);
            truck.Transform.Place(new(Lane, 0, Block / 2), Quaternion.Identity);
            PlayerVehicle.AddTruck(truck);
            CityCentre.Add(s, truck);
            DriveCity.Add(s, truck);
        });
        host.StepUntil(() => host.Service<ITrafficRoads>()!.IsReady, 0.02f);
        host.Service<ITrafficRoads>()!.CreateRoads(() => new TrafficStreets(streets));
    }

    public void Dispose() => host.Dispose();

    SceneObject AddTrailer()
    {
        var trailer = truck.Scene.Create(Trailers.TrailerBox);
        PlayerVehicle.AddTrailer(trailer);
        var controller = truck.Get<PalloweCarController>()!;
        PhysicsWorld.Of(host).Sync();
        trailer.Get<TrailerHitch>()!.Attach(truck.Get<Body>()!, controller, truck.Child(PlayerTruck.FifthWheelName)!.Transform,
            [controller.rearLeftWheelCollider, controller.rearRightWheelCollider]);
        return trailer;
    }

    [Theory, InlineData(false), InlineData(true)]
    public void Nobody_touches_a_truck_that_stands_in_its_lane_for_three_minutes(bool hasTrailer)
    {
        SceneObject[] vehicle = hasTrailer ? [truck, AddTrailer()] : [truck];
        // The counters are added before time runs, so they notice contacts from the first step on.
        var contacts = Array.ConvertAll(vehicle, part => part.Add<Contacts>());
        Run(180);
        Assert.All(contacts, part => Assert.Equal(0, part.Cars));
        // The gap is measured from the last part of the vehicle. The upper limit also shows that a
        // car does wait there, because an empty street gives 30.
        Assert.InRange(GapBehind(vehicle[^1], hasTrailer ? TrailerShape.Rear : TruckShape.Rear), 1, 7);
        Assert.Equal([], host.LogLines.Errors);
    }

    [Fact]
    public void Cars_queue_behind_the_trailer_and_drive_on_when_it_has_gone()
    {
        var trailer = AddTrailer();
        Run(90);
        // The list is filled once, so the same cars are checked again after the truck has gone.
        var queue = CarsBehind(trailer);
        Assert.NotEmpty(queue); // others see that the street is full, and take another one
        Assert.All(queue, car => Assert.InRange(car.Velocity.Length(), 0, 0.3f));

        truck.SetActive(false);
        trailer.SetActive(false);
        Run(5);
        Assert.All(queue, car => Assert.InRange(car.Velocity.Length(), 1, 15));
        Assert.Equal([], host.LogLines.Errors);
    }

    void Run(float seconds)
    {
        for (var end = host.Time.Now + seconds; host.Time.Now < end;) host.Step(0.02f);
    }

    /// <summary>
    /// The cast goes along the world's -Z, which is backwards only because the vehicle faces +Z. It
    /// returns 30, its full reach, when it hits no car.
    /// </summary>
    float GapBehind(SceneObject vehicle, float rear) =>
        PhysicsWorld.Of(host).CastBox(vehicle.Transform.ToWorld(new(0, 1, rear)), new(2, 1, 0.1f), Quaternion.Identity, -Vector3.UnitZ, 30, out var hit, Layers.Mask(Layers.Traffic)) ? hit.Distance : 30;

    List<Body> CarsBehind(SceneObject trailer)
    {
        var found = new List<Collider>();
        // The ball's centre is 9 m behind the trailer's rear and its radius is 8 m, so it reaches
        // from 1 m to 17 m behind it.
        PhysicsWorld.Of(host).FindInBall(trailer.Transform.ToWorld(new(0, 1, TrailerShape.Rear - 9)), 8, found, Layers.Mask(Layers.Traffic));
        // Oncoming cars face -Z and are dropped here, as are those that stand more than about 26
        // degrees off the lane.
        return [.. found.Select(c => c.Body!).Where(car => car.Transform.Forward.Z > 0.9f)];
    }

    sealed class Contacts : SceneComponent
    {
        public int Cars;

        /// <summary>
        /// Each contact that begins counts, even a second one with the same car, so the number is
        /// good for a check against zero but not for counting cars.
        /// </summary>
        protected override void CollisionBegan(Contact contact) => Cars += contact.Other.Object.Layer == Layers.Traffic ? 1 : 0;
    }
}
