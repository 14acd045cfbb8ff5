/*
 * Drives vehicles through the physics and checks that they stand, speed up, steer, stop, sleep and
 * collide within loose ranges. A test builds an object from a template or by hand, sets inputs on
 * its TrafficHybridInputControl, lets simulated time pass, and then reads the Body or the
 * Transform. An input is set once and expected to hold, so the order of writes and runs is the
 * script of the ride. Tests that need ground use a TestDrive; the others take a bare Host, where
 * gravity is switched off or no step runs.
 */
using System.Numerics;
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Sim.Vehicles;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>The hulls of the city's cars, without the entities that drive them.</summary>
public class SceneCarTest
{
    static SceneObject Add(Scene scene, int kind, Vector3 place)
    {
        var o = scene.Create(CarHull.Templates[kind]);
        o.Transform.Position = place;
        return o;
    }

    static float Tilt(SceneObject car) => TestDrive.Tilt(car.Transform);

    public static TheoryData<int> Kinds => [.. Enumerable.Range(0, CarKinds.All.Count)];

    [Theory]
    [MemberData(nameof(Kinds))]
    public void A_car_stands_on_its_wheels_speeds_up_takes_a_turn_upright_and_stops(int kind)
    {
        // The drive's own vehicle starts 100 m to the side, so that it stays clear of the car at
        // the origin.
        using var drive = new TestDrive(start: new(100, 0, 0));
        var car = Add(drive.Host.Scenes[0], kind, default);
        var body = car.Get<Body>()!;
        var input = car.Get<TrafficHybridInputControl>()!;
        input.Handbrake = true;
        drive.Run(2);
        Assert.InRange(body.Position.Length(), 0, 0.05f);
        Assert.InRange(Tilt(car), 0, 1);

        input.Handbrake = false;
        input.Throttle = 1;
        // Kinds with a MaxSpeed of 45 or less are timed to 35 km/h, about 9.7 m/s, instead of 50
        // km/h. The range fails a sluggish start as well as one that is too brisk.
        var target = CarKinds.All[kind].MaxSpeed > 45 ? 50 / 3.6f : 35 / 3.6f;
        Assert.InRange(drive.RunUntil(() => body.Velocity.Length() > target, 20), 2.5f, 6);

        input.Throttle = 0.2f;
        input.Steering = 0.5f;
        var worst = 0f;
        var heading = car.Transform.Forward;
        // The tilt is sampled during the run, because a car that leans far and falls back would
        // look upright at the end.
        drive.Run(1.2f, () => worst = MathF.Max(worst, Tilt(car)));
        Assert.InRange(worst, 0, 12);
        // The arc cosine gives an angle without a side: 60 degrees to the left would pass here
        // too. The next check settles the side, as the car set off along +Z and a right turn
        // brings its nose towards +X.
        Assert.InRange(Rotations.Degrees(MathF.Acos(Vector3.Dot(heading, car.Transform.Forward))), 20, 120);
        Assert.True(Vector3.Dot(car.Transform.Forward, Vector3.UnitX) > 0, "to the right");

        input.Throttle = 0;
        input.Steering = 0;
        input.Handbrake = true;
        var from = body.Position;
        drive.RunUntil(() => body.Velocity.Length() < 0.1f, 10);
        Assert.InRange(Vector3.Distance(from, body.Position), 1, 12);
    }

