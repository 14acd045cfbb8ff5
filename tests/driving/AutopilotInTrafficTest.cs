using System.Numerics;
using Streethaul.Content;
using Streethaul.Driving;
using Streethaul.Engine;
using Xunit;

namespace Streethaul.Tests;

/// <summary>The autopilot drives a truck with a trailer along a street, towards cars, pedestrians or traffic lights.</summary>
public sealed class AutopilotInTrafficTest : IDisposable
{
    const float Lane = 1.75f;

    readonly TestDrive drive = new(Trailers.TrailerBox, 30, start: new(Lane, 0, 0), heading: Vector3.UnitZ);
    readonly Autopilot pilot;
    readonly Touches touches;

    public AutopilotInTrafficTest()
    {
        pilot = drive.Truck.Object.Add<Autopilot>(p => p.truck = drive.Truck);
        touches = drive.Truck.Object.Add<Touches>(t => t.truck = drive.Truck);
    }

    public void Dispose() => drive.Dispose();

    [Fact]
    public void The_autopilot_waits_behind_a_standing_car_and_drives_on_when_it_has_left()
    {
        var car = Park(new(Lane, 0, 120), Vector3.UnitZ);
        Follow(new(0, 0, -40), new(0, 0, 250));
        drive.Run(25);
        var waitsAt = drive.Body.Position.Z;
        Assert.InRange(car.Position.Z - 2.2f - (waitsAt + TruckShape.Front), 1, 6);
        drive.Run(8);
        Assert.InRange(drive.Body.Position.Z, waitsAt - 0.2f, waitsAt + 0.5f);

        AssertGoesOnWithout(car, seconds: 40);
    }

    /// <summary>The autopilot used to keep as far from a moving car as if that stood, and fell back.</summary>
    [Fact]
    public void The_autopilot_keeps_up_with_a_car_that_drives_ahead()
    {
        var car = Park(new(Lane, 0, 25), Vector3.UnitZ);
        Follow(new(0, 0, -40), new(0, 0, 400));
        drive.RunUntil(() => car.Position.Z > 250, 40, () => car.Velocity = 9 * Vector3.UnitZ);
        Assert.InRange(car.Position.Z - 2.2f - (drive.Body.Position.Z + TruckShape.Front), 10, 20);
    }

    /// <summary>The car never yields, so the truck pushes it aside, at a speed that costs no penalty.</summary>
    [Fact]
    public void The_autopilot_gets_past_a_car_that_faces_it_without_a_penalty()
    {
        Park(new(Lane, 0, 80), -Vector3.UnitZ);
        Follow(new(0, 0, -40), new(0, 0, 130));
        drive.RunUntil(() => pilot.ReachedPoint > 65, 110);
        Assert.InRange(pilot.ReachedPoint, 65, 90);
        Assert.InRange(touches.Hardest, 0, new CollisionPenaltyHandler().minSpeedForPenalty);
    }

    /// <summary>A car that turns off waits like this for the truck, and the autopilot used to wait for the car.</summary>
    [Fact]
    public void The_autopilot_passes_a_car_that_reaches_a_little_into_its_lane()
    {
        Park(new(-0.35f, 0, 80), -Vector3.UnitZ);
        Follow(new(0, 0, -40), new(0, 0, 150));
        drive.RunUntil(() => pilot.HasArrived, 40);
        Assert.True(pilot.HasArrived);
        Assert.Equal(0, touches.Hardest);
    }

    [Fact]
    public void The_autopilot_stops_at_a_red_light_and_drives_on_at_green()
    {
        var light = new FixedTraffic { Place = new(Lane, 0, 100) };
        drive.Host.SetService<ICityTraffic>(light);
        Follow(new(0, 0, -40), new(0, 0, 250));
        drive.Run(25);
        Assert.InRange(drive.Body.Position.Z + TruckShape.Front, 92, 99);
        light.Signal = JunctionSignal.Green;
        drive.RunUntil(() => pilot.HasArrived, 40);
        Assert.True(pilot.HasArrived);
    }

