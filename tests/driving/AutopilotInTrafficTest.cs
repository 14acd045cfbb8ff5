using System.Numerics;
using Streethaul.Content;
using Streethaul.Driving;
using Streethaul.Engine;
using Xunit;

namespace Streethaul.Tests;

/// <summary>The automatic player with a trailer on a street, with a car or a light in his way.</summary>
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
    public void He_waits_behind_a_standing_car_and_drives_on_when_it_has_gone()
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

    /// <summary>It never yields, so it is shoved aside at a speed that costs nothing.</summary>
    [Fact]
    public void He_gets_past_a_car_that_faces_him_without_a_penalty()
    {
        Park(new(Lane, 0, 80), -Vector3.UnitZ);
        Follow(new(0, 0, -40), new(0, 0, 130));
        drive.RunUntil(() => pilot.Reached > 65, 110);
        Assert.InRange(pilot.Reached, 65, 90);
        Assert.InRange(touches.Hardest, 0, new CollisionPenaltyHandler().minSpeedForPenalty);
    }

    /// <summary>Cars that turn off wait for him like this, and he once waited for them.</summary>
    [Fact]
    public void He_passes_a_car_that_reaches_a_little_into_his_lane_without_waiting_for_it()
    {
        Park(new(-0.35f, 0, 80), -Vector3.UnitZ);
        Follow(new(0, 0, -40), new(0, 0, 150));
        drive.RunUntil(() => pilot.HasArrived, 40);
        Assert.True(pilot.HasArrived);
        Assert.Equal(0, touches.Hardest);
    }

    [Fact]
    public void He_stops_at_a_red_light_and_takes_the_green_one()
    {
        var light = new Light { Place = new(Lane, 0, 100) };
        drive.Host.SetService<ICityTraffic>(light);
        Follow(new(0, 0, -40), new(0, 0, 250));
        drive.Run(25);
        Assert.InRange(drive.Body.Position.Z + TruckShape.Front, 92, 99);
        light.Signal = JunctionSignal.Green;
        drive.RunUntil(() => pilot.HasArrived, 40);
        Assert.True(pilot.HasArrived);
    }

    /// <summary>He had stopped there for others, and took himself for somebody who is in the junction already.</summary>
    [Fact]
    public void He_stays_where_he_is_when_the_light_turns_red_right_before_him()
    {
        var line = drive.Body.Position.Z + TruckShape.Front + 0.1f;
        drive.Host.SetService<ICityTraffic>(new Light { Place = new(Lane, 0, line) });

        // The points of his way lie two metres apart, here or there.
        for (var shift = 0f; shift < DrivingLine.Spacing; shift += 0.25f)
        {
            Follow(new(0, 0, shift - 40), new(0, 0, 250));
            drive.Run(2);
        }
        Assert.InRange(drive.Body.Position.Z + TruckShape.Front, line - 0.5f, line);
    }

    [Fact]
    public void He_stops_for_somebody_who_crosses_the_road()
    {
        var street = new Light { Place = new(Lane, 0, 200), Signal = JunctionSignal.Green, Walker = new(Lane + 1, 0, 100) };
        drive.Host.SetService<ICityTraffic>(street);
        Follow(new(0, 0, -40), new(0, 0, 250));
        drive.RunUntil(() => drive.Body.Position.Z > 60 && drive.Body.Velocity.Length() < 0.1f, 25);
        Assert.InRange(drive.Body.Position.Z + TruckShape.Front, 90, 99);
        street.Walker = null;
        drive.RunUntil(() => pilot.HasArrived, 40);
        Assert.True(pilot.HasArrived);
    }

    /// <summary>He reckoned that they would be past the truck after its first metre, and ran them over within it.</summary>
    [Fact]
    public void He_pulls_away_only_when_whoever_walks_before_him_has_gone()
    {
        var street = new Light
        {
            Place = new(Lane, 0, 200),
            Signal = JunctionSignal.Green,
            Walker = new(Lane - 1, 0, TruckShape.Front + 0.3f),
            Pace = new(1.4f, 0, 0)
        };
        drive.Host.SetService<ICityTraffic>(street);
        Follow(new(0, 0, -40), new(0, 0, 100));
        drive.RunUntil(() => pilot.HasArrived, 40, () =>
        {
            street.Walker += street.Pace * drive.Host.Time.Delta;
            var room = GroundBox.Of(drive.Body).GapTo(new(street.Walker!.Value, Vector3.UnitZ, 0.25f, 0.25f));
            if (drive.Truck.currentSpeed >= new CollisionPenaltyHandler().minSpeedForPenalty)
                Assert.InRange(room, 0, float.MaxValue);
        });
        Assert.True(pilot.HasArrived);
    }

    /// <summary>Round the corner the trailer needs the lane in which this car waits.</summary>
    [Fact]
    public void He_begins_a_turn_only_when_no_car_stands_where_he_swings_out()
    {
        var car = Park(new(14, 0, 150 + Lane), -Vector3.UnitX);
        Follow(new(0, 0, -40), new(0, 0, 150), new(120, 0, 150));
        drive.Run(20);
        Assert.InRange(drive.Body.Position.Z, 90, 135);
        Assert.InRange(drive.Body.Position.X, Lane - 0.9f, Lane + 0.9f);
        AssertGoesOnWithout(car, seconds: 60);
    }

    /// <summary>Swinging out to the left he once overtook them, and then stood across the junction before them.</summary>
    [Fact]
    public void He_stays_behind_those_who_wait_ahead_of_him_at_a_turn()
    {
        var car = Park(new(Lane, 0, 138), Vector3.UnitZ);
        Follow(new(0, 0, -40), new(0, 0, 150), new(120, 0, 150));
        drive.Run(30);
        Assert.InRange(drive.Body.Position.Z + TruckShape.Front, 100, 136);
        Assert.InRange(drive.Body.Position.X, Lane - 0.9f, Lane + 0.9f);
        AssertGoesOnWithout(car, seconds: 60);
    }

    /// <summary>Its trailer would stand in the junction, and those for whom he waits couldn't leave.</summary>
    [Fact]
    public void He_waits_for_a_turn_before_the_junction_ahead_of_it()
    {
        drive.Host.SetService<ICityTraffic>(new Light { Place = new(Lane, 0, 112), Signal = JunctionSignal.None });
        var car = Park(new(14, 0, 150 + Lane), -Vector3.UnitX);
        Follow(new(0, 0, -40), new(0, 0, 150), new(120, 0, 150));
        drive.Run(20);
        Assert.InRange(drive.Body.Position.Z + TruckShape.Front, 90, 112);
        AssertGoesOnWithout(car, seconds: 60);
    }

    /// <summary>He once waited at the first one for ever, with a queue behind him.</summary>
    [Fact]
    public void He_gets_through_two_lights_before_a_turn_that_are_never_green_together()
    {
        const float cycle = 44, green = 15, later = 24;
        var lights = new Light { Place = new(Lane, 0, 112), Next = new(new(Lane, 0, 140), Vector3.UnitZ, JunctionSignal.Red, 0) };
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
    /// The map draws the corner 4 m to the right of where it is built, as where junctions that lie close together are built as one.
    /// </summary>
    [Fact]
    public void He_follows_the_lanes_as_they_are_built_round_a_corner_that_the_map_draws_elsewhere()
    {
        Vector3 from = new(Lane - 4, 0, 40), corner = new(Lane - 4, 0, 140), on = new(8, 0, 150 - Lane), to = new(120, 0, 150 - Lane);
        drive.Host.SetService<ICityTraffic>(new Light { Place = new(0, 0, 500), Lanes = [new(from, corner), new(on, to)] });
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

    void Follow(params Vector3[] streets) => pilot.Follow(new DrivingLine(streets, Lane));

    /// <summary>He arrives, and has touched nobody on the whole way.</summary>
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

    /// <summary>The speed in km/h at which the truck has run into a car.</summary>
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

    sealed class Light : ICityTraffic
    {
        public Vector3 Place;
        public JunctionSignal Signal = JunctionSignal.Red;
        public float SecondsLeft = 15;
        public StopLine? Next;
        public Vector3? Walker;
        public Vector3 Pace;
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
                found.Add(new(place, Pace, CrossesRoad: true));
        }

        public void MakeRoom(Vector3 center, Vector3 size, Quaternion rotation) { }
    }
}
