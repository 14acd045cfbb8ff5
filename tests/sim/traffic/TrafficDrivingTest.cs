/*
 * Lets cars drive through small towns or along single lanes and checks their places, speeds and
 * obstacles. Most tests take the same path: they make a traffic world, build streets in it, add
 * cars at a distance along a street, change components or idle states, run some frames and read
 * the components back. That order is needed, since streets belong to a world and cars to a street.
 * One test calls the formula for speed directly and needs no world.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using Xunit;
using Drive = Streethaul.Content.TrafficValues;

namespace Streethaul.Tests.Sim;

public class TrafficDrivingTest
{
    /// <summary>
    /// Frames in a simulated second, so 20 * Second means 1000 frames.
    /// </summary>
    const int Second = 50;

    [Fact]
    public void Cars_queue_behind_a_standing_one_and_follow_when_it_drives_on()
    {
        using var traffic = new TrafficWorld();
        var street = new TestTown(traffic, block: 200, lit: false).Streets[0];
        var first = traffic.AddCar(street, 150);
        // Ordered from front to back, so the car at i - 1 is the one ahead of the car at i. The
        // uneven distances must all close up to similar gaps.
        Entity[] cars = [first, .. new[] { 120, 100, 60, 20 }.Select(metres => traffic.AddCar(street, metres))];
        // The idle state holds a car in place until the test removes it, which makes it the head
        // of the queue.
        traffic.Entities.AddIdleState(first, TrafficIdleState.UserCreated);

        traffic.Step(20 * Second);
        Vector3[] places = [.. cars.Select(car => TestCar.PlaceOf(traffic, car))];
        // The distance between two cars less one length is the free space between them.
        for (var i = 1; i < cars.Length; i++)
            Assert.InRange(Vector3.Distance(places[i], places[i - 1]) - TestCar.Length, 1.5f, 8);
        // Exact equality is intended: a queue at rest must not creep, not even by a rounding
        // error.
        traffic.Step(Second);
        Assert.Equal(places, cars.Select(car => TestCar.PlaceOf(traffic, car)));

        traffic.Entities.RemoveIdleState(first, TrafficIdleState.UserCreated);
        traffic.Step(6 * Second);
        Assert.All(cars, car => Assert.True(traffic.Entities.Read<SpeedComponent>(car).Value > 1));
    }

    /// <summary>
    /// Each car braked for a frame whenever it came out of a junction, because it was still at the end of its last path, and the next node
    /// was already the one at the other end of the street.
    /// </summary>
    [Fact]
    public void A_car_accelerates_as_soon_as_it_leaves_a_junction()
    {
        using var traffic = new TrafficWorld(TestTrafficValues.OfDrive);
        var streets = new TestTown(traffic, block: 200).Streets;
        var car = traffic.AddCar(streets[0], 150);
        var last = streets[0];
        // Counts streets entered, not frames, so that several junctions and turns are covered.
        for (var entered = 0; entered < 4;)
        {
            traffic.Step();
            var path = traffic.Entities.Read<TrafficPathComponent>(car).CurrentGlobalPathIndex;
            // Turns also change the path, so only a change onto a street counts as leaving a
            // junction.
            if (path != last && streets.Contains(path))
            {
                // The car gets one frame to take over the limit of the street, about 13.9 m/s. The
                // limits within junctions, about 11.1 and 5.6, lie outside the range.
                traffic.Step();
                Assert.InRange(traffic.Entities.Read<SpeedComponent>(car).CurrentLimit, 13, 14);
                entered++;
            }
            last = path;
        }
    }

    /// <summary>
    /// Drivers who press the pedal gently released it as gently. So they got too fast, and had to brake on a free road.
    /// </summary>
    [Fact]
    public void A_gentle_driver_stops_accelerating_at_once()
    {
        using var traffic = new TrafficWorld(TestTrafficValues.OfDrive);
        var car = traffic.AddCar(new TestTown(traffic, block: 300, lit: false).Streets[0], 5);
        traffic.Entities.Add(
            car,
            new TrafficBehaviorComponent
            {
                TailgateRate = 1,
                AccelerationRate = 2,
                SpeedingRate = 1,
                ApproachDistanceRate = 1,
                ApproachDistanceRateSoft = 1
            });
        // The car has wheels that nothing simulates here, so its speed and its velocity stay as they are set.
        traffic.Entities.Add(car, ComponentType.Of<TrafficSceneMovementDisabled>());
        traffic.Entities.SetEnabled<TrafficSceneMovementDisabled>(car, false);
        // The forward vector has length 1, so this is 1 m/s straight ahead.
        traffic.Entities.Write<VelocityComponent>(car).Value = traffic.Entities.Read<LocalTransform>(car).Forward;
        // Long enough for a slow foot to reach nearly full throttle. Without that, the low value
        // at the end would prove nothing.
        traffic.Step(2 * Second);
        Assert.InRange(traffic.Entities.Read<VehicleInputReader>(car).Throttle, 0.9f, 1);
        ref var speed = ref traffic.Entities.Write<SpeedComponent>(car);
        // At its limit the car has no reason to accelerate, and it has a single frame to release
        // the pedal.
        speed.Value = speed.CurrentLimit;
        traffic.Step();
        Assert.InRange(traffic.Entities.Read<VehicleInputReader>(car).Throttle, 0, 0.1f);
    }

    /// <summary>Cars that stopped for somebody behind them used to jump backwards at 10 km/h, and knocked him down.</summary>
    [Theory]
    [InlineData(0.4f, -1, 0.03f)]
    [InlineData(-0.4f, 1, 0.03f)]
    [InlineData(0.4f, -1, 0.1f)]
    public void A_car_that_changes_its_direction_stops_first_and_then_gathers_speed(float speed, float throttle, float frameTime)
    {
        var settings = new TrafficSettingsComponent { Acceleration = 5, BackwardAcceleration = 2.5f, BrakePower = 80, MaxSpeed = 15 };
        // About 0.2 s in steps of different size: seven frames of 0.03 s or two of 0.1 s. In the
        // coarse case one frame goes into stopping, and the other yields 2.5 * 0.1 = 0.25 m/s
        // backwards, just above the lower bound.
        for (var seconds = 0f; seconds < 0.2f; seconds += frameTime)
            speed = TrafficMovementJob.CalculateNewCurrentSpeed(settings, throttle, speed, frameTime, throttle * settings.MaxSpeed, 1);
        // The throttle is 1 or -1, so the product is the speed in the wanted direction, and one
        // range fits both. A jump to a high speed would exceed the upper bound.
        Assert.InRange(speed * throttle, 0.2f, 1);
    }

    /// <summary>It expected that the slow one would stop beside its lane, and drove into its side.</summary>
    /// <param name="degrees">By which the slow car has turned towards the lane of the fast one.</param>
    [Theory]
    [InlineData(0, false)]
    [InlineData(20, true)]
    public void A_fast_car_slows_down_for_one_ahead_that_gets_onto_its_lane(float degrees, bool slowsDown)
    {
        using var traffic = new TrafficWorld();
        // Two parallel lanes 3.2 m apart, with the slow car 8 m ahead on the right. Turning left
        // therefore brings it towards the fast one.
        Entity fast = AddCar(100, 50), slow = AddCar(103.2f, 58);
        traffic.Step();
        Drive(fast, 11, 0);
        Drive(slow, 5, degrees);
        traffic.Step();
        // The fast car drives at 11 m/s, so an approach speed from 0 to below 10 means that it
        // brakes. A negative value doesn't count.
        Assert.Equal(slowsDown, traffic.Entities.Read<TrafficApproachDataComponent>(fast).ApproachSpeed is >= 0 and < 10);

        Entity AddCar(float x, float metres) => traffic.AddCar(TestLane.Add(traffic, [new(x, 0, 100), new(x, 0, 250)], speed: 12), metres);

        void Drive(Entity car, float speed, float degreesToLeft)
        {
            // A reference, so the new rotation is stored at once and the velocity below already
            // points along it.
            ref var transform = ref traffic.Entities.Write<LocalTransform>(car);
            transform.Rotation = Rotations.Yaw(-degreesToLeft);
            traffic.Entities.Write<VelocityComponent>(car).Value = speed * transform.Forward;
            traffic.Entities.Write<SpeedComponent>(car).Value = speed;
        }
    }

    /// <summary>It stood at full throttle until it backed up, and so did each car that turned there.</summary>
    /// <param name="degrees">Between the car's direction and that of its lane.</param>
    [Theory]
    [InlineData(100)]
    [InlineData(150)]
    public void A_car_whose_lane_leads_back_turns_into_it(float degrees)
    {
        using var traffic = new TrafficWorld();
        var car = traffic.AddCar(new TestTown(traffic, block: 200, lit: false).Streets[0], 50);
        ref var transform = ref traffic.Entities.Write<LocalTransform>(car);
        // Copied before the rotation changes, because the transform is a reference and would give
        // the turned direction afterwards.
        var (start, along) = (transform.Position, transform.Forward);
        transform.Rotation *= Quaternion.CreateFromAxisAngle(Vector3.UnitY, float.DegreesToRadians(degrees));
        traffic.Step(200);
        // In 4 s the car must be 10 m further along the lane than it started. The next check
        // allows it about 25 degrees off the lane, as the cosine of that is 0.9.
        Assert.True(Vector3.Dot(TestCar.PlaceOf(traffic, car) - start, along) > 10);
        Assert.True(Vector3.Dot(traffic.Entities.Read<LocalTransform>(car).Forward, along) > 0.9f);
    }

    /// <summary>With larger gaps a queue would reach back to the previous junction. No car may touch the one ahead.</summary>
    [Fact]
    public void Cars_in_a_queue_keep_small_gaps()
    {
        using var traffic = new TrafficWorld(new TestTrafficValues { Obstacle = Drive.ObstaclesInCrowdedStreets });
        var street = new TestTown(traffic, block: 200, lit: false).Streets[0];
        // Both ends of each driver's range, so the queue has one follower for each extreme.
        float[] rates =
            [.. Drive.DriversInCrowdedStreets.Behaviors.SelectMany(driver => new[] { driver.TailgateRate.X, driver.TailgateRate.Y })];
        // One car more than there are rates, since the first only stands. The places go back from
        // 170 m in steps of 18 m, so a tenth follower would start at -10 m, before the street.
        Entity[] cars = [.. Enumerable.Range(0, rates.Length + 1).Select(place => traffic.AddCar(street, 170 - 18 * place))];
        // Shifted by one, because a rate describes the distance to the car ahead and the first has
        // none.
        for (var i = 0; i < rates.Length; i++)
            traffic.Entities.Add(cars[i + 1], TestCar.Driver with { TailgateRate = rates[i] });
        traffic.Entities.AddIdleState(cars[0], TrafficIdleState.UserCreated);

        traffic.Step(40 * Second);
        // Skipping one car pairs each follower with the car before it.
        var gaps = cars.Skip(1).Zip(
            cars,
            (car, ahead) => Vector3.Distance(TestCar.PlaceOf(traffic, car), TestCar.PlaceOf(traffic, ahead)) - TestCar.Length).ToArray();
        // A single cautious driver may leave up to 7 m, but the average has to be smaller, as it
        // decides how far the queue reaches back.
        Assert.All(gaps, gap => Assert.InRange(gap, 1.5f, 7));
        Assert.InRange(gaps.Average(), 1.5f, 5);
    }

    [Fact]
    public void A_car_no_longer_waits_for_one_that_was_removed()
    {
        using var traffic = new TrafficWorld();
        var street = new TestTown(traffic, block: 200, lit: false).Streets[0];
        Entity ahead = traffic.AddCar(street, 100), car = traffic.AddCar(street, 90);
        traffic.Entities.AddIdleState(ahead, TrafficIdleState.UserCreated);
        traffic.Step(5 * Second);
        // Makes sure that the car really waits for the other, or the last check would pass without
        // a reason.
        Assert.Equal(ahead, traffic.Entities.Read<TrafficObstacleComponent>(car).ObstacleEntity);

        // The car is held too, so its obstacle has to be cleared even while it isn't driving.
        traffic.Entities.AddIdleState(car, TrafficIdleState.UserCreated);
        traffic.Entities.Destroy(ahead);
        traffic.Step();
        Assert.False(traffic.Entities.Read<TrafficObstacleComponent>(car).HasObstacle);
    }

    /// <summary>The test reads only the positions and paths of cars, not whether they count each other as obstacles.</summary>
    [Theory]
    [InlineData(true, true)]
    [InlineData(false, true)]
    [InlineData(false, false)]
    public void Cars_on_crossing_paths_pass_one_after_another(bool lit, bool priorityToRight)
    {
        using var traffic =
            new TrafficWorld(new TestTrafficValues { Obstacle = Drive.Obstacles with { PriorityToRight = priorityToRight } });
        traffic.AddCars(30, new TestTown(traffic, lit: lit).Streets);
        // Five minutes, checked every 0.1 s, so a short contact is unlikely to slip through.
        for (var frame = 0; frame < 300 * Second; frame += 5)
        {
            traffic.Step(5);
            // The inner loop stops before i, so a pair is checked once and no car against itself.
            // 30 cars make 435 pairs.
            for (var i = 0; i < traffic.Cars.Count; i++)
                for (var other = 0; other < i; other++)
                    Assert.False(PathsCross(traffic.Cars[i], traffic.Cars[other]) && Touch(traffic.Cars[i], traffic.Cars[other]),
                        $"{traffic.Cars[i]} and {traffic.Cars[other]} touch in frame {frame}");
        }

        // Limits the check to junctions, because only turns have intersections. It comes before
        // the comparison of outlines, which then runs for few pairs.
        bool PathsCross(Entity a, Entity b) => traffic.Graph.HasRelatedPath(Path(a), Path(b), PathGraphSystem.RelationType.Intersected);
        int Path(Entity car) => traffic.Entities.Read<TrafficPathComponent>(car).CurrentGlobalPathIndex;
        bool Touch(Entity a, Entity b) => ObstacleLayoutHelper.Intersects(Ground(a), Ground(b), fullCalc: true);
        ObstacleLayout Ground(Entity car)
        {
            var place = traffic.Entities.Read<LocalTransform>(car);
            var size = traffic.Entities.Read<BoundsComponent>(car);
            return ObstacleLayoutHelper.GetLayout(place.Position, place.Rotation, size.Extents, -0.1f, calcLimits: true);
        }
    }

    /// <summary>
    /// Drivers need a moment to start. If priorities changed meanwhile, all cars would stand for good.
    /// </summary>
    [Fact]
    public void Slow_drivers_get_over_junctions_without_lights()
    {
        const float longestMoment = 0.7f;
        using var traffic = new TrafficWorld();
        traffic.AddCars(30, new TestTown(traffic, lit: false).Streets);
        var stuck = 0;
        for (var frame = 0; frame < 180 * Second; frame++)
        {
            // Spreads the delays over eight steps from 0 to 0.7 s: index 3 gives 3 / 7 * 0.7 = 0.3
            // s. They are written again before each frame, so a car that has joined the list since
            // then gets one too.
            foreach (var car in traffic.Cars)
                traffic.Entities.Write<TrafficBehaviorComponent>(car).IdleInputDuration = car.Index % 8 / 7f * longestMoment;
            traffic.Step();
            stuck += traffic.ReplaceCars();
        }
        // A few stuck cars in three minutes are tolerated, but a blocked junction would soon
        // exceed six.
        Assert.InRange(stuck, 0, 6);
    }

    /// <summary>The cars have the settings of the drive, in which stuck cars in view aren't removed.</summary>
    [Fact]
    public void In_full_streets_no_car_waits_for_ever_at_a_junction_without_lights()
    {
        using var traffic = new TrafficWorld(TestTrafficValues.OfDrive);
        // If stuck cars were removed, a jam would dissolve by itself and the test couldn't see it.
        traffic.World.Find<TrafficCullStuckedSystem>()!.Enabled = false;
        traffic.AddCars(70, new TestTown(traffic, lit: false).Streets);
        var drivers = Drive.DriversInCrowdedStreets.Behaviors;
        foreach (var car in traffic.Cars)
        {
            // Picking by index spreads the drivers evenly and gives the same mix in each run.
            var driver = drivers[car.Index % drivers.Count];
            // Takes one fixed end of each range instead of a random value between them.
            traffic.Entities.Add(car, new TrafficBehaviorComponent
            {
                TailgateRate = driver.TailgateRate.Y,
                AccelerationRate = driver.AccelerationRate.X,
                SpeedingRate = driver.SpeedingRate.X,
                IdleInputDuration = driver.IdleInputDuration.Y,
                ApproachDistanceRate = driver.ApproachDistanceRate.Y,
                ApproachDistanceRateSoft = driver.ApproachDistanceRateSoft.Y,
            });
        }

        // The places start at the origin, and the town lies more than 100 m away, so the first
        // check counts as movement for each car.
        var places = new Vector3[traffic.Cars.Count];
        var waits = new int[traffic.Cars.Count];
        for (var second = 0; second < 300; second++)
        {
            traffic.Step(Second);
            for (var i = 0; i < places.Length; i++)
            {
                var place = TestCar.PlaceOf(traffic, traffic.Cars[i]);
                // Compares with the last place noted, not with that of a second ago. A car that
                // creeps is fine once it has covered 3 m, while one that only rocks back and forth
                // still counts as standing.
                var hasMoved = Vector3.Distance(place, places[i]) > 3;
                waits[i] = hasMoved ? 0 : waits[i] + 1;
                if (hasMoved)
                    places[i] = place;
                // 35 s without covering 3 m counts as waiting for ever.
                Assert.True(waits[i] < 35, $"{traffic.Cars[i]} stands for {waits[i]} s");
            }
        }
    }

    [Fact]
    public void A_slow_driver_waits_a_moment_before_he_follows_the_car_ahead()
    {
        using var traffic = new TrafficWorld();
        traffic.World.CreateAndAddSystemUnmanaged<TrafficCustomBehaviorInitSystem>();
        // A driver who took the entry with weight 0 would wait 9 s and still stand when the test
        // ends, so the test also fails if that entry is chosen.
        traffic.Entities.Add(traffic.Entities.Create(), new TrafficBehaviorConfigReference
        { Config = new() { CustomBehavior = true, SumWeight = 1, Data = [new() { Weight = 0, IdleInputDuration = new(9, 9) }, new()] } });
        var street = new TestTown(traffic, block: 200, lit: false).Streets[0];
        Entity first = traffic.AddCar(street, 100), slow = traffic.AddCar(street, 80);
        // The delay of about 4 s lies between the two checks below, at 3 s and at 6 s after the
        // first car is released.
        traffic.Entities.Add(
            slow,
            new TrafficCustomBehaviorComponent
            {
                TailgateRate = Vector2.One,
                ApproachDistanceRate = Vector2.One,
                ApproachDistanceRateSoft = Vector2.One,
                SpeedingRate = Vector2.One,
                IdleInputDuration = new(3.8f, 4.2f)
            });
        // The tag asks the system created above to fill in the behaviour, so the custom values
        // must be on the car before the first frame.
        foreach (var car in new[] { first, slow })
            traffic.Entities.Add(car, ComponentType.Of<TrafficBehaviorComponent>(), ComponentType.Of<TrafficBehaviorInitTag>());
        traffic.Entities.AddIdleState(first, TrafficIdleState.UserCreated);
        traffic.Step(10 * Second);

        traffic.Entities.RemoveIdleState(first, TrafficIdleState.UserCreated);
        traffic.Step(3 * Second);
        Assert.True(Speed(first) > 5);
        // The first car is well away by now, so only the delay can hold the slow one.
        Assert.Equal(0, Speed(slow));
        traffic.Step(3 * Second);
        Assert.True(Speed(slow) > 5);

        float Speed(Entity car) => traffic.Entities.Read<SpeedComponent>(car).Value;
    }

    [Fact]
    public void A_town_runs_identically_on_one_thread_and_on_four()
    {
        // The thread count is shared by the whole process, so it is remembered here and put back
        // after each run.
        var threads = JobScheduler.ThreadCount;
        // Compares the transforms without tolerance: a result that depends on the order of jobs
        // would show as a difference in the last digits.
        Assert.Equal(Run(1), Run(4));

        LocalTransform[] Run(int threadCount)
        {
            using var traffic = new TrafficWorld();
            traffic.AddCars(300, new TestTown(traffic, 6, 6).Streets);
            // Set after the town is built, so both runs set it up with the same number of threads
            // and differ only while the cars drive.
            JobScheduler.ThreadCount = threadCount;
            traffic.Step(30 * Second);
            JobScheduler.ThreadCount = threads;
            return [.. traffic.Cars.Select(car => traffic.Entities.Read<LocalTransform>(car))];
        }
    }
}