    /// <summary>After a stop right at the light, the autopilot used to assume that the truck was already in the junction.</summary>
    [Fact]
    public void The_autopilot_does_not_start_if_the_light_turns_red_right_before_it()
    {
        var line = drive.Body.Position.Z + TruckShape.Front + 0.1f;
        drive.Host.SetService<ICityTraffic>(new FixedTraffic { Place = new(Lane, 0, line) });

        // The points of the driving line lie two metres apart, so the light is tried at several offsets to them.
        for (var shift = 0f; shift < DrivingLine.Spacing; shift += 0.25f)
        {
            Follow(new(0, 0, shift - 40), new(0, 0, 250));
            drive.Run(2);
        }
        Assert.InRange(drive.Body.Position.Z + TruckShape.Front, line - 0.5f, line);
    }

    [Fact]
    public void The_autopilot_stops_for_a_pedestrian_who_crosses_the_road()
    {
        var street = new FixedTraffic { Place = new(Lane, 0, 200), Signal = JunctionSignal.Green, Walker = new(Lane + 1, 0, 100) };
        drive.Host.SetService<ICityTraffic>(street);
        Follow(new(0, 0, -40), new(0, 0, 250));
        drive.RunUntil(() => drive.Body.Position.Z > 60 && drive.Body.Velocity.Length() < 0.1f, 25);
        Assert.InRange(drive.Body.Position.Z + TruckShape.Front, 90, 99);
        street.Walker = null;
        drive.RunUntil(() => pilot.HasArrived, 40);
        Assert.True(pilot.HasArrived);
    }

    /// <summary>The autopilot used to start too early, and ran into pedestrians within the first metre.</summary>
    [Fact]
    public void The_autopilot_only_starts_when_a_pedestrian_in_front_of_it_has_left()
    {
        var street = new FixedTraffic
        {
            Place = new(Lane, 0, 200),
            Signal = JunctionSignal.Green,
            Walker = new(Lane - 1, 0, TruckShape.Front + 0.3f),
            WalkerVelocity = new(1.4f, 0, 0)
        };
        drive.Host.SetService<ICityTraffic>(street);
        Follow(new(0, 0, -40), new(0, 0, 100));
        drive.RunUntil(() => pilot.HasArrived, 40, () =>
        {
            street.Walker += street.WalkerVelocity * drive.Host.Time.Delta;
            var room = GroundBox.Of(drive.Body).GapTo(new(street.Walker!.Value, Vector3.UnitZ, 0.25f, 0.25f));
            if (drive.Truck.currentSpeed >= new CollisionPenaltyHandler().minSpeedForPenalty)
                Assert.InRange(room, 0, float.MaxValue);
        });
        Assert.True(pilot.HasArrived);
    }

    /// <summary>The trailer needs part of the lane in which the other car waits.</summary>
    [Fact]
    public void The_autopilot_only_begins_a_turn_when_no_car_stands_where_it_swings_out()
    {
        var car = Park(new(14, 0, 150 + Lane), -Vector3.UnitX);
        Follow(new(0, 0, -40), new(0, 0, 150), new(120, 0, 150));
        drive.Run(20);
        Assert.InRange(drive.Body.Position.Z, 90, 135);
        Assert.InRange(drive.Body.Position.X, Lane - 0.9f, Lane + 0.9f);
        AssertGoesOnWithout(car, seconds: 60);
    }

    /// <summary>
    /// The truck waited for the other car, and that car before the ground that it had to keep free for the truck.
    /// </summary>
    [Fact]
    public void The_autopilot_counts_the_place_of_a_car_in_its_way_as_needed_so_that_this_car_may_leave()
    {
        var street = new FixedTraffic { Place = new(0, 0, 500) };
        drive.Host.SetService<ICityTraffic>(street);
        var car = Park(new(14, 0, 150 + Lane), -Vector3.UnitX);
        Follow(new(0, 0, -40), new(0, 0, 150), new(120, 0, 150));
        drive.Run(20);
        Assert.Contains(street.KeptFree, place => Vector3.Distance(place, car.Position.OnGround()) < 1.5f);
    }