    [Fact]
    public void A_car_that_stands_sleeps_until_it_is_hit_or_drives_off()
    {
        using var drive = new TestDrive(start: new(100, 0, 0));
        var scene = drive.Host.Scenes[0];
        var car = Add(scene, 0, default);
        var body = car.Get<Body>()!;
        drive.Run(3);
        Assert.True(body.IsAsleep);
        Assert.Equal(Vector3.Zero, body.Velocity);
        var place = body.Position;

        var other = Add(scene, 0, new Vector3(0, 0, -8));
        drive.Run(0.1f);
        other.Get<Body>()!.Velocity = new Vector3(0, 0, 8);
        drive.Run(1.5f);
        Assert.InRange(body.Position.Z - place.Z, 0.2f, 8);
        Assert.InRange(body.Position.Y - place.Y, -0.05f, 0.05f);

        drive.Run(4);
        Assert.True(body.IsAsleep);
        // The hit has moved the car, so the drive is measured from its new place. The throttle
        // alone has to wake the body; the test does nothing else to it.
        place = body.Position;
        car.Get<TrafficHybridInputControl>()!.Throttle = 1;
        drive.Run(2);
        Assert.InRange(body.Position.Z - place.Z, 2, 20);
    }

    [Fact]
    public void A_car_drives_on_when_the_scene_of_another_one_is_unloaded()
    {
        using var drive = new TestDrive(start: new(100, 0, 0));
        // Additive loading keeps the first scene, so the two cars live in different scenes. The
        // yard is unloaded before the throttle is set, so the remaining car has to start under its
        // own power afterwards.
        var yard = drive.Host.Load("Yard", static scene => Add(scene, 0, new Vector3(20, 0, 0)), additive: true);
        var car = Add(drive.Host.Scenes[0], 0, default);
        drive.Host.Unload(yard);
        car.Get<TrafficHybridInputControl>()!.Throttle = 1;
        drive.Run(2);
        Assert.InRange(car.Transform.Position.Z, 2, 20);
    }

    /// <summary>
    /// The wheels of a car that had stood for a second stayed as they were. The car itself may go on sleeping.
    /// </summary>
    [Fact]
    public void The_wheels_of_a_car_that_stands_follow_the_steering()
    {
        using var drive = new TestDrive(start: new(100, 0, 0));
        var car = Add(drive.Host.Scenes[0], 0, default);
        var controller = car.Get<ArcadeVehicleController>()!;
        drive.Run(3);
        foreach (var steering in new[] { 1f, -0.5f, 0 })
        {
            car.Get<TrafficHybridInputControl>()!.Steering = steering;
            drive.Run(0.1f);
            foreach (var wheel in controller.allWheels)
            {
                // Mirrored wheels are turned by half a circle, which doesn't change this ratio.
                var axle = wheel.WheelTransform.Right;
                // An axle turned to the right by an angle a has the part -sin a along the car's
                // forward and cos a along its right, so the quotient is tan a. At steering -0.5 a
                // steered wheel must show minus half of m_SteerAngle.
                var toRight = MathF.Atan(-Vector3.Dot(axle, car.Transform.Forward) / Vector3.Dot(axle, car.Transform.Right));
                Assert.Equal(wheel.IsSteering ? steering * controller.m_SteerAngle : 0, Rotations.Degrees(toRight), 0.5f);
            }
        }
        Assert.True(car.Get<Body>()!.IsAsleep);
    }

    [Fact]
    public void A_blocker_keeps_others_out_of_a_car_but_not_the_car_itself()
    {
        using var drive = new TestDrive(start: new(100, 0, 0));
        var scene = drive.Host.Scenes[0];
        // The box reaches from the ground to a height of 3 m and encloses the place where the car
        // will stand. It has to exist before the car, whose template hands it to the
        // CarPlayerBlocker.
        var blocker = scene.Create("blocker");
        blocker.Transform.Position = new(0, 1.5f, 0);
        var box = blocker.Add<BoxCollider>(c => c.Size = new(4, 3, 8));
        var car = scene.Create(new Template("car", o =>
        {
            CarHull.Templates[0].Fill(o);
            o.Add<CarPlayerBlocker>(b => b.createdCollider = box);
        }));
        var crate = scene.Create("crate");
        crate.Transform.Position = new(0, 5, 0);
        crate.Add<BoxCollider>();
        crate.Add<Body>();

        drive.Run(3);

        Assert.InRange(car.Transform.Position.Length(), 0, 0.05f);
        // The crate's default box has an edge of 1, so it comes to rest with its centre half a
        // metre above the blocker's top: 3 + 0.5.
        Assert.Equal(3.5f, crate.Transform.Position.Y, 0.05f);
    }

