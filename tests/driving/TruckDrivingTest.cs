/*
 * Drives a simulated truck through its pedals, gears, lamps and steering and compares the result
 * with ranges that a real truck would fit. A TestDrive owns the world: a test sets controls on the
 * truck or posts keys to the host, lets time pass with Run or RunUntil, and then reads the state.
 * RunUntil returns the seconds that passed, so many checks are on time as well as on speed. Tests
 * with keys first add a TruckDriver, which turns input into controls.
 */
using System.Numerics;
using Streethaul.Content;
using Streethaul.Driving;
using Streethaul.Engine;
using Streethaul.Visual;
using Xunit;

namespace Streethaul.Tests;

public class TruckDrivingTest
{
    /// <summary>
    /// Null means a truck without a trailer. Every name other than "none" and "box" gives the oil
    /// tanker, so a misspelt name would test the tanker.
    /// </summary>
    static Template? Trailer(string name) => name switch
    {
        "none" => null,
        "box" => Trailers.TrailerBox,
        _ => Trailers.OilTanker,
    };

    [Theory]
    [InlineData("none", 10, 4.5), InlineData("none", 60, 4.5), InlineData("none", 144, 4.5)]
    [InlineData("box", 10, 10), InlineData("box", 60, 10), InlineData("box", 144, 10)]
    [InlineData("tank", 10, 11.5), InlineData("tank", 60, 11.5), InlineData("tank", 144, 11.5)]
    public void The_truck_accelerates_stops_straight_and_then_stands_still(string trailer, int framesPerSecond, float seconds)
    {
        using var drive = new TestDrive(Trailer(trailer), framesPerSecond);
        drive.Truck.OnAccelerate(1);
        // Speeds are in km/h. The time to reach 50 may differ by 0.8 seconds from the expected one
        // and must hold at 10, 60 and 144 frames per second alike.
        Assert.Equal(seconds, drive.RunUntil(() => drive.Truck.currentSpeed >= 50, 30), 0.8f);
        drive.RunUntil(() => drive.Truck.currentSpeed >= 100, 60);
        drive.Truck.OnAccelerate(0);
        drive.Truck.OnBrake(1);
        var from = drive.Body.Position;
        Assert.InRange(drive.RunUntil(() => drive.Truck.stationary, 20), 3, 6);
        // The distance agrees with the time above: from 100 km/h, or 27.8 m/s, an even stop takes
        // about 42 m in 3 seconds and 83 m in 6.
        Assert.InRange(Vector3.Distance(from, drive.Body.Position), 40, 80);
        Assert.Equal(0, drive.Heading, 0.5f);
        drive.Truck.OnBrake(0);
        // The suspension gets a second to settle after the brake is released, so that the next
        // five seconds measure only creeping.
        drive.Run(1);
        var rest = drive.Body.Position;
        drive.Run(5);
        Assert.True(Vector3.Distance(rest, drive.Body.Position) < 0.002f, "The parked truck moves.");
    }

    [Fact]
    public void With_two_pedals_the_truck_changes_direction_only_when_it_stands()
    {
        using var drive = new TestDrive();
        var truck = drive.Truck;
        truck.UseSimpleControlls = true;

        // At a standstill the first press only selects reverse, at once and without a step of the
        // host. The pedal must be released and pressed again before the truck moves.
        truck.OnBrake(1);
        Assert.Equal(AutomaticGears.Reverse, truck.currentGear);
        drive.Run(1);
        Assert.True(truck.stationary, "The press that changes the gear also drives.");
        truck.OnBrake(0);
        truck.OnBrake(1);
        drive.Run(2);
        Assert.InRange(truck.currentSpeed, -31, -5);

        truck.OnBrake(0);
        // Here the accelerator first works as a brake, because the truck still rolls backwards.
        // The same press then selects Drive and pulls away, without a release in between.
        truck.OnAccelerate(1);
        Assert.InRange(drive.RunUntil(() => truck.stationary, 5), 0.1f, 3);
        drive.Run(1.5f);
        Assert.Equal(AutomaticGears.Drive, truck.currentGear);
        Assert.InRange(truck.currentSpeed, 2, 30);

        truck.OnAccelerate(0);
        truck.OnBrake(1);
        drive.RunUntil(() => truck.stationary, 5);
        drive.Run(0.2f);
        // Braking from forward motion to a stop ends in Neutral and not in Reverse, so a driver
        // who just stops does not back up.
        Assert.Equal(AutomaticGears.Neutral, truck.currentGear);
        truck.OnBrake(0);
        drive.Run(1);
        Assert.Equal((AutomaticGears.Neutral, 0), (truck.currentGear, truck.currentAccelerationValue));
    }

