/*
 * Checks how many cars the traffic spawner puts into a town, where they appear and how they are
 * replaced. Typically a test builds a SpawningTown with a wanted number of cars, calls Launch for
 * the first fill, changes the cars, the view or the density, and then runs Step so that the
 * spawner can react. Results are read from town.Cars and from the components of those cars.
 * Settings meant for the first fill have to be written before Launch, whereas a view chosen after
 * it shows its effect on the cars that replace the first ones once Clear has run.
 */
using System.Numerics;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Culling;
using Streethaul.Sim.Npc;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using Xunit;

namespace Streethaul.Tests.Sim;

public class CarSpawningTest
{
    [Fact]
    public void A_town_is_filled_with_cars_kept_full_and_emptied()
    {
        const int Wanted = 30;
        using var town = new SpawningTown(Wanted);
        town.Spawner.Launch();
        Assert.Equal(Wanted, town.Cars.Length);
        Assert.Equal(0, town.Overlaps());

        town.Step(0.1f);
        foreach (var car in town.Cars.Take(12))
            town.Entities.Destroy(car);
        // Twelve of the 30 cars are gone, so the count below holds only if this step brings twelve
        // new ones.
        town.Step(5);
        Assert.Equal(Wanted, town.Cars.Length);
        Assert.Equal(0, town.Overlaps());
        // Distinct reduces the 30 cars to the combinations that occur, and Order sorts them by
        // model. Exactly two may remain: model 0 at the height of a bus with the physics tag, and
        // model 1 on the ground without it. A refilled car at a wrong height would add a third,
        // and a missing kind would leave one.
        Assert.Equal([(0, SpawningTown.BusHeight, true), (1, 0, false)], town.Cars.Select(Describe).Distinct().Order());

        // Spawning is switched off before the town is cleared, because a running spawner would
        // fill it again during the step, as it did above.
        town.Spawner.ForceDisable = true;
        town.Spawner.Enabled = false;
        town.Clear();
        town.Step(0.2f);
        Assert.Empty(town.Cars);

        (int Model, float Height, bool HasWheels) Describe(Entity car) =>
            (
                town.Entities.Read<CarModelComponent>(car).Value,
                town.Entities.Read<LocalTransform>(car).Position.Y,
                town.Entities.Has<TrafficCustomPhysicsTag>(car));
    }

    [Fact]
    public void A_town_is_filled_although_one_kind_of_its_cars_fits_no_lane()
    {
        const int bus = 0;
        using var town = new SpawningTown(wantedCars: 30);
        // WithTemplates is needed to reach the entities from which cars are made. Only the buses
        // among them change their group, so cars of model 1 still have lanes.
        foreach (var template in town.Entities.Query().All<TrafficTypeComponent, CarModelComponent>().WithTemplates().ToArray())
            if (town.Entities.Read<CarModelComponent>(template).Value == bus)
                town.Entities.Write<TrafficTypeComponent>(template).TrafficGroup = TrafficGroupType.Tram;
        // The other tests launch without this call. Here the templates have changed since the town
        // was built, so the spawner is initialised after the change and before the first fill.
        town.Spawner.Initialize();
        town.Spawner.Launch();
        // The full number is wanted, so cars of the other kind have to take the places that the
        // buses can't.
        Assert.Equal(30, town.Cars.Length);
    }

    /// <summary>Each failed attempt drew another model, so buses became rare wherever few places had room for them.</summary>
    [Fact]
    public void Buses_keep_their_share_of_the_traffic_in_full_streets()
    {
        const int bus = 0;
        using var town = new SpawningTown(wantedCars: 120);
        town.Spawner.Launch();
        // Holds the cars already counted, beginning with the first fill, so that only replacements
        // enter the statistics. Add returns false for a known car, which makes it the filter
        // below. This relies on a new car not being equal to an earlier entity.
        var seen = town.Cars.ToHashSet();
        List<int> models = [];
        var random = new Random(1);
        // The sample is large enough for the narrow range at the end: with a true share of 0.25,
        // the standard deviation is about sqrt(0.25 * 0.75 / 5000) = 0.006, far less than the 0.05
        // allowed to either side.
        while (models.Count < 5000)
        {
            // GetItems may draw the same car twice, so up to twelve cars go in each round. The
            // fixed seed makes the random numbers the same in each run.
            PoolEntityUtils.DestroyEntity(town.Entities, random.GetItems(town.Cars, 12));
            town.Step(2);
            models.AddRange(town.Cars.Where(seen.Add).Select(car => town.Entities.Read<CarModelComponent>(car).Value));
        }
        // Full streets may leave a few places empty. But twelve cars fewer than 120 would be 108,
        // so the lower limit still demands that cars are replaced.
        Assert.InRange(town.Cars.Length, 110, 120);
        Assert.InRange(models.Count(static model => model == bus) / (float)models.Count, 0.2f, 0.3f); // they have a quarter of the weight
    }