    /// <summary>
    /// The other car stands at its red light as long as the truck's light is green. The autopilot used to wait for it until the truck's
    /// light was red.
    /// </summary>
    [Fact]
    public void The_autopilot_does_not_wait_at_green_for_a_car_that_has_a_red_light()
    {
        const float others = 150 + Lane;
        Park(new(14, 0, others), -Vector3.UnitX);
        drive.Host.SetService<ICityTraffic>(new FixedTraffic
        {
            Place = new(Lane, 0, 140),
            Signal = JunctionSignal.Green,
            Next = new(new(11, 0, others), -Vector3.UnitX, JunctionSignal.Red, 20)
        });
        Follow(new(0, 0, -40), new(0, 0, 150), new(120, 0, 150));
        drive.RunUntil(() => drive.Body.Velocity.Length() > 5, 20);
        drive.RunUntil(() => pilot.HasArrived || drive.Body.Velocity.Length() < 0.1f, 60);
        Assert.True(pilot.HasArrived, $"The truck stands at {drive.Body.Position}.");
        Assert.Equal(0, touches.Hardest);
    }

    /// <summary>
    /// The autopilot used to overtake cars that waited before a turn while it swung out, and then blocked the junction in front of them.
    /// </summary>
    [Fact]
    public void The_autopilot_stays_behind_cars_that_wait_before_a_turn()
    {
        var car = Park(new(Lane, 0, 138), Vector3.UnitZ);
        Follow(new(0, 0, -40), new(0, 0, 150), new(120, 0, 150));
        drive.Run(30);
        Assert.InRange(drive.Body.Position.Z + TruckShape.Front, 100, 136);
        Assert.InRange(drive.Body.Position.X, Lane - 0.9f, Lane + 0.9f);
        AssertGoesOnWithout(car, seconds: 60);
    }

    /// <summary>
    /// The car ahead may be giving way to cars from the sides. When the autopilot stopped those for its turn, all waited for each other.
    /// </summary>
    [Fact]
    public void The_autopilot_does_not_stop_others_for_its_turn_while_a_car_is_ahead_of_it()
    {
        var street = new FixedTraffic { Place = new(0, 0, 500) };
        drive.Host.SetService<ICityTraffic>(street);
        var car = Park(new(Lane, 0, 118), Vector3.UnitZ);
        Follow(new(0, 0, -40), new(0, 0, 150), new(120, 0, 150));
        drive.Run(30);
        Assert.Empty(street.KeptFree);
        AssertGoesOnWithout(car, seconds: 60);
        Assert.NotEmpty(street.KeptFree);
    }

    /// <summary>
    /// The car ahead may be waiting for one that the autopilot stops. In a junction, all of them used to stand until the truck was stuck.
    /// </summary>
    [Fact]
    public void The_autopilot_does_not_stop_others_while_it_stands_in_a_junction_behind_a_car()
    {
        var street = new FixedTraffic { Place = new(Lane, 0, 100), Signal = JunctionSignal.None };
        drive.Host.SetService<ICityTraffic>(street);
        var car = Park(new(Lane, 0, 109), Vector3.UnitZ);
        Follow(new(0, 0, -40), new(0, 0, 250));
        drive.Run(25);
        Assert.InRange(drive.Body.Position.Z + TruckShape.Front, 103, 109);
        street.KeptFree = [];
        drive.Run(2);
        Assert.Empty(street.KeptFree);
        AssertGoesOnWithout(car, seconds: 40);
        Assert.NotEmpty(street.KeptFree);
    }

    /// <summary>The autopilot used to assume that the car beside the truck would drive on ahead, and waited for it.</summary>
    [Fact]
    public void The_autopilot_gets_past_a_car_beside_it_in_a_turn_without_a_penalty()
    {
        Follow(new(0, 0, -40), new(0, 0, 150), new(120, 0, 150));
        drive.RunUntil(() => drive.Body.Transform.Forward.X > 0.3f, 60);
        Park(new(4.2f, 0, drive.Body.Position.Z), Vector3.UnitZ);
        drive.RunUntil(() => pilot.HasArrived, 80);
        Assert.True(pilot.HasArrived);
        Assert.InRange(touches.Hardest, 0, new CollisionPenaltyHandler().minSpeedForPenalty);
    }