    [Theory, InlineData(10), InlineData(60), InlineData(144)]
    public void The_empty_truck_backs_up_without_spinning_its_wheels(int framesPerSecond)
    {
        using var drive = new TestDrive(framesPerSecond: framesPerSecond);
        drive.Truck.currentGear = AutomaticGears.Reverse;
        drive.Truck.OnAccelerate(1);
        var wheel = drive.Truck.rearLeftWheelCollider;
        var fastest = 0f;
        // Converts wheel revolutions per minute to km/h at the tread. Reverse gives negative
        // values, so the minimum is the fastest moment. It may reach -33 while the truck ends near
        // -30; a larger gap would mean that the wheel spins.
        drive.Run(6, () => fastest = MathF.Min(fastest, wheel.Rpm * MathF.Tau / 60 * TruckShape.WheelRadius * 3.6f));
        Assert.InRange(drive.Truck.currentSpeed, -31, -29);
        Assert.InRange(fastest, -33, -29);
    }

    [Fact]
    public void With_two_pedals_an_arrow_key_in_the_pause_menu_does_not_select_reverse()
    {
        using var drive = new TestDrive();
        drive.Truck.UseSimpleControlls = true;
        drive.Truck.Object.Add<TruckDriver>(d => d.truck = drive.Truck);
        drive.Run(0.1f);
        // With the time scale at 0 the key goes down and up during the pause. It must not be
        // remembered and acted on when time runs again.
        drive.Host.Time.Scale = 0;
        drive.Host.Hit(Key.Down);
        drive.Host.Time.Scale = 1;
        drive.Run(0.1f);
        Assert.Equal(AutomaticGears.Drive, drive.Truck.currentGear);
    }

    [Fact]
    public void A_throttle_that_is_held_behind_the_loading_screen_works_as_soon_as_the_road_is_visible()
    {
        using var drive = new TestDrive();
        VisibleWorld.Of(drive.Host).IsCovered = true;
        drive.Truck.Object.Add<TruckDriver>(d => d.truck = drive.Truck);
        // The key goes down once, while the view is covered, and no further event follows. The
        // driver must therefore notice that the key is still held when the cover goes, and not
        // wait for a new press.
        drive.Host.Input.Post(InputEvent.KeyDown(Key.W));
        drive.Run(2);
        Assert.InRange(drive.Truck.currentSpeed, -1, 1);
        VisibleWorld.Of(drive.Host).IsCovered = false;
        drive.Run(2);
        Assert.InRange(drive.Truck.currentSpeed, 5, 50);
    }

    [Fact]
    public void With_two_pedals_a_held_brake_key_reverses_and_turns_the_reversing_lamps_on()
    {
        using var drive = new TestDrive();
        var truck = drive.Truck;
        var lamps = drive.Truck.palloweLightController!;
        truck.UseSimpleControlls = true;
        truck.Object.Add<TruckDriver>(d => d.truck = truck);
        void HoldUntil(Key key, Func<bool> isThere)
        {
            drive.Host.Input.Post(InputEvent.KeyDown(key));
            // The wait may last 8 seconds but only 6 are accepted, so a truck that never gets
            // there fails here.
            Assert.InRange(drive.RunUntil(isThere, 8), 0, 6);
            drive.Host.Input.Post(InputEvent.KeyUp(key));
            drive.Run(0.1f);
            // Shortly after the release the brake lamps must be off, while the reversing lamps
            // still show the direction of the last key, as the truck keeps its gear while it
            // rolls.
            Assert.Equal((false, key == Key.S), (lamps.brakeLights[0].IsActive, lamps.reverseLights[0].IsActive));
        }
        HoldUntil(Key.S, () => truck.currentSpeed < -10);
        HoldUntil(Key.W, () => truck.currentSpeed > 10);
        // The second S starts from forward motion, so one held key has to brake, change the gear
        // and back up.
        HoldUntil(Key.S, () => truck.currentSpeed < -10);
    }