    [Fact]
    public void Cars_begin_behind_the_crosswalk_at_the_start_of_their_lane()
    {
        const float crosswalk = 2.2f; // metres from the node to its far side
        using var town = new SpawningTown(wantedCars: 60);
        town.Spawner.Launch();
        Assert.Equal(60, town.Cars.Length);
        Assert.All(town.Cars, car =>
        {
            var start = town.Entities.Read<LocalTransform>(town.Entities.Read<TrafficDestinationComponent>(car).PreviousNode).Position;
            // The heights are made equal because a bus has its position higher up than a car,
            // which would lengthen the distance.
            var middle = town.Entities.Read<LocalTransform>(car).Position with { Y = start.Y };
            // Subtracting half the length of the car turns the distance of its middle into that of
            // its rear. A car of 5 m whose middle is 6 m from the node has its rear at 3.5 m, and
            // passes.
            Assert.InRange(Vector3.Distance(middle, start) - town.Entities.Read<BoundsComponent>(car).Extents.Z, crosswalk, 200);
        });
    }

    /// <summary>Such a town is filled several times in one frame. Cars used to appear on those of the fill before.</summary>
    [Fact]
    public void No_car_begins_on_another_in_a_town_where_cars_may_appear_in_view()
    {
        using var town = new SpawningTown(wantedCars: 300);
        var places = town.Entities.Query().All<CitySpawnConfigReference>().Single();
        // Replaces the whole configuration before Launch, so that nodes in view of the camera may
        // spawn cars during the first fill.
        town.Entities.Write<CitySpawnConfigReference>(places).Config = new() { TrafficSpawnStateNode = CullState.InViewOfCamera };
        town.Spawner.Launch();
        var cars = town.Cars;
        // The upper limit is one less than wanted: the town has to run out of room, or the check
        // for overlaps would prove little.
        Assert.InRange(cars.Length, 30, 299);
        Assert.Equal(0, town.Overlaps());

        // None appears later either, when the first ones have made room.
        foreach (var car in cars.Take(10))
            town.Entities.Write<LocalTransform>(car).Position += new Vector3(500, 0, 0);
        town.Step(5);
        // Compares the cars themselves and not just their number, so the ten that were moved must
        // still exist, and none may have been added in the places that they left.
        Assert.Equal(cars, town.Cars);
    }

    [Fact]
    public void A_town_that_is_wholly_in_view_fills_with_cars_again()
    {
        using var town = new SpawningTown(wantedCars: 20);
        town.Spawner.Launch();
        town.ShowWhole();
        town.Clear();
        town.Step(0.2f);
        // So soon after the clearing, at most half of the cars may be back. None at all is fine,
        // too, since the longer step below has to bring the full number.
        Assert.InRange(town.Cars.Length, 0, 10);
        town.Step(10);
        Assert.Equal(20, town.Cars.Length);
        Assert.Equal(0, town.Overlaps());
    }

    /// <summary>In a drive, cars used to appear close to a fast truck when it came to the edge of the city.</summary>
    [Fact]
    public void No_car_appears_near_a_player_to_whom_more_streets_will_come()
    {
        using var town = new SpawningTown(wantedCars: 20);
        town.Spawner.Launch();
        // Apart from this flag, the steps are those of the test above, in which the town fills
        // again. It is set after Launch, so the first fill happens without it.
        town.Spawner.KeepsFar = true;
        town.ShowWhole();
        town.Clear();
        town.Step(10);
        Assert.Empty(town.Cars);
    }

