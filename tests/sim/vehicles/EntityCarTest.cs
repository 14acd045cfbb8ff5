/*
 * Drives cars whose bodies belong to entities and checks how they move. Most tests call Add, which
 * bakes an authored car and copies it into the world of a TestDrive. They then write the car's
 * input, let time run and read its pose and velocity back. The template test works on authored
 * scene objects alone, and the town test fills a host of its own with traffic. Speeds are in m/s,
 * so limits given in km/h are divided by 3.6.
 */
using System.Numerics;
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Culling;
using Streethaul.Sim.Samples;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using Streethaul.Sim.Vehicles.Wheels;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>Cars whose physics bodies belong to entities.</summary>
public class EntityCarTest
{
    /// <summary>
    /// Authors a car, bakes it and returns its entity in the drive's world. The callback runs after
    /// the chassis is added and before the bake, so authoring components it adds are baked as well.
    /// </summary>
    static Entity Add(TestDrive drive, EntityType type, int kind, Vector3 place, Action<SceneObject>? more = null)
    {
        var scene = drive.Host.Scenes[0];
        var world = DefaultWorldHolder.Of(drive.Host);
        TrafficInitializer.InitCustomVehicleSystems(world);
        var shelf = scene.Create("shelf");
        // The authored car is made under this inactive parent, because only its baked entity is
        // meant to drive.
        shelf.SetActive(false);
        var authored = scene.Create(new Template("car", o =>
        {
            o.Layer = Layers.Traffic;
            o.Transform.Position = place;
            EntityCars.AddChassis(o, type, CarKinds.All[kind]);
            more?.Invoke(o);
        }), shelf);
        using var baking = new SceneBaking(typeof(VehicleAuthoring).Assembly);
        baking.Bake(authored);
        var baked = baking.EntityOf(authored);
        // The bake has a world of its own, and an entity of that world doesn't name the same car
        // elsewhere. The result of the copy is therefore indexed by the baked entity to find the
        // copied one.
        var car = world.Entities.CopyFrom(baking.Finish())[baked];
        // Tests set the input with Write, which needs the component to be there. It starts with no
        // throttle, steering or handbrake.
        world.Entities.Add<VehicleInputReader>(car);
        return car;
    }

    /// <summary>
    /// One case for each index into CarKinds.All, so a new kind of car is tested as soon as it is
    /// in that list.
    /// </summary>
    public static TheoryData<int> Kinds => [.. Enumerable.Range(0, CarKinds.All.Count)];

    [Theory]
    [MemberData(nameof(Kinds))]
    public void A_car_stands_on_its_wheels_speeds_up_takes_a_turn_upright_and_stops(int kind)
    {
        // The drive starts 100 m aside, which leaves the origin free for the car.
        using var drive = new TestDrive(start: new(100, 0, 0));
        var car = Add(drive, EntityType.PureEntityCustomPhysics, kind, default);
        var entities = drive.Host.EntityWorld!.Entities;
        LocalTransform Pose() => entities.Read<LocalTransform>(car);
        float Speed() => entities.Read<PhysicsVelocity>(car).Linear.Length();
        // The angle between the car's up axis and the vertical, in degrees. Rounding can make Y
        // slightly larger than 1, for which Acos gives NaN, hence the clamp.
        float Tilt() => Rotations.Degrees(MathF.Acos(Math.Clamp(Pose().Up.Y, -1, 1)));
        // Replaces the whole component, so an input from an earlier call doesn't linger: Drive(0,
        // 0, 1) also lets go of the throttle.
        void Drive(float throttle, float steering, int handbrake) =>
            entities.Write<VehicleInputReader>(car) = new() { Throttle = throttle, SteeringInput = steering, HandbrakeInput = handbrake };

        Drive(0, 0, 1);
        drive.Run(2);
        // The car was placed at the origin, so the length of its position is how far it slid or
        // sank while it settled.
        Assert.InRange(Pose().Position.Length(), 0, 0.05f);
        Assert.InRange(Tilt(), 0, 1);

        Drive(1, 0, 0);
        // Kinds limited to 45 km/h or less only have to reach 35 km/h, about 9.7 m/s. The others
        // have to reach 50 km/h, about 13.9 m/s.
        var target = CarKinds.All[kind].MaxSpeed > 45 ? 50 / 3.6f : 35 / 3.6f;
        // The lower bound matters too: a car that gets there in under 1.5 s is pushed too hard.
        Assert.InRange(drive.RunUntil(() => Speed() > target, 20), 1.5f, 8);

        Drive(0.2f, 0.4f, 0);
        var worst = 0f;
        var heading = Pose().Forward;
        // The tilt is sampled during the turn, because a car that nearly tipped over could be
        // upright again at its end.
        drive.Run(1.2f, () => worst = MathF.Max(worst, Tilt()));
        Assert.InRange(worst, 0, 12);
        // This angle has no sign, so a turn to the left would pass as well. The next check tells
        // the sides apart.
        Assert.InRange(Rotations.Degrees(MathF.Acos(Vector3.Dot(heading, Pose().Forward))), 15, 120);
        Assert.True(Vector3.Dot(Pose().Forward, Vector3.UnitX) > 0, "to the right");

        Drive(0, 0, 1);
        var from = Pose().Position;
        drive.RunUntil(() => Speed() < 0.1f, 10);
        // At least one metre, because a car that stops dead from this speed doesn't brake like a
        // car.
        Assert.InRange(Vector3.Distance(from, Pose().Position), 1, 14);

        // The car used to rock on its springs, and crept aside by a millimetre a second.
        drive.Run(2);
        var stopped = Pose().Position;
        drive.Run(20);
        // Creeping at a millimetre a second would add up to 20 mm in these 20 s, four times what
        // is allowed here.
        Assert.InRange(Vector3.Distance(stopped, Pose().Position), 0, 0.005f);
        Assert.Equal([], drive.Host.LogLines.Errors);
    }

