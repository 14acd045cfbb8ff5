/*
 * Checks what a game can ask of the crowd in a running town: to change its size and speed, clear
 * it, spawn a pedestrian at a node, follow spawn and arrival events, add components and give out
 * routes. Three tests start a PeopleTown, call its services or configs, step the host and then
 * query the entities again, because a request only shows after some frames. The last test needs no
 * town. It sets up one node in a small PeopleWorld and counts its free places.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;
using Xunit;

namespace Streethaul.Tests.Sim;

public class AskedPeopleTest
{
    /// <summary>
    /// The steps build on each other: the crowd is thinned out, then made faster, then removed, so
    /// that the single pedestrian who is spawned at the end can be told from all others.
    /// </summary>
    [Fact]
    public void A_game_can_thin_out_speed_up_and_remove_the_crowd_and_spawn_a_pedestrian_anywhere()
    {
        using var town = new PeopleTown { Count = 60 };
        town.Start();
        var entities = PeopleTown.Entities;
        // This query is kept and asked again after each step; it gives the people who exist at
        // that moment, not those from the start.
        var people = entities.Query().All<PedestrianMovementSettings>();
        Assert.InRange(people.Count, 50, 60);

        var density = town.Host.FindAll<PedestrianSpawnerConfigAuthoring>().Single();
        density.ChangeDensity(people.Count >= 55 ? 20 : 15, destroyOnReduce: true);
        Run(0.1f);
        Assert.InRange(people.Count, 5, 20);

        town.Settings.walkingSpeed = new(3, 3);
        town.Host.FindAll<PedestrianSettingsConfigAuthoring>().Single().Initialize(recreateOnStart: true);
        // The places are stored now, before the walk, so that each person can be compared with
        // where he was.
        var before = people.ToArray().ToDictionary(person => person, PlaceOf);
        Run(4);
        // At 3 m/s somebody can get 12 m in these 4 seconds. One person who is more than 8 m away
        // is enough, as others may turn or wait.
        Assert.Contains(before, walker => Vector3.Distance(PlaceOf(walker.Key), walker.Value) > 8);

        // The density goes to 0 before the clearing, so that nobody is due to be spawned in place
        // of those who are removed.
        density.ChangeDensity(0, destroyOnReduce: false);
        town.Host.EntityWorld!.GetOrCreate<PedestrianCleanerSystem>().Clear();
        Run(0.1f);
        Assert.Empty(people.ToArray());

        var service = town.Host.ActiveScene!.Create("Service").Add<PedestrianSpawnService>();
        // The service has just been added to a running scene and gets a frame before it is used.
        Run(0.02f);
        var node = entities.Query().All<NodeSettingsComponent, NodeAvailableTag>().ToArray()[5];
        var place = entities.Read<LocalToWorld>(node).Position;
        service.Spawn(node, skinIndex: -1);
        Run(0.1f);
        var asked = Assert.Single(people.ToArray());
        // Just after the spawn he must be within a metre of the node. Three seconds later he must
        // have left it, but at 3 m/s he can't be more than about 10 m away.
        Assert.InRange(Vector3.Distance(place, PlaceOf(asked)), 0, 1);
        Run(3);
        Assert.InRange(Vector3.Distance(place, PlaceOf(asked)), 2, 12);
        Assert.Equal([], town.Host.LogLines.Errors);

        Vector3 PlaceOf(Entity person) => entities.Read<LocalTransform>(person).Position;

        void Run(float seconds)
        {
            // The 0.001 absorbs rounding errors: 0.1 seconds give five frames, and a tiny
            // remainder doesn't add a sixth.
            for (; seconds > 0.001f; seconds -= 0.02f)
                town.Host.Step(0.02f);
        }
    }

    [Fact]
    public void A_game_gets_one_event_for_each_spawn_and_arrival_and_can_choose_the_kind_of_pedestrian()
    {
        using var town = new PeopleTown { Count = 60, VisibleDistance = 60, HasEvents = true, Kinds = [3, 1] };
        town.Start();
        var entities = PeopleTown.Entities;
        // Queries afresh at each call, so the number can be compared before and after the spawn at
        // the end.
        Entity[] Children() => [.. entities.Query().All<PedestrianGroupComponent>().ToArray()
            .Where(person => entities.Read<PedestrianGroupComponent>(person).Value == PedestrianGroupType.Type2)];
        Assert.InRange(Children().Length, 6, 26);

        // Raising the density makes new people appear while the frames below are watched.
        town.Host.FindAll<PedestrianSpawnerConfigAuthoring>().Single().ChangeDensity(80, destroyOnReduce: false);
        var people = entities.Query().All<PedestrianMovementSettings>();
        var known = people.ToArray().ToHashSet();
        List<Entity> appeared = [], arrived = [];
        Entity[] arrivedBefore = [];
        for (var frame = 0; frame < 20 * 50; frame++)
        {
            town.Host.Step(0.02f);
            appeared.AddRange(entities.Query().All<SpawnEventTag>().ToArray());
            var now = entities.Query().All<PostReachEventTag>().ToArray();
            // Nobody may have the arrival tag in two frames running, so each arrival is reported
            // once.
            Assert.Empty(now.Intersect(arrivedBefore));
            // Adds this frame's arrivals to the list and also keeps them for the comparison in the
            // next frame.
            arrived.AddRange(arrivedBefore = now);
        }
        Assert.NotEmpty(arrived);
        Assert.NotEmpty(appeared);
        // Those who are new and still exist must match the spawn events one to one. A missing
        // event or a second one for the same person would make the lists differ. People who have
        // gone again are left out on both sides.
        Assert.Equal(
            people.ToArray().Except(known).OrderBy(person => person.Index),
            appeared.Where(entities.Exists).OrderBy(person => person.Index));

        var children = Children().Length;
        var service = town.Host.ActiveScene!.Create("Service").Add<PedestrianSpawnService>();
        town.Host.Step(0.02f);
        service.Spawn(entities.Query().All<NodeSettingsComponent, NodeAvailableTag>().ToArray()[5], skinIndex: 1);
        for (var frame = 0; frame < 3; frame++)
            town.Host.Step(0.02f);
        // Skin 1 belongs to the kind that Children counts, so the spawn raises their number by
        // exactly one.
        Assert.Equal(children + 1, Children().Length);
    }

    struct Hat;

    /// <summary>
    /// The query for Hat in the test below finds only people on whom this has run, so an empty
    /// result there means that the custom baking didn't take place.
    /// </summary>
    sealed class HatsForAll : PedestrianEntityCustomBakingSystemBase
    {
        protected override void Bake(EntityCommandBuffer commandBuffer, Entity entity) => commandBuffer.Add<Hat>(entity);
    }

    [Fact]
    public void Pedestrians_have_the_components_that_a_game_adds_and_each_has_its_own_route()
    {
        using var town = new PeopleTown { Count = 20, Person = static o => o.Add<PedestrianPathfindingAuthoring>() };
        town.Start();
        var entities = PeopleTown.Entities;
        var people = entities.Query().All<PedestrianMovementSettings, Hat>().ToArray();
        Assert.InRange(people.Length, 15, 20);

        var service = town.Host.ActiveScene!.Create("Service").Add<PedestrianCustomPathService>(s => s.allowStructuralChanges = false);
        // There must be at least as many nodes as people: Zip stops at the shorter list, and the
        // comparison at the end needs one node for each person.
        Entity[] nodes = [.. entities.Query().All<NodeSettingsComponent>().ToArray().Take(people.Length)];
        foreach (var (person, node) in people.Zip(nodes))
            service.SetFollowPath(person, node);
        for (var frame = 0; frame < 5; frame++)
            town.Host.Step(0.02f);
        // The last entry of each path must be the node asked for that very person, so routes that
        // are mixed up or shared would show here.
        Assert.Equal(nodes, people.Select(person => service.GetPathBuffer(person).AsSpan()[^1].Entity));
        Assert.Equal([], town.Host.LogLines.Errors);
    }

    /// <summary>
    /// The number of free places is the places less those who stand there, but not below zero: 3
    /// places and 5 people give 0, not -2. A node without places is never available, even if nobody
    /// is near.
    /// </summary>
    [Theory]
    [InlineData(3, 1, 2)]
    [InlineData(3, 3, 0)]
    [InlineData(3, 5, 0)]
    [InlineData(0, 0, 0)]
    public void A_node_is_free_until_enough_people_stand_around_it(int places, int standing, int free)
    {
        using var world = new PeopleWorld();
        world.Create<PedestrianNodeCapacitySystem>();
        var corner = new Vector3(9.5f, 5, 9.5f); // on a hill
        var node = world.Entities.Create(ComponentType.Of<SpawnCapacityTag>(), ComponentType.Of<NodeAvailableTag>());
        world.Entities.Add(node, LocalTransform.At(corner, Quaternion.Identity));
        world.Entities.Add(node, new NodeCapacityComponent { MaxAvailableCount = places });
        // Up to five people stand on a circle of 1.8 m, 72 degrees apart, so that no two share a
        // spot. The extra one at 2.3 m shows that the counting ends somewhere between these
        // distances.
        for (var i = 0; i < standing; i++)
            Stand(Vector3.Transform(new(0, 0, 1.8f), Rotations.Yaw(i * 72)));
        Stand(new(2.3f, 0, 0)); // too far away to be counted

        world.Step(PeopleWorld.FrameTime);
        Assert.Equal(
            (free, free > 0),
            (world.Entities.Read<NodeCapacityComponent>(node).CurrentCount, world.Entities.IsEnabled<NodeAvailableTag>(node)));

        // The target lies in the same direction, twice as far from the node, and the speed of 0
        // keeps the person where he is.
        void Stand(Vector3 offset) => world.AddPerson(corner + offset, corner + 2 * offset, speed: 0);
    }
}