    /// <summary>The street after a truck's turn stayed empty, because too many cars queued in the one that it had left.</summary>
    [Fact]
    public void New_cars_appear_ahead_of_a_player_who_leaves_a_queue_behind()
    {
        using var town = new SpawningTown(wantedCars: 24);
        town.Spawner.Launch();
        town.Spawner.KeepsFar = true;
        // Puts the 24 cars of the first fill in one spot south of the origin, where they still
        // count as cars of the town.
        foreach (var car in town.Cars)
            town.Entities.Write<LocalTransform>(car).Position = new(0, 0, -100);
        town.ChangeDensity(48, mostForEachNode: 2);
        town.Step(10);
        var ahead = town.Cars.Where(car => town.Entities.Read<LocalTransform>(car).Position.Z > 0).ToArray();
        // The 24 old cars are behind, so the rest must be new, and each has to be ahead. With 32
        // cars in the town, for instance, exactly 8 must have a positive Z.
        Assert.Equal(town.Cars.Length - 24, ahead.Length);
        // The density leaves room for 24 more, but the limit of two for each node is in force, so
        // far fewer are expected.
        Assert.InRange(ahead.Length, 5, 10);
    }

    /// <summary>The streets behind the camera are near, but they are out of view.</summary>
    [Fact]
    public void New_cars_appear_behind_the_camera_if_that_is_what_is_out_of_view()
    {
        using var town = new SpawningTown(wantedCars: 10);
        town.Spawner.Launch();
        town.ShowNorth();
        town.Clear();
        town.Step(10);
        Assert.Equal(10, town.Cars.Length);
        Assert.All(town.Cars, car => Assert.False(SpawningTown.IsNorth(town.Entities.Read<LocalTransform>(car).Position)));
    }

    /// <summary>The longest street of a drive stayed empty, because one of its ends was always in view or too far away.</summary>
    [Fact]
    public void New_cars_appear_in_the_middle_of_a_street_whose_ends_are_in_view()
    {
        using var town = new SpawningTown(wantedCars: 20);
        town.Spawner.Launch();
        town.ShowNorthernEnds();
        town.Clear();
        town.Step(10);
        Assert.Equal(20, town.Cars.Length);
        // Both halves of the town must get a share of the 20 cars. None in the north would mean
        // that streets with visible ends are still left out.
        Assert.InRange(town.Cars.Count(car => SpawningTown.IsNorth(town.Entities.Read<LocalTransform>(car).Position)), 5, 15);
    }

    /// <summary>The truck's half of an avenue stayed empty: it has no junctions, and one of its ends was always too far away.</summary>
    [Theory]
    [InlineData(-300, 60)]
    [InlineData(-60, 300)]
    public void New_cars_appear_on_the_near_part_of_a_street_that_begins_or_ends_too_far_away(float from, float to)
    {
        using var town = new SpawningTown(wantedCars: 40);
        // The street has to exist before Launch. It passes the origin at 50 m; its near end is
        // about 78 m away (60 m along and 50 m across) and its far end about 304 m. The returned
        // index tells its cars from those in other streets.
        var street = town.AddStreet(new(from, 0, 50), new(to, 0, 50));
        town.Spawner.Launch();
        List<float> distances = [];
        // One fill puts only some of its 40 cars into this street, so five fills are added up to
        // get enough distances.
        for (var time = 0; time < 5; time++)
        {
            town.Clear();
            town.Step(10);
            Assert.Equal(40, town.Cars.Length);
            distances.AddRange(town.Cars
                .Where(car => town.Entities.Read<TrafficPathComponent>(car).CurrentGlobalPathIndex == street)
                .Select(car => town.Entities.Read<LocalTransform>(car).Position.Length()));
        }
        Assert.InRange(distances.Count, 10, 60);
        Assert.All(distances, static distance => Assert.InRange(distance, SpawningTown.Visible, SpawningTown.Farthest));
    }

    /// <summary>The whole town is near, but the player sees only a part of it.</summary>
    [Fact]
    public void New_cars_appear_where_the_player_does_not_look()
    {
        using var town = new SpawningTown(wantedCars: 10);
        town.Spawner.Launch();
        town.ShowWhole();
        // ShowWhole makes the town count as near, and this call then limits what the camera shows.
        // The cars have to go by the picture and not by nearness alone.
        town.LookNorth();
        town.Clear();
        town.Step(10);
        Assert.Equal(10, town.Cars.Length);
        Assert.DoesNotContain(town.Cars, town.IsInPicture);
    }