    /// <summary>For one step, the ground at its old place used to push it, which flung it out of the world.</summary>
    [Fact]
    public void A_car_that_a_scene_moves_to_another_place_stands_there()
    {
        using var drive = new TestDrive(start: new(100, 0, 0));
        var car = Add(drive, EntityType.PureEntityCustomPhysics, 0, default);
        var entities = drive.Host.EntityWorld!.Entities;
        entities.Write<VehicleInputReader>(car).HandbrakeInput = 1;
        drive.Run(2);
        var place = new Vector3(0, 0, 200);
        // Only the position is written, with no step in between, so the body has to follow its
        // entity over 200 m at once.
        entities.Write<LocalTransform>(car).Position = place;
        drive.Run(2);
        var pose = entities.Read<LocalTransform>(car);
        Assert.InRange(Vector3.Distance(place, pose.Position), 0, 0.1f);
        // An up axis with a Y of 0.99 leans by about 8 degrees. The upper bound leaves room for
        // rounding.
        Assert.InRange(pose.Up.Y, 0.99f, 1.01f);
    }

    [Fact]
    public void A_police_car_keeps_to_its_speed_limit_and_is_seen_by_the_traffic()
    {
        const float limit = 30; // km/h
        using var drive = new TestDrive(start: new(100, 0, 0));
        var car = Add(drive, EntityType.PureEntityCustomPhysics, 0, default, static o =>
        {
            o.Add<CarPoliceEntityAuthoring>();
            o.Add<SpeedComponentAuthoring>(speed => speed.limit = limit);
        });
        var entities = drive.Host.EntityWorld!.Entities;
        entities.Write<VehicleInputReader>(car).Throttle = 1;
        // Ten seconds at full throttle, so that the limit and not a lack of time decides the final
        // speed.
        drive.Run(10);
        Assert.Equal(limit, entities.Read<PhysicsVelocity>(car).Linear.Length() * 3.6f, tolerance: 2);
        Assert.Equal(CarType.Police, entities.Read<CarTypeComponent>(car).CarType);
        Assert.True(entities.IsEnabled<TrafficCustomRaycastTargetTag>(car));
        Assert.Equal([], drive.Host.LogLines.Errors);
    }