    /// <summary>Simple cars are pushed and turned as a whole, without wheels that drive them.</summary>
    [Fact]
    public void A_simple_car_that_copies_the_settings_of_another_drives_as_fast()
    {
        using var drive = new TestDrive(start: new(100, 0, 0));
        var kind = CarKinds.All[0];
        SceneObject[] cars = [.. new[] { 0f, 10, 20 }.Select(x =>
        {
            var car = drive.Host.Scenes[0].Create(new Template("car", o => CarHull.Fill(o, kind, kind.PaintFor(4), slides: true)));
            car.Transform.Position = new(x, 0, 0);
            return car;
        })];
        // The first car is slowed down, the second copies it and the third keeps its own settings.
        // The third shows that the low speed comes from maxSpeed and not from the hull.
        var slow = cars[0].Get<SimpleVehicleController>()!;
        slow.maxSpeed = 20;
        slow.InitParams();
        cars[1].Get<IVehicleSettingsSync>()!.Sync(slow);

        foreach (var car in cars)
            car.Get<TrafficHybridInputControl>()!.Throttle = 1;
        drive.Run(10);

        float[] speeds = [.. cars.Select(car => car.Get<Body>()!.Velocity.Length() * 3.6f)];
        Assert.InRange(speeds[0], 15, 21);
        Assert.Equal(speeds[0], speeds[1], 0.5f);
        Assert.InRange(speeds[2], 30, 100);
    }

    [Fact]
    public void A_simple_car_that_is_built_in_code_takes_an_input_that_is_added_afterwards()
    {
        using var drive = new TestDrive(start: new(100, 0, 0));
        var car = drive.Host.Scenes[0].Create("car");
        car.Transform.Position = new(0, 0.5f, 0);
        car.Add<BoxCollider>();
        car.Add<Body>().Friction = 0;
        car.Add<SimpleVehicleController>(c =>
        {
            c.maxSpeed = 20;
            c.groundLayers = 1 << Layers.Ground;
        });
        car.Add<TrafficHybridInputControl>().Throttle = 1;
        drive.Run(5);
        Assert.InRange(car.Get<Body>()!.Velocity.Length() * 3.6f, 15, 22);
    }

    [Fact]
    public void A_vehicle_of_two_bodies_returns_to_the_physics_in_one_piece()
    {
        using var host = new Host();
        Body front = null!, rear = null!;
        var vehicle = host.Load("Yard", static _ => { }).Create(new Template("vehicle", o =>
        {
            front = o.Add<Body>(body => body.GravityFactor = 0);
            var wagon = o.Scene.Create("wagon", o);
            wagon.Transform.LocalPosition = new(0, 0, -5);
            rear = wagon.Add<Body>(body => body.GravityFactor = 0);
            o.Add<PhysicsSwitcher>(switcher => switcher.Reset());
        }));
        rear.Velocity = new(3, 0, 0);
        host.StepFor(1);
        Assert.InRange(rear.Position.X, 2, 4);

        vehicle.Get<PhysicsSwitcher>()!.Disable();
        vehicle.Transform.Place(new(50, 0, 0), Rotations.Yaw(90));
        vehicle.Get<PhysicsSwitcher>()!.Enable();
        host.StepFor(1);
        Assert.Equal(0, Vector3.Distance(new(50, 0, 0), front.Position), 0.01f);
        // A yaw of 90 degrees turns the wagon's offset (0, 0, -5) into (-5, 0, 0), hence 45.
        // Before the switch the wagon had drifted about 3 m aside at 3 m/s. Both the drift and the
        // speed must be gone, or it would be found off this spot after another second.
        Assert.Equal(0, Vector3.Distance(new(45, 0, 0), rear.Position), 0.01f);
    }