    /// <summary>A node with a small chance used to send all its cars onto its first lane.</summary>
    [Fact]
    public void Cars_take_all_lanes_of_a_node_where_few_appear()
    {
        const int lanesOfEach = 3;
        using var town = new SpawningTown(wantedCars: 45);
        foreach (var node in town.Entities.Query().All<TrafficNodeSettingsComponent>().ToArray())
            town.Entities.Write<TrafficNodeSettingsComponent>(node).ChanceToSpawn = 0.2f;
        town.Spawner.Launch();
        // Lanes are numbered in runs of three for each node, so the remainder is the place of a
        // lane within its node: path 7 is lane 1 of node 2. An even spread would be 15 of the 45
        // cars for each place. A lookup gives an empty group for a lane without cars, which then
        // fails the range.
        var cars = town.Cars.ToLookup(car => town.Entities.Read<TrafficPathComponent>(car).CurrentGlobalPathIndex % lanesOfEach);
        for (var lane = 0; lane < lanesOfEach; lane++)
            Assert.InRange(cars[lane].Count(), 8, 25);
    }

    [Fact]
    public void The_density_of_traffic_follows_the_settings_of_the_game()
    {
        using var town = new SpawningTown(wantedCars: 30);
        town.Spawner.Launch();
        // Goes down from 30 to 10, up to 20, and down to nothing, so that both directions and the
        // empty town are covered.
        foreach (var wanted in (int[])[10, 20, 0])
        {
            town.ChangeDensity(wanted);
            // Surplus cars have to be gone almost at once, while new ones get more time, since
            // they need a suitable place. The second step shows that the number then stays.
            town.Step(wanted == 20 ? 15 : 0.3f);
            Assert.Equal(wanted, town.Cars.Length);
            town.Step(3);
            Assert.Equal(wanted, town.Cars.Length);
        }
    }

    /// <summary>A job that began in a side street used to begin without cars.</summary>
    [Fact]
    public void The_streets_around_a_place_can_be_filled_without_affecting_others()
    {
        using var town = new SpawningTown(wantedCars: 4);
        town.Spawner.Launch();
        town.Step(0.1f);
        var before = town.Cars.ToHashSet();

        // With three lanes for each junction, junction 2 owns the paths 6 to 8, and dividing any
        // of these by 3 gives 2 again.
        const int junction = 2, lanesOfEach = 3;
        town.Spawner.FillNear(SpawningTown.Place(junction), from: 5, to: 30, count: 3);
        var added = town.Cars.Where(car => !before.Contains(car)).ToList();
        // The town already has the four cars that it wants, so these three come on top of that
        // number. They must exist without another step.
        Assert.Equal(3, added.Count);
        Assert.All(
            added,
            car => Assert.Equal(junction, town.Entities.Read<TrafficPathComponent>(car).CurrentGlobalPathIndex / lanesOfEach));
    }

    /// <summary>Cars used to appear on people who were crossing the street.</summary>
    [Fact]
    public void No_car_appears_where_somebody_is()
    {
        using var town = new SpawningTown(wantedCars: 4);
        town.Spawner.Launch();
        town.Entities.Add(town.Entities.Create(), new NpcCommonConfigReference { Config = new NpcCommonConfig { HashEnabled = true } });
        town.Spawner.World.CreateAndAddSystemUnmanaged<NpcHashMapSystem>();
        town.Step(0.1f);
        var graph = town.Entities.Singleton<PathGraphSystem.Singleton>();
        // Puts a person on every second metre of each path, which leaves no gap for a car.
        for (var path = 0; path < graph.Count(); path++)
            for (var metres = 0; metres < graph.GetPathData(path).PathLength; metres += 2)
            {
                var person = town.Entities.Create();
                town.Entities.Add(person, LocalTransform.At(graph.GetPositionOnRoad(path, metres), Quaternion.Identity));
                town.Entities.Add<NpcTypeComponent>(person);
            }
        var before = town.Cars.Length;
        // The same request adds three cars in the test above, so only the people can be what
        // prevents it here.
        town.Spawner.FillNear(SpawningTown.Place(2), from: 5, to: 30, count: 3);
        Assert.Equal(before, town.Cars.Length);
    }