    /// <summary>
    /// The truck had swung out into the lane of an oncoming car, which couldn't pass it. It backed up too little, and then pushed the car
    /// for minutes.
    /// </summary>
    [Fact]
    public void The_autopilot_leaves_the_lane_of_an_oncoming_car_that_it_meets_before_a_turn()
    {
        Follow(new(0, 0, -40), new(0, 0, 150), new(120, 0, 150));
        drive.RunUntil(() => drive.Body.Position.Z + TruckShape.Front > 137, 60);
        var car = Park(new(-Lane, 0, 149), -Vector3.UnitZ);
        drive.RunUntil(() => pilot.HasArrived, 120, () =>
        {
            var ground = GroundBox.Of(car) with { HalfLength = 8 };
            var isFree = drive.Body.Partners.Append(drive.Body).All(v => GroundBox.Of(v).GapTo(ground.MovedBy(-6 * Vector3.UnitZ)) > 0.05f);
            car.Velocity = isFree ? -5 * Vector3.UnitZ : Vector3.Zero;
        });
        Assert.True(pilot.HasArrived, $"The truck stands at {drive.Body.Position}, the car at {car.Position}.");
        Assert.Equal(0, touches.Hardest);
    }

    /// <summary>
    /// If the truck waited between the two junctions, its trailer would stand in the first one, and the cars for which the truck waits
    /// couldn't leave.
    /// </summary>
    [Fact]
    public void The_autopilot_waits_for_a_turn_before_the_previous_junction()
    {
        drive.Host.SetService<ICityTraffic>(new FixedTraffic { Place = new(Lane, 0, 112), Signal = JunctionSignal.None });
        var car = Park(new(14, 0, 150 + Lane), -Vector3.UnitX);
        Follow(new(0, 0, -40), new(0, 0, 150), new(120, 0, 150));
        drive.Run(20);
        Assert.InRange(drive.Body.Position.Z + TruckShape.Front, 90, 112);
        AssertGoesOnWithout(car, seconds: 60);
    }

    /// <summary>
    /// The trailer's front lies on the truck. When that part counted twice, the autopilot stayed at green lights: it thought that the room
    /// behind the junction was too short for the trailer.
    /// </summary>
    [Fact]
    public void The_autopilot_knows_how_long_truck_and_trailer_are_together()
    {
        var length = new SweptGround(drive.Body, new TruckCourse(drive.Body, tightest: 0.1f)).Length;
        var tail = drive.Hitch!.Transform.ToWorld(new(0, 0, TrailerShape.Rear));
        Assert.InRange(length, 0.99f * ToTail(), 1.01f * ToTail());

        float ToTail() => Vector3.Distance(pilot.Front.OnGround(), tail.OnGround());
    }

    /// <summary>The autopilot used to wait at the first light for good, with a queue behind it.</summary>
    [Fact]
    public void The_autopilot_gets_through_two_lights_before_a_turn_that_are_never_green_together()
    {
        const float cycle = 44, green = 15, later = 24;
        var lights = new FixedTraffic { Place = new(Lane, 0, 112), Next = new(new(Lane, 0, 140), Vector3.UnitZ, JunctionSignal.Red, 0) };
        drive.Host.SetService<ICityTraffic>(lights);
        Follow(new(0, 0, -40), new(0, 0, 150), new(120, 0, 150));
        drive.RunUntil(() => pilot.HasArrived, 3 * cycle, () =>
        {
            (lights.Signal, lights.SecondsLeft) = At((float)drive.Host.Time.Now % cycle);
            var (signal, left) = At(((float)drive.Host.Time.Now + cycle - later) % cycle);
            lights.Next = lights.Next!.Value with { Signal = signal, SecondsLeft = left };
        });
        Assert.True(pilot.HasArrived);

        static (JunctionSignal, float) At(float time) =>
            time < green ? (JunctionSignal.Green, green - time) : (JunctionSignal.Red, cycle - time);
    }