    /// <summary>The car carries a second mesh on its roof, which is only hit if the collider is a box around all meshes.</summary>
    [Theory]
    [InlineData(true, true, 3)]
    [InlineData(false, true, 0)]
    [InlineData(false, false, 0)]
    public void A_car_collides_where_its_model_is_visible(bool isSimple, bool isBox, float load)
    {
        // Just the simple controller with a box is expected to cover the raised mesh, so the hit
        // lies 3 m higher there. The arcade controller's collider encloses the shown mesh, with or
        // without a box.
        using var host = new Host();
        var scene = host.Load("Garage", static _ => { });
        var car = scene.Create("car");
        car.Add<Body>();
        var shown = Parts.AddMesh(car, CarModels.Taxi.Body, CityMaterials.Plain).Get<MeshRenderer>()!;
        Parts.AddMesh(car, CarModels.Taxi.Body, CityMaterials.Plain, new(0, 3, 0));
        if (isSimple)
            car.Add<SimpleVehicleController>().InitializeCollider(shown, isBox);
        else
            car.Add<ArcadeVehicleController>().InitializeCollider(shown, isBox);
        var physics = PhysicsWorld.Of(host);
        // No step runs here, so the new colliders are brought into the physics by hand before the
        // ray is cast.
        physics.Sync();
        Assert.True(physics.Raycast(new(0, 20, 0), -Vector3.UnitY, 30, out var hit));
        Assert.Equal(CarModels.Taxi.Body.Bounds.Max.Y + load, hit.Point.Y, 0.1f);
    }

    [Fact]
    public void A_trailer_is_attached_to_the_hitch_of_its_car_and_follows_it()
    {
        using var host = new Host();
        var scene = host.Load("Yard", static _ => { });
        var car = AddBox("car", 0);
        var trailer = AddBox("trailer", -4);
        var hitch = scene.Create("hitch", car.Object).Transform;
        hitch.LocalPosition = new(0, 0, -2);
        // UpdateJoint comes last, after joint and anchor are set. The hitch lies at -2, halfway
        // between the two bodies.
        trailer.Object.Add<TrailerChild>(t =>
        {
            t.joint = trailer.Object.Add<BallJoint>(joint => joint.ConnectedBody = car);
            t.anchor = hitch;
            t.UpdateJoint();
        });
        host.Step(0.02f);
        car.Velocity = new(0, 0, 5);
        // Two bodies of equal mass share the 5 m/s as 2.5 m/s each, which makes 5 m in 2 s.
        host.StepFor(2);
        Assert.InRange(car.Position.Z, 4, 6); // the trailer has taken half of its speed
        Assert.Equal(4, car.Position.Z - trailer.Position.Z, 0.05f);

        Body AddBox(string name, float z)
        {
            var o = scene.Create(name);
            o.Transform.Position = new(0, 0, z);
            o.Add<BoxCollider>();
            return o.Add<Body>(body => body.GravityFactor = 0);
        }
    }