    /// <summary>
    /// A car that the player leaves beside the road becomes traffic again. It has no health in this test, which must not matter.
    /// </summary>
    [Fact]
    public void A_car_that_is_left_anywhere_joins_the_nearest_lane()
    {
        // No traffic is wanted, so the car that the test requests must be the only one.
        using var town = new SpawningTown(wantedCars: 0);
        var shared = town.Entities.Query().All<CommonGeneralSettingsReference>().Single();
        town.Entities.Write<CommonGeneralSettingsReference>(shared).Config = new() { HealthSupport = true };
        town.Spawner.Launch();
        var place = SpawningTown.Place(3) + new Vector3(2, 0, 1);
        town.Spawner.Spawn(
            carModelIndex: 1,
            place,
            Quaternion.Identity,
            Vector3.Zero,
            currentHealth: 40,
            hasDriver: false,
            hasStoppingEngine: false);

        var car = Assert.Single(town.Cars);
        // The car stays where it was left and isn't moved onto the lane. It only gets a lane that
        // passes within 2 m and a node to drive to, which the checks below confirm.
        Assert.True(Vector3.Distance(place, town.Entities.Read<LocalTransform>(car).Position) < 1);
        Assert.False(town.Entities.IsEnabled<HasDriverTag>(car));
        var graph = town.Entities.Singleton<PathGraphSystem.Singleton>();
        var lane = town.Entities.Read<TrafficPathComponent>(car).CurrentGlobalPathIndex;
        Assert.True(Vector3.Distance(place, graph.GetClosestPoint(lane, place)) < 2);
        Assert.NotEqual(Entity.Null, town.Entities.Read<TrafficDestinationComponent>(car).DestinationNode);
    }

    /// <summary>Because of rounding, the segments of most lanes don't add up exactly to the length of the lane.</summary>
    [Fact]
    public void A_car_can_spawn_at_the_very_end_of_any_lane()
    {
        using var traffic = new TrafficWorld();
        // Only the effect of the constructor matters: it adds the lanes to the graph of this
        // traffic.
        new TestTown(traffic, lit: false);
        var graph = traffic.Graph;
        for (var path = 0; path < graph.allPaths.Count; path++)
        {
            var waypoint = 0;
            var rotation = Quaternion.Identity;
            var place = TrafficSpawnUtils.GetSpawnData(graph, graph.GetPathData(path), 1, ref waypoint, ref rotation);
            Assert.True(Vector3.Distance(graph.GetEndPosition(path), place) < 0.01f, $"Lane {path} leads to {place}.");
            // At the end, the waypoint has to be the last node of the lane. For a lane of five
            // nodes that is 4; a higher index would lie outside the route.
            Assert.Equal(graph.GetRouteNodes(path).Length - 1, waypoint);
        }
    }

    [Fact]
    public void The_caller_who_requests_a_car_is_told_once_when_it_exists()
    {
        using var town = new SpawningTown(wantedCars: 3);
        town.Spawner.Launch();
        var others = town.Cars;
        var arrived = new List<Entity>();
        var callbacks = TrafficSpawnerCallbackSystem.RegisterSystem();
        // Registered first on purpose: its exception must not keep the second listener from being
        // told.
        callbacks.OnSpawn += static _ => throw new InvalidOperationException("The first listener fails.");
        callbacks.OnSpawn += arrived.Add;
        var graph = town.Entities.Singleton<PathGraphSystem.Singleton>();
        var junction = town.Entities.Singleton<TrafficNodeResolverSystem.RuntimePathDataRef>().TryToGetSourceNode(0);
        town.Spawner.Spawn(TrafficSpawnUtils.GetSpawnParams(graph, town.Entities, junction, carModel: 1, TrafficCustomInitType.UserCallback,
            localPathIndex: 0, normalizedPathPosition: 0.2f));
        town.Step(0.5f);
        // Except leaves the cars that are new since the snapshot. A second call for the same car
        // would make the list of arrivals longer than that, and fail.
        Assert.Equal(town.Cars.Except(others), arrived);
        Assert.Equal(1, town.Entities.Read<CarModelComponent>(Assert.Single(arrived)).Value);
    }
}