    [Fact]
    public void The_truck_pushes_a_standing_car_away_until_the_car_is_parked()
    {
        using var drive = new TestDrive(Trailers.TrailerBox);
        drive.Truck.OnAccelerate(1);
        drive.RunUntil(() => drive.Body.Velocity.Length() > 50 / 3.6f, 60);
        drive.Truck.OnAccelerate(0);
        // The car is put in the truck's way only now that the truck is fast. At 50 km/h the truck
        // covers these 10 m in about 0.7 s, well within the 2 s allowed for the crash below.
        var start = drive.Body.Position + new Vector3(0, 0, 10);
        var car = Add(drive, EntityType.PureEntityCustomPhysics, 0, start);
        var entities = drive.Host.EntityWorld!.Entities;
        // With the handbrake on and no throttle, the car moves only because it is pushed.
        entities.Write<VehicleInputReader>(car).HandbrakeInput = 1;
        drive.RunUntil(() => entities.Read<PhysicsVelocity>(car).Linear.Length() > 2, 2);
        drive.Run(1);
        // The truck has to lose some speed in the crash, but must not be stopped by a car.
        Assert.InRange(drive.Body.Velocity.Length() * 3.6f, 25, 50);
        Assert.InRange(Vector3.Distance(start, entities.Read<LocalTransform>(car).Position), 4, 30);

        // The truck drives through the car, because a parked car has no body. Later the body returns at the position of the car's entity.
        entities.Write<PhysicsWorldIndex>(car) = PhysicsWorldIndex.Parked;
        drive.Run(1);
        Assert.Null(entities.Read<PhysicsBody>(car).Value);
        var elsewhere = new Vector3(40, 0, 0);
        entities.Write<LocalTransform>(car).Position = elsewhere;
        // The car was pushed a moment ago. Its velocity is cleared before the body returns, so
        // that it stays where it was put.
        entities.Write<PhysicsVelocity>(car) = default;
        entities.Write<PhysicsWorldIndex>(car) = PhysicsWorldIndex.Simulated;
        drive.Run(1);
        Assert.InRange(Vector3.Distance(elsewhere, entities.Read<PhysicsBody>(car).Value!.Transform.Position), 0, 0.2f);
        Assert.Equal([], drive.Host.LogLines.Errors);
    }

    /// <summary>The template holds a lorry's wheels. The taxi only takes as many as it has itself.</summary>
    [Fact]
    public void A_template_saved_from_one_car_makes_another_car_drive_like_it()
    {
        // Saving and copying use the same parts. The torque isn't replaced by them, which the last
        // check of this test relies on.
        const CopySettingsType all =
            CopySettingsType.PhysicsSettings | CopySettingsType.CenterOfMass | CopySettingsType.Offsets | CopySettingsType.Settings;
        using var host = new Host();
        var scene = host.Load("Garage", static _ => { });
        var lorry = Make(LorryModel.BoxLorry);
        var taxi = Make(CarModels.Taxi);
        var torque = taxi.Torque;
        // The hull's height and a first wheel that doesn't drive give the lorry marks of its own,
        // which can be found on the taxi later.
        HullOf(lorry).LocalPosition = new(0, 0.2f, 0);
        lorry.AllWheels[0].Driving = false;
        // A fifth wheel makes the template longer than the taxi's list of four.
        lorry.InsertWheel(scene.Create("spare"), index: 4);
        Assert.False(lorry.AllWheels[4].Driving);

        var template = new VehicleCustomTemplate();
        template.SaveToTemplate(lorry, lorry.Get<Body>(), all);
        var kept = new VehicleCustomTemplateContainer();
        // Adding the same template twice must keep it once, or Assert.Single fails below.
        for (var i = 0; i < 2; i++)
            kept.AddTemplate(template);
        Assert.Single(kept.Templates).CopyFromTemplate(taxi, taxi.Get<Body>(), all);
        kept.RemoveTemplate(template);
        Assert.Empty(kept.Templates);

        Assert.Equal(CarKinds.Of(LorryModel.BoxLorry).Mass, taxi.Get<Body>()!.Mass);
        Assert.Equal(lorry.Get<Body>()!.CenterOfMass, taxi.Get<Body>()!.CenterOfMass);
        Assert.Equal((lorry.Damping, lorry.LateralFriction), (taxi.Damping, taxi.LateralFriction));
        Assert.Equal(0.2f, HullOf(taxi).LocalPosition.Y);
        // The first value comes from the lorry's changed wheel, and the length of four from the
        // taxi.
        Assert.Equal([false, true, true, true], taxi.AllWheels.Select(wheel => wheel.Driving));
        Assert.Equal(lorry.AllWheels[0].Wheel!.Transform.LocalPosition.Y, taxi.AllWheels[0].Wheel!.Transform.LocalPosition.Y);
        Assert.Same(torque, taxi.Torque);

        VehicleAuthoring Make(VehicleModel model) => scene.Create(new Template(model.Name, o =>
        {
            o.Add<CarEntityAuthoringBase>(car => car.hullMeshRenderer = scene.Create("hull", o).Add<MeshRenderer>());
            EntityCars.AddChassis(o, EntityType.PureEntityCustomPhysics, CarKinds.Of(model));
        })).Get<VehicleAuthoring>()!;

        static Transform HullOf(VehicleAuthoring car) => car.Get<CarEntityAuthoringBase>()!.hullMeshRenderer!.Transform;
    }