    [Fact]
    public void A_motorcycle_stands_upright_and_leans_into_its_turn()
    {
        using var drive = new TestDrive(start: new(100, 0, 0));
        var bike = drive.Host.Scenes[0].Create(new Template("motorcycle", MakeMotorcycle));
        var input = bike.Get<TrafficHybridInputControl>()!;
        input.Handbrake = true;
        drive.Run(3);
        Assert.InRange(Tilt(bike), 0, 2);

        input.Handbrake = false;
        input.Throttle = 1;
        drive.RunUntil(() => bike.Get<Body>()!.Velocity.Length() > 10, 20);
        Assert.InRange(Tilt(bike), 0, 8);
        // The world's zero point moves, and the ride goes on.
        var place = bike.Transform.Position;
        var speed = bike.Get<Body>()!.Velocity.Length();
        ArcadeVehicleManager.Of(drive.Host)!.ShiftAllVehicles(new(0, 0, -100));
        drive.Run(0.1f);
        // At more than 10 m/s the motorcycle covers over a metre in 0.1 s, so it ends slightly
        // ahead of the shifted place, at about -99.
        Assert.InRange(bike.Transform.Position.Z - place.Z, -100, -95);
        Assert.InRange(bike.Get<Body>()!.Velocity.Length(), speed - 0.5f, speed + 1);

        input.Throttle = 0.2f;
        input.Steering = 0.3f;
        drive.Run(1);
        // The rider's right on the ground is (forward.Z, 0, -forward.X), so this is the part of up
        // that points right. For a ride along +Z it is simply up.X. It is positive in a lean to
        // the right, and 0.02 to 0.4 means about 1 to 24 degrees.
        Assert.InRange(bike.Transform.Up.X * bike.Transform.Forward.Z - bike.Transform.Up.Z * bike.Transform.Forward.X, 0.02f, 0.4f);
        input.Steering = 0;
        drive.Run(2);
        Assert.InRange(Tilt(bike), 0, 8);
    }

    static void MakeMotorcycle(SceneObject o)
    {
        o.Layer = Layers.Traffic;
        o.Add<TrafficHybridInputControl>();
        // The box ends 0.4 m above the ground, 0.8 - 0.8 / 2, so that the wheels carry the
        // motorcycle and not the box.
        o.Add<BoxCollider>(box =>
        {
            box.Center = new(0, 0.8f, 0);
            box.Size = new(0.5f, 0.8f, 1.9f);
        });
        o.Add<Body>(body =>
        {
            body.Mass = 300;
            body.CenterOfMass = new(0, 0.5f, 0);
        });
        o.Add<ArcadeVehicleController>(c =>
        {
            CarHull.Tune(c, mass: 300, wheelRadius: 0.3f);
            c.m_SpringStrength *= 2; // the motorcycle has two springs instead of four
            c.m_AcceleratePower = 250;
            // The force acts at the height of the centre of mass, so that turns don't throw the motorcycle over.
            c.applyForceOffsetType = ApplyForceOffsetType.Custom;
            c.applyForceOffset = 0.25f;
            foreach (var end in (int[])[1, -1])
            {
                var wheel = o.Scene.Create("wheel", o).Transform;
                wheel.LocalPosition = new(0, 0.25f, 0.7f * end);
                c.AddWheel(wheel, steering: end == 1);
            }
        });
    }

    [Fact]
    public void A_truck_with_its_trailer_pushes_a_standing_car_away_and_rolls_on()
    {
        using var drive = new TestDrive(Trailers.TrailerBox);
        drive.Truck.OnAccelerate(1);
        drive.RunUntil(() => drive.Body.Velocity.Length() > 50 / 3.6f, 60);
        drive.Truck.OnAccelerate(0);
        // 10 m ahead of the truck, which rolls at nearly 14 m/s, so the hit follows within a
        // second. The car's handbrake is on, so it moves because it is pushed.
        var start = drive.Body.Position + new Vector3(0, 0, 10);
        var car = Add(drive.Host.Scenes[0], 0, start);
        car.Get<TrafficHybridInputControl>()!.Handbrake = true;
        drive.RunUntil(() => car.Get<Body>()!.Velocity.Length() > 2, 2);

        var worst = 0f;
        drive.Run(1, () => worst = MathF.Max(worst, drive.WorstTilt));
        Assert.InRange(drive.Body.Velocity.Length() * 3.6f, 25, 50);
        Assert.InRange(worst, 0, 5);
        drive.Truck.OnBrake(1);
        drive.Run(6);
        Assert.InRange(Vector3.Distance(start, car.Transform.Position), 8, 30);
        Assert.InRange(Tilt(car), 0, 5);
    }
}