    /// <summary>
    /// The map has the corner this many metres to the right of where it is built, as when junctions that lie close together are merged.
    /// </summary>
    [Theory]
    [InlineData(4)]
    [InlineData(7)]
    public void The_autopilot_follows_the_built_lanes_round_a_corner_that_the_map_has_elsewhere(float aside)
    {
        Vector3 from = new(Lane - aside, 0, 40), corner = new(from.X, 0, 140), on = new(8, 0, 150 - Lane), to = new(120, 0, 150 - Lane);
        drive.Host.SetService<ICityTraffic>(new FixedTraffic { Place = new(0, 0, 500), Lanes = [new(from, corner), new(on, to)] });
        Follow(new(0, 0, -40), new(0, 0, 150), new(120, 0, 150));
        var farthest = 0f;
        drive.RunUntil(() => pilot.HasArrived, 60, () =>
        {
            var front = drive.Truck.Transform.ToWorld(new(0, 0, TruckShape.Front));
            if (front.Z is > 80 and < 120)
                farthest = MathF.Max(farthest, front.X - from.X);
        });
        Assert.True(pilot.HasArrived);
        Assert.InRange(farthest, -1, 0.5f);
        for (var i = 1; i < pilot.Line!.Count - 2; i++)
            Assert.True(
                Vector3.Dot(pilot.Line[i] - pilot.Line[i - 1], pilot.Line[i + 1] - pilot.Line[i]) > 0,
                $"The line turns back at {pilot.Line[i]}.");
    }

    /// <summary>For a few metres, the lane of the other street is nearer to where the map has the line.</summary>
    [Fact]
    public void The_autopilot_stays_on_its_street_where_another_one_begins_beside_it()
    {
        LanePiece before = new(new(4, 0, 40), new(4, 0, 100)), after = new(new(6.75f, 0, 104), new(6.75f, 0, 220));
        LanePiece other = new(new(-1, 0, 104), new(-4, 0, 114));
        drive.Host.SetService<ICityTraffic>(new FixedTraffic { Place = new(0, 0, 500), Lanes = [before, other, after] });
        Follow(new(0, 0, -40), new(0, 0, 220));
        drive.RunUntil(() => pilot.HasArrived, 60);
        Assert.True(pilot.HasArrived);
        for (var i = 0; i < pilot.Line!.Count; i++)
            if (pilot.Line[i].Z is > 80 and < 140)
                Assert.InRange(pilot.Line[i].X, 3.5f, 7.5f);
    }

    void Follow(params Vector3[] streets) => pilot.Follow(new DrivingLine(streets, Lane));

    /// <summary>Removes the car, and checks that the truck arrives without having touched a car.</summary>
    void AssertGoesOnWithout(Body car, float seconds)
    {
        car.Object.Destroy();
        drive.RunUntil(() => pilot.HasArrived, seconds);
        Assert.True(pilot.HasArrived);
        Assert.Equal(0, touches.Hardest);
    }

    Body Park(Vector3 place, Vector3 heading)
    {
        var car = drive.Host.ActiveScene!.Create(CarHull.Templates[0]);
        car.Transform.Place(place, Rotations.Look(heading));
        return car.Get<Body>()!;
    }

    /// <summary>Records the highest speed in km/h at which the truck has hit a car.</summary>
    sealed class Touches : SceneComponent
    {
        public PalloweCarController truck = null!;
        public float Hardest;

        protected override void CollisionBegan(Contact contact)
        {
            if (contact.Other.Object.Layer == Layers.Traffic)
                Hardest = MathF.Max(Hardest, MathF.Max(0.1f, MathF.Abs(truck.currentSpeed)));
        }
    }

    internal sealed class FixedTraffic : ICityTraffic
    {
        public Vector3 Place;
        public JunctionSignal Signal = JunctionSignal.Red;
        public float SecondsLeft = 15;
        public StopLine? Next;
        public Vector3? Walker;
        public Vector3 WalkerVelocity;
        public LanePiece[] Lanes = [];

        public void FindStopLines(Vector3 center, float radius, List<StopLine> found)
        {
            found.Clear();
            found.Add(new(Place, Vector3.UnitZ, Signal, SecondsLeft));
            if (Next is { } next)
                found.Add(next);
        }

        public void FindLanes(Vector3 center, float radius, List<LanePiece> found)
        {
            found.Clear();
            found.AddRange(Lanes);
        }

        public void FindPeople(Vector3 center, float radius, List<PersonOnFoot> found)
        {
            found.Clear();
            if (Walker is { } place)
                found.Add(new(place, WalkerVelocity, CrossesRoad: true));
        }

        public Vector3[] KeptFree { get; set; } = [];

        public void KeepFree(IReadOnlyList<Vector3> places) => KeptFree = [.. places];

        public void MakeRoom(Vector3 center, Vector3 size, Quaternion rotation) { }
    }
}