    /// <summary>The types differ in how cars near the player are moved. Far away, all cars follow their lanes without a body.</summary>
    [Theory]
    [InlineData(EntityType.HybridEntitySimplePhysics), InlineData(EntityType.HybridEntityCustomPhysics)]
    [InlineData(
        EntityType.PureEntityCustomPhysics), InlineData(EntityType.PureEntitySimplePhysics), InlineData(EntityType.PureEntityNoPhysics)]
    public void Cars_of_every_type_drive_through_a_town(EntityType type)
    {
        const int seconds = 80;
        // The fixed seed and the repeatable host are there to let a failure be seen again in the
        // next run.
        using var host = new Host { Random = new Random(6), IsRepeatable = true };
        SimulationBootstrap bootstrap = null!;
        host.Load("Town", scene => bootstrap = CarsScene.Fill(scene, type));
        // Cars are queried once, after this loop, so they have to be spawned by then. It gives up
        // after 500 frames, which is 10 s of simulated time.
        for (var frame = 0; frame < 500 && bootstrap.Progress < 1; frame++)
            host.Step(0.02f);

        var entities = DefaultWorldUtils.EntityManager;
        var cars = entities.Query().All<TrafficTag, LocalTransform>().None<TrailerEntityTag>().ToArray();
        var driven = cars.ToDictionary(car => car, _ => 0f);
        var free = cars.ToDictionary(car => car, _ => 0);
        var places = cars.ToDictionary(car => car, car => entities.Read<LocalTransform>(car).Position);
        var bodies = 0;
        for (var second = 0; second < seconds; second++)
        {
            // Fifty frames of 0.02 s make one second. The distance between two samples is a
            // straight line, so a bend counts for slightly less than was driven.
            for (var frame = 0; frame < 50; frame++)
                host.Step(0.02f);
            foreach (var car in cars)
            {
                // The list of cars was taken at the start. One whose entity has no pose any more
                // is left out from then on.
                if (!entities.TryRead(car, out LocalTransform pose))
                    continue;
                driven[car] += Vector3.Distance(places[car], pose.Position);
                places[car] = pose.Position;
                // Metres count in every second, but waiting seconds don't count as free. A red
                // light thus can't make a car look too slow.
                var waits = entities.Has<TrafficAreaLinked>(car)
                    || entities.Read<TrafficStateComponent>(car).TrafficIdleState != TrafficIdleState.Default;
                if (!waits)
                    free[car]++; // the car is neither in the car park nor at a red light
                Assert.InRange(pose.Position.Y, -0.3f, 1);
                Assert.InRange(Rotations.Degrees(MathF.Acos(Math.Clamp(pose.Up.Y, -1, 1))), 0, 45); // a few cars lean after a crash
                if (!entities.TryRead(car, out PhysicsBody body) || body.Value is null)
                    continue;
                bodies++;
                // Cars with this tag may keep their body at any distance. For the rest, 2 m are
                // added to the visible distance for cars that are just crossing it.
                if (!entities.Has<IgnoreCullPhysicsTag>(car))
                    Assert.InRange(Vector3.Distance(pose.Position, CarsTown.Middle), 0, CarsScene.VisibleDistance + 2);
            }
        }

        Assert.Equal([], host.LogLines.Errors);
        // Bodies are counted once per car and second. More than 80 means that on average more than
        // one car had a body, and the type without physics must not exceed that.
        Assert.Equal(type != EntityType.PureEntityNoPhysics, bodies > seconds);
        // The average speed over all free time, which is 18 to 50 km/h.
        Assert.InRange(driven.Values.Sum() / free.Values.Sum(), 5, 14);
        // The average could hide a stuck car, so each one needs 2 m per free second: 60 m for 30
        // free seconds. A car that only waited passes with 0 m.
        Assert.All(cars, car => Assert.True(driven[car] >= 2 * free[car], $"{driven[car]:0} m in {free[car]} s, now at {places[car]:0}"));
        Assert.All(places.Values, place => Assert.True(CarsTown.Contains(place)));
    }
}