    [Fact]
    public void The_headlights_shine_on_the_road_while_the_truck_brakes_and_backs_out()
    {
        using var drive = new TestDrive();
        var truck = drive.Truck;
        truck.palloweLightController!.LowBeamOn();
        var beam = truck.palloweLightController.lowBeamSpotlights[0].Transform;
        truck.OnAccelerate(1);
        DriveAndLook(3);
        truck.OnAccelerate(0);
        truck.OnBrake(1);
        DriveAndLook(4);
        truck.OnBrake(0);
        truck.currentGear = AutomaticGears.Reverse;
        truck.OnAccelerate(1);
        DriveAndLook(2);

        // The condition is never true, so the drive lasts the full time and the check runs along
        // the way. The far corner of the beam must stay 1 to 20 cm above the road although the
        // truck pitches when it accelerates or brakes.
        void DriveAndLook(float seconds) =>
            drive.RunUntil(() => false, seconds, () => Assert.InRange(beam.ToWorld(HeadlightBeam.Low.Bounds.Max).Y, 0.01f, 0.2f));
    }

    [Fact]
    public void At_night_the_headlights_come_on_with_the_engine_unless_the_driver_wants_them_off()
    {
        using var drive = new TestDrive();
        var truck = drive.Truck;
        var lights = truck.palloweLightController!;
        drive.Truck.Object.Scene.Create("Sun").Add<Sun>(s => s.Night = 1);
        LightBeam After(Action act)
        {
            act();
            drive.Run(1.5f);
            return lights.currentBeam;
        }
        Assert.Equal(LightBeam.low, After(() => { }));
        // OnStartCar switches a running engine off and a stopped one on, and the beam has to
        // follow. The last step then turns the low beam off by hand, and it must stay off for 1.5
        // seconds though it is night.
        Assert.Equal(LightBeam.off, After(truck.OnStartCar));
        Assert.Equal(LightBeam.low, After(truck.OnStartCar));
        Assert.Equal(LightBeam.off, After(lights.OnLowBeamLight));
    }

    [Theory]
    [InlineData(-1)]
    [InlineData(1)]
    public void The_steering_wheel_turns_to_the_side_to_which_the_truck_drives(int side)
    {
        using var drive = new TestDrive();
        drive.Truck.OnSteer(0.4f * side);
        drive.Truck.OnAccelerate(0.5f);
        drive.Run(4);
        // Multiplying by side lets one range serve both directions. The upper limit of 170 stays
        // clear of the jump in sign at 180 degrees.
        Assert.InRange(side * drive.Heading, 5, 170);
        // The wheel's own up axis shows where its rim top has gone: a positive X after the
        // multiplication means that it leans to the side of the turn.
        Assert.InRange(side * Vector3.Transform(Vector3.UnitY, drive.Truck.steeringWheel!.LocalRotation).X, 0.2f, 1);
    }

    [Fact]
    public void Turn_signals_blink_on_their_own_side_of_the_truck_the_dashboard_and_the_trailer()
    {
        using var drive = new TestDrive(Trailers.TrailerBox);
        // Renderers found before any signal are subtracted later, so that what remains are the
        // lamps that a signal has switched on.
        MeshRenderer[] before = [.. drive.Host.FindAll<MeshRenderer>()];
        var left = Blinking(Key.Z);
        var right = Blinking(Key.X);
        Assert.Equal(["IndicatorsLeft", "Halo", "CockpitArrowLeft", "TrailerIndicatorLeft", "Halo"], left.Select(lamp => lamp.Name));
        // The truck looks along +Z, so the left lamp of a pair has the smaller world X. The pairs
        // rely on both sides being found in the same order.
        Assert.All(left.Zip(right), pair => Assert.True(pair.First.X < pair.Second.X, $"{pair.First} and {pair.Second} are swapped."));

        (string Name, float X)[] Blinking(Key key)
        {
            drive.Host.Hit(key);
            drive.Run(0.1f);
            return [.. drive.Host.FindAll<MeshRenderer>().Except(before)
                .Select(lamp => (lamp.Object.Name, lamp.Transform.ToWorld(lamp.Mesh!.Bounds.Center).X))];
        }
    }

    /// <summary>At 18:00 all other cars had their lights on, but not the truck.</summary>
    [Theory]
    [InlineData(6.5f, LightBeam.low), InlineData(9, LightBeam.off), InlineData(17, LightBeam.off), InlineData(18, LightBeam.low)]
    public void The_headlights_are_on_when_those_of_the_other_cars_are(float hour, LightBeam expected)
    {
        using var drive = new TestDrive(build: scene => FixedHour.Set(CityLight.Add(scene, scene.Create("Eye").Transform), hour));
        // There is no Run before this check, so the beam must already suit the hour when the drive
        // has been set up.
        Assert.Equal(expected, drive.Truck.palloweLightController!.currentBeam);
    }

    /// <summary>All lamps went off, the truck's among them.</summary>
    [Theory, InlineData(7), InlineData(7.25f), InlineData(17.5f)]
    public void The_driver_keeps_his_high_beam_when_it_begins_to_rain_at_dawn_or_dusk(float hour)
    {
        using var drive = new TestDrive(build: scene => FixedHour.Set(CityLight.Add(scene, scene.Create("Eye").Transform), hour));
        drive.Truck.palloweLightController!.HighBeamOn();
        drive.Host.FindAll<WeatherController>().Single().WeatherCheck(0);
        drive.Run(Shower.CloudTime + 3);
        // Proves that the clouds have really come; without them the check of the high beam would
        // say nothing about rain.
        Assert.InRange(drive.Host.FindAll<Sun>().Single().Cloudiness, 0.99f, 1);
        Assert.Equal(LightBeam.high, drive.Truck.palloweLightController.currentBeam);
    }

    [Fact]
    public void A_trailer_brakes_and_lights_up_with_the_truck_and_is_parked_when_detached()
    {
        using var drive = new TestDrive(Trailers.TrailerBox);
        var trailer = drive.Hitch!;
        var truck = drive.Truck;
        truck.OnBrake(0.5f);
        truck.palloweLightController!.OnLowBeamLight();
        drive.Run(0.1f);
        // With the pedal at 0.5 the product is 0.375 of brakePower for each trailer wheel, within
        // a tolerance of 1.
        Assert.All(trailer.wheels, w => Assert.Equal(0.5f * truck.brakePower * 9 / 8 * 4 / 6, w.BrakeTorque, 1f));
        Assert.Equal(["TrailerBrakeLamps", "TrailerTailLamps"], Lit());

        var lamps = trailer.Get<TrailerLights>()!;
        var blinks = new List<(bool Left, bool Right)>();
        truck.palloweLightController.OnHazardLights();
        // The samples fall 0.25, 0.75 and 1.25 seconds after the hazard lights start. On, off, on
        // therefore means that the lamps change about every half second.
        for (var i = 0; i < 3; i++)
        {
            drive.Run(0.25f);
            blinks.Add((lamps.left.IsActive, lamps.right.IsActive));
            drive.Run(0.25f);
            truck.palloweLightController.OnLeftTurnSignal(); // must not interrupt the current signal
        }
        Assert.Equal([(true, true), (false, false), (true, true)], blinks);
        truck.palloweLightController.OnHazardLights();
        drive.Run(0.1f);
        Assert.False(lamps.left.IsActive || lamps.right.IsActive);

        trailer.Detach();
        drive.Run(0.1f);
        Assert.All(trailer.wheels, w => Assert.Equal(TrailerHitch.PARKED_BRAKE_TORQUE, w.BrakeTorque));
        Assert.Empty(Lit());

        // Picks active children by name: first letter T, last letter s, and "Lamps" within.
        // "TrailerBrakeLamps" fits, "TrailerIndicatorLeft" does not. Sorting makes the result
        // independent of the order of the children.
        string[] Lit() => [.. trailer.Transform.Children.Select(c => c.Object)
            .Where(o => o.IsActive && o.Name is ['T', .., 's'] && o.Name.Contains("Lamps")).Select(o => o.Name).Order()];
    }
}
