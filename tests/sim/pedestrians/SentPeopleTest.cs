/*
 * Checks how pedestrians follow routes on which PedestrianCustomPathService sends them, and what
 * they do when they are let go. The constructor builds a small network of nodes in the entity
 * world and a scene with the service, whose status events are collected in one list. A test
 * typically adds a person, gives an order with SetFollowPath, steps the world until Complete is
 * reported, and then checks places, nodes or components. That list is shared by all people in a
 * test, so it has to be cleared before waiting for a second arrival. Several tests change the type
 * of a node midway, to make it a house, a resting place, a bench or a parking place.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.CrowdAnim;
using Streethaul.Sim.Npc;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>A long and a short walkway around a pond, with a node at each end, and a pier from which no connection leads back.</summary>
public sealed class SentPeopleTest : IDisposable
{
    readonly Host host = new() { Random = new SeededRandom(1), IsRepeatable = true };
    readonly PeopleWorld world = new();
    readonly PedestrianCustomPathService service;
    /// <summary>
    /// Statuses in the order in which the first service reported them, without the person they
    /// belong to.
    /// </summary>
    readonly List<PathStatus> reports = [];
    readonly Entity south, shortSide, longSide, north, pier;

    EntityManager Entities => world.Entities;

    public SentPeopleTest()
    {
        host.EntityWorld = world.World;
        world.Add(new DestinationConfigReference { Config = new DestinationConfig() });
        world.Add(new PedestrianGeneralSettingsReference { Config = new PedestrianGeneralSettingsData() });
        world.Create<DefaultReachProccesingSystem>();
        world.Create<ProcessDefaultNodeSystem>();
        PedestrianCustomPathService? added = null;
        // The callback hands out the service while the scene is loaded, so the field can be set
        // right afterwards.
        host.Load("Town", scene => scene.Create("Service").Add<PedestrianCustomPathService>(s => added = s));
        service = added!;
        service.OnStatusUpdated += (_, status) => reports.Add(status);
        south = AddNode(0, 0);
        shortSide = AddNode(5, 10);
        longSide = AddNode(-30, 10);
        north = AddNode(0, 20);
        pier = AddNode(0, 30);
        // Over the short side the route is 2 * 11.2 = 22.4 metres, over the long side 2 * 31.6 =
        // 63.2. The long side is linked first, so taking the first connection of the southern node
        // would give the wrong route.
        Link(south, longSide);
        Link(longSide, north);
        Link(south, shortSide);
        Link(shortSide, north);
        // Added on the northern side only, in contrast to Link. People can walk onto the pier, but
        // a search that starts there finds no connection.
        Entities.Buffer<NodeConnectionDataElement>(north).Add(new() { ConnectedEntity = pier });
    }

    public void Dispose()
    {
        host.Dispose();
        world.Dispose();
    }

    /// <summary>He used to walk to and fro before the car for good, and the car waited for him.</summary>
    [Fact]
    public void A_pedestrian_passes_a_node_of_his_route_on_which_a_car_stands()
    {
        // The car stands exactly on the node of the short side, so the pedestrian cannot reach
        // that point itself.
        world.AddVehicle(new Vector3(5, 0, 10), Vector3.UnitX, new Vector3(1.8f, 1.5f, 4));
        var person = AddPerson(new(0, 0, -5), south);
        service.SetFollowPath(person, north);
        // Allows 60 seconds in frames of 0.02. If he never arrives, the loop still ends and the
        // assertion reports it.
        for (var i = 0; i < 60 * 50 && !reports.Contains(PathStatus.Complete); i++)
            world.Step(0.02f);
        Assert.Contains(PathStatus.Complete, reports);
    }

    [Fact]
    public void A_pedestrian_takes_the_shortest_route_to_the_target_and_then_walks_on()
    {
        var person = AddPerson(new(0, 0, -5), south);
        service.SetFollowPath(person, north);
        var passed = false;
        for (var i = 0; i < 60 * 50 && !reports.Contains(PathStatus.Complete); i++)
        {
            world.Step(0.02f);
            // Arriving alone would not show which way he took, so his passing within 1.5 metres of
            // the short side's node is recorded during the walk.
            passed |= Vector3.Distance(world.PlaceOf(person), new(5, 0, 10)) < 1.5f;
        }
        Assert.True(passed);
        Assert.Equal([PathStatus.Found, PathStatus.Complete], reports);
        Assert.InRange(Vector3.Distance(world.PlaceOf(person), new(0, 0, 20)), 0, 1.5f);
        Assert.True(service.RemoveFollowPath(person));
        // After he is let go, he must wander on by himself instead of staying at the target.
        world.Step(10);
        Assert.True(Vector3.Distance(world.PlaceOf(person), new(0, 0, 20)) > 5);
        Assert.Equal(PathStatus.AgentNotExist, service.GetStatus(person));
    }

    /// <summary>Pedestrians with a <see cref="PedestrianPathfindingAuthoring"/> have all components for routes from the start.</summary>
    [Fact]
    public void A_pedestrian_with_all_components_from_the_start_can_be_sent_repeatedly()
    {
        var person = AddPerson(new(0, 0, -5), south);
        service.SetFollowPath(person, north);
        // The first order is given before this is switched off, and the later ones have to work on
        // the same person without structural changes.
        service.allowStructuralChanges = false;
        foreach (var target in new[] { shortSide, north })
        {
            service.SetFollowPath(person, target);
            // Drops the Complete of the round before, with which the loop below would end before
            // he has taken a step.
            reports.Clear();
            for (var i = 0; i < 60 * 50 && !reports.Contains(PathStatus.Complete); i++)
                world.Step(0.02f);
            var place = Entities.Read<LocalToWorld>(target).Position;
            Assert.InRange(Vector3.Distance(world.PlaceOf(person), place), 0, 1.5f);
            Assert.True(service.RemoveFollowPath(person));
            world.Step(6); // not so long that he gets onto the pier, from which no way leads back
            Assert.True(Vector3.Distance(world.PlaceOf(person), place) > 5);
        }
    }

    /// <summary>With two services, all orders used to fail.</summary>
    [Fact]
    public void A_second_service_sends_people_too_and_replaces_one_that_is_removed()
    {
        host.ActiveScene!.Create("Second").Add<PedestrianCustomPathService>();
        var other = PedestrianCustomPathService.Instance!;
        Assert.NotSame(service, other);
        other.SetFollowPath(AddPerson(new(0, 0, -5), south), north);
        world.Step(0.1f);
        // The handler hangs on the first service only, yet the order was given to the second. The
        // first one therefore handles orders of both while it exists.
        Assert.Equal([PathStatus.Found], reports);
        service.DestroyNow();
        other.SetFollowPath(AddPerson(new(0, 0, -5), south), north);
        world.Step(0.1f);
        // The list has not grown, because the service to which the handler belongs is gone and no
        // longer answers for the new person.
        Assert.Equal([PathStatus.Found], reports);
    }

    [Fact]
    public void A_pedestrian_does_not_turn_back_to_a_corner_that_he_has_passed()
    {
        // He is bound for the southern node but already stands beyond it, on the way to the short
        // side. The route must therefore start with the short side and leave out the southern
        // node.
        var person = AddPerson(new(2, 0, 4), south);
        service.SetFollowPath(person, north);
        world.Step(0.1f);
        Assert.Equal([shortSide, north], service.GetPathBuffer(person).AsSpan().ToArray().Select(node => node.Entity));
        Assert.Equal(shortSide, Entities.Read<DestinationComponent>(person).DestinationNode);

        // Without the corner, the route is a straight line.
        PedestrianNodeEntityUtils.UnjoinEntityAndReconnect(Entities, south, north, shortSide, reconnect: true);
        // He stands on the direct line from south to north, which is now 20 metres long and so
        // shorter than the way over the long side.
        person = AddPerson(new(0, 0, 4), south);
        service.SetFollowPath(person, north);
        world.Step(0.1f);
        Assert.Equal([north], service.GetPathBuffer(person).AsSpan().ToArray().Select(node => node.Entity));
    }

    /// <summary>
    /// After a fright, the pedestrian used to leave out the node to which he was walking, or to count as arrived at the node from which he
    /// had come.
    /// </summary>
    [Fact]
    public void A_pedestrian_who_is_frightened_back_on_the_route_sets_out_again_for_the_same_node()
    {
        var person = AddPerson(new(0, 0, -5), south);
        service.SetFollowPath(person, north);
        foreach (var next in new[] { shortSide, north })
        {
            // Walks on until he is bound for the wanted node. The assertion stops the test if he
            // is already bound for the northern node, after which the short side would not come
            // any more.
            while (NodeAfter(person) != next)
                Assert.NotEqual(north, NodeOf(person));
            // Three seconds take him away from the last node, so that turning back is a real walk.
            world.Step(3);
            ref var destination = ref Entities.Write<DestinationComponent>(person);
            // Exchanges the destination with the previous one, which sends him back to the node he
            // came from. When he gets there, NodeAfter has to return the same next node as before.
            destination = destination.SwapBack();
            Assert.Equal(next, NodeAfter(person));
            // Reaching the node behind him must not count as arriving at the target.
            Assert.Equal([PathStatus.Found], reports);
        }
        WalkUntilComplete(person);
        Assert.InRange(Vector3.Distance(world.PlaceOf(person), new(0, 0, 20)), 0, 1.5f);
    }

    /// <summary>If the next node was a house, the pedestrian used to vanish far from its door.</summary>
    [Fact]
    public void A_pedestrian_who_is_let_go_on_the_way_still_walks_to_his_node()
    {
        var person = AddPerson(new(0, 0, -5), south);
        service.SetFollowPath(person, north);
        world.Step(0.1f);
        Assert.True(service.RemoveFollowPath(person));
        // Called for its effect: it runs the world until his node changes. At that moment he has
        // to be at the southern node, which lies at the origin, and not somewhere on the way.
        NodeAfter(person);
        Assert.InRange(Vector3.Distance(world.PlaceOf(person), default), 0, 1.1f);
    }

    /// <summary>He used to vanish as soon as he set out.</summary>
    [Fact]
    public void A_pedestrian_who_is_let_go_while_he_rests_still_walks_to_the_next_house()
    {
        world.Create<IdleTimeSystem>();
        Entities.Write<NodeSettingsComponent>(shortSide).NodeType = PedestrianNodeType.Idle;
        Entities.Add(shortSide, new NodeIdleComponent { MinIdleTime = 4, MaxIdleTime = 4 });
        var person = AddPerson(new(0, 0, -5), south);
        service.SetFollowPath(person, shortSide);
        // Waits until he has begun to rest, so that he is let go during the four seconds and not
        // before or after them.
        for (var frame = 0; frame < 60 * 50 && !Entities.Has<IdleTimeComponent>(person); frame++)
            world.Step(0.02f);
        Assert.True(service.RemoveFollowPath(person));
        WalkToNextHouse(person);
    }

    /// <summary>He used to vanish where he had waited. Before other nodes, he went on across country to the node after them.</summary>
    [Fact]
    public void A_pedestrian_who_is_let_go_where_he_was_sent_still_walks_to_the_next_house()
    {
        var selector = AddSelector();
        var person = AddPerson(new(0, 0, -5), south);
        selector.SelectEntity(person);
        service.SetFollowPath(person, shortSide);
        WalkUntilComplete(person);
        // Lets him stand at the target for a second while still selected, so that letting him go
        // has to set him moving again.
        world.Step(1);
        selector.UnselectEntity(entityDestroyed: false);
        WalkToNextHouse(person);
    }

    /// <summary>Makes houses of the nodes beside the short side. The pedestrian has to vanish at the door of one of them.</summary>
    void WalkToNextHouse(Entity person)
    {
        // The nodes become houses only now. As the southern one is his first destination, he could
        // otherwise vanish there before the part that is tested.
        foreach (var node in new[] { south, north })
            Entities.Write<NodeSettingsComponent>(node).NodeType = PedestrianNodeType.House;
        // NodeAfter runs the world until he has left the present node behind, so the door is that
        // of the house he really chose.
        var door = Entities.Read<LocalToWorld>(NodeAfter(person)).Position;
        var place = Vector3.Zero;
        for (var frame = 0; frame < 60 * 50 && Entities.Exists(person) && !Entities.IsEnabled<PooledEventTag>(person); frame++)
        {
            // Taken before each step, because after the step in which he vanishes there may be no
            // entity left to ask.
            place = world.PlaceOf(person);
            world.Step(0.02f);
        }
        Assert.InRange(Vector3.Distance(place, door), 0, 1.1f);
    }

    /// <summary>
    /// Pedestrians who were sent without having been selected used to set out at once, also at red. If they had to turn back sharply
    /// beyond the road, they walked among the cars straight to where they were sent.
    /// </summary>
    [Fact]
    public void Pedestrians_who_are_selected_or_sent_at_a_kerb_still_wait_for_green()
    {
        var selector = AddSelector();
        var light = AddCrosswalk(south, shortSide);
        var selected = AddPerson(new(-0.5f, 0, -5), south);
        var sent = AddPerson(new(0.5f, 0, -5), south);
        Entity[] both = [selected, sent];
        WaitAtKerb(both);
        selector.SelectEntity(selected);
        world.Step(1);
        // The way from the southern node to the short side runs along (5, 10), and from there to
        // the corner along (10, -10). The dot product is -50, which makes a turn of about 108
        // degrees.
        var sharpCorner = AddNode(15, 0);
        Link(shortSide, sharpCorner);
        service.SetFollowPath(sent, sharpCorner);
        world.Step(1);
        selector.UnselectEntity(entityDestroyed: false);
        world.Step(5);
        // Seven seconds have passed since the selection, and both must still be at the southern
        // kerb, because the light is red.
        Assert.All(both, person => Assert.InRange(Vector3.Distance(world.PlaceOf(person), default), 0, 2));
        Entities.Write<LightHandlerComponent>(light).State = LightState.Green;
        world.Step(5);
        // The corner lies at z = 0. Somebody who walked straight to it would stay near that line,
        // so z of at least 3 shows that both use the crosswalk.
        Assert.All(both, person => Assert.InRange(world.PlaceOf(person).Z, 3, 10));
    }

    /// <summary>Nobody used to cross a road if the config had another state than <see cref="ActionState.WaitForGreenLight"/>.</summary>
    [Fact]
    public void People_who_wait_in_another_state_cross_at_green_too()
    {
        world.Add(new CrosswalkConfigReference { Config = new() { IdleAction = ActionState.Idle } });
        var light = AddCrosswalk(south, shortSide);
        var person = AddPerson(new(0, 0, -5), south);
        service.SetFollowPath(person, shortSide);
        // Eight seconds are enough for the five metres to the kerb, so he is waiting there when
        // the light changes.
        world.Step(8);
        Entities.Write<LightHandlerComponent>(light).State = LightState.Green;
        world.Step(5);
        Assert.InRange(world.PlaceOf(person).Z, 3, 10);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_pedestrian_who_is_sent_away_from_a_kerb_does_not_wait_for_green(bool hasSelector)
    {
        AddCrosswalk(south, shortSide);
        var person = AddPerson(new(0, 0, -5), south);
        WaitAtKerb(person);
        if (hasSelector)
            AddSelector();
        // The long side is not part of the crosswalk. He has to leave at once although the light
        // stays red and he was already waiting for it.
        service.SetFollowPath(person, longSide);
        world.Step(5);
        Assert.InRange(world.PlaceOf(person).X, -10, -3);
    }

    /// <summary>Sends the pedestrians over the crosswalk from the southern node, and lets them wait there for the light.</summary>
    void WaitAtKerb(params Entity[] people)
    {
        foreach (var person in people)
            service.SetFollowPath(person, shortSide);
        world.Step(8);
        // Makes sure that the callers start from people who really wait, since a person still
        // walking would make their later checks meaningless.
        Assert.All(people, person => Assert.Equal(ActionState.WaitForGreenLight, Entities.GetActionState(person)));
    }

    PedestrianPathSelector AddSelector()
    {
        PedestrianPathSelector? added = null;
        // The service and the kind of destination are set in the callback, so the selector is
        // complete when it is returned.
        host.ActiveScene!.Create("Selector").Add<PedestrianPathSelector>(s =>
        {
            s.entityCustomPathService = service;
            s.destinationType = PathSelectorBase.DestinationType.CustomPoint;
            added = s;
        });
        return added!;
    }

    /// <summary>Adds a crosswalk between two nodes, and returns its light, which is red.</summary>
    Entity AddCrosswalk(Entity from, Entity to)
    {
        world.Create<IdleSystem>();
        var light = Entities.Create();
        Entities.Add(light, new LightHandlerComponent { State = LightState.Red });
        // Both ends get the same index and the same light. Tests let people go by writing green
        // into the returned entity.
        foreach (var node in new[] { from, to })
            Entities.Add(node, new NodeLightSettingsComponent { HasCrosswalk = true, CrosswalkIndex = 1, LightEntity = light });
        return light;
    }

    Entity NodeOf(Entity person) => Entities.Read<DestinationComponent>(person).DestinationNode;

    /// <summary>Lets the pedestrian reach his node, and returns the one that he walks to then.</summary>
    Entity NodeAfter(Entity person)
    {
        var present = NodeOf(person);
        for (var i = 0; i < 60 * 50 && NodeOf(person) == present; i++)
            world.Step(0.02f);
        return NodeOf(person);
    }

    /// <summary>A pedestrian used to walk back and forth at a resting place.</summary>
    [Fact]
    public void A_pedestrian_rests_at_a_resting_place_on_the_route_and_leaves_one_at_once_when_sent_away()
    {
        world.Create<IdleTimeSystem>();
        Entities.Write<NodeSettingsComponent>(shortSide).NodeType = PedestrianNodeType.Idle;
        Entities.Add(shortSide, new NodeIdleComponent { MinIdleTime = 4, MaxIdleTime = 4 });
        var passing = AddPerson(new(0, 0, -5), south);
        service.SetFollowPath(passing, north);
        var rested = WalkUntilComplete(passing);
        // He should rest for four seconds. The range leaves room for the frames in which the
        // component is added and removed.
        Assert.InRange(rested, 3.5f, 5);
        Assert.InRange(Vector3.Distance(world.PlaceOf(passing), new(0, 0, 20)), 0, 1.5f);

        // With 1000 seconds, the rest cannot end by itself during the test, so only the order can
        // end it.
        Entities.Write<NodeIdleComponent>(shortSide) = new NodeIdleComponent { MinIdleTime = 1000, MaxIdleTime = 1000 };
        var resting = AddPerson(new(5, 0, 5), shortSide);
        world.Step(10);
        Assert.True(Entities.Has<IdleTimeComponent>(resting));
        service.SetFollowPath(resting, north);
        reports.Clear();
        // Zero means that the rest was already over after the first 0.1 seconds, which
        // WalkUntilComplete does not count.
        Assert.Equal(0, WalkUntilComplete(resting));
        Assert.InRange(Vector3.Distance(world.PlaceOf(resting), new(0, 0, 20)), 0, 1.5f);
    }

    [Fact]
    public void A_pedestrian_who_talks_or_is_about_to_sit_down_leaves_at_once_when_sent_away()
    {
        var talker = AddPerson(new(0, 0, 5), shortSide);
        AddAnimationTags(talker);
        var commands = new EntityCommandBuffer(Entities);
        // The talk has no end of its own, so it can be over only because he is sent away. The
        // commands take effect at Playback.
        PedestrianInitUtils.InitTalkState(commands, talker, stopTalkingTime: double.MaxValue);
        commands.Playback();
        world.Step(3);
        Assert.InRange(Vector3.Distance(world.PlaceOf(talker), new(0, 0, 5)), 0, 0.1f);
        service.SetFollowPath(talker, north);
        WalkUntilComplete(talker);
        Assert.False(Entities.Has<TalkComponent>(talker));

        // The bench is added only after the talker has arrived, because his route leads over the
        // same node.
        AddBench(shortSide);
        var sitter = AddPerson(new(5, 0, 7), shortSide);
        AddAnimationTags(sitter);
        // Stops in the first frame in which he has a seat assigned, when he is still on his way to
        // it.
        for (var frame = 0; frame < 10 * 50 && !Entities.Has<SeatSlotLinkedComponent>(sitter); frame++)
            world.Step(0.02f);
        Assert.False(Entities.Read<NodeCapacityComponent>(shortSide).IsAvailable);
        service.SetFollowPath(sitter, north);
        reports.Clear();
        world.Step(1);
        // A seat that is not given back would stay taken for good, as he never sits down on it and
        // gets up.
        Assert.True(Entities.Read<NodeCapacityComponent>(shortSide).IsAvailable);
        WalkUntilComplete(sitter);
        Assert.True(Entities.Read<NodeCapacityComponent>(shortSide).IsAvailable, "The pedestrian has taken a seat on the route.");
    }

    /// <summary>Adds a bench with a single seat.</summary>
    void AddBench(Entity node)
    {
        world.Add(new BenchConfigReference { Config = new BenchConfig() });
        world.Create<ProcessEnteredSeatNodeSystem>();
        world.Create<ProcessEnteredEntrySeatPositionSystem>();
        world.Create<BenchCleanSystem>();
        Entities.Write<NodeSettingsComponent>(node).NodeType = PedestrianNodeType.Sit;
        var place = Entities.Read<LocalToWorld>(node).Position;
        Entities.Add(node, new NodeSeatSettingsComponent
        { InitialPosition = place, InitialRotation = Quaternion.Identity, SeatsCount = 1, EnterSeatOffset = 3 });
        // With a single place, IsAvailable tells directly whether this one pedestrian holds the
        // seat.
        Entities.Add(node, new NodeCapacityComponent { MaxAvailableCount = 1, CurrentCount = 1 });
        Entities.Add(node, new DynamicBuffer<BenchSeatElement>());
        Entities.Buffer<BenchSeatElement>(node).Add(new BenchSeatElement());
    }

    void AddAnimationTags(Entity person)
    {
        // The tags are present but switched off, so the person starts without a custom animation.
        Entities.AddDisabled<CustomAnimatorStateTag>(person);
        Entities.AddDisabled<HasCustomAnimationTag>(person);
        Entities.AddDisabled<WaitForCustomAnimationTag>(person);
        Entities.AddDisabled<UpdateCustomAnimationTag>(person);
        Entities.AddDisabled<ExitCustomAnimationTag>(person);
    }

    /// <summary>Returns for how many seconds the pedestrian rested on the route.</summary>
    float WalkUntilComplete(Entity person)
    {
        var rested = 0;
        world.Step(0.1f);
        for (var frame = 0; frame < 50 * 50 && !reports.Contains(PathStatus.Complete); frame++)
        {
            world.Step(0.02f);
            if (Entities.Has<IdleTimeComponent>(person))
                rested++;
        }
        Assert.Contains(PathStatus.Complete, reports);
        return rested * 0.02f;
    }

    [Fact]
    public void Pedestrians_do_not_walk_back_and_forth_between_two_parking_places_without_a_car()
    {
        world.Create<ProcessEnterParkingNodeSystem>();
        Entities.Write<NodeSettingsComponent>(shortSide).NodeType = PedestrianNodeType.CarParking;
        var other = AddNode(8, 10);
        Entities.Write<NodeSettingsComponent>(other).NodeType = PedestrianNodeType.CarParking;
        Link(shortSide, other);
        var driver = AddPerson(new(8, 0, 10), shortSide);
        // Makes it look as if he had just come from the other parking place, which is where the
        // walking back and forth would begin.
        Entities.Write<DestinationComponent>(driver).PreviuosDestinationNode = other;
        Entities.Write<DestinationComponent>(driver).PreviousDestination = new(8, 0, 10);
        world.Step(30);
        // The point is midway between the two places, each 1.5 metres away. Somebody who went to
        // and fro between them would never be 5 metres from it.
        Assert.True(Vector3.Distance(world.PlaceOf(driver), new(6.5f, 0, 10)) > 5);
    }

    [Fact]
    public void No_route_is_found_back_from_the_pier()
    {
        service.SetFollowPath(AddPerson(new(0, 0, 29), pier), south);
        // The step between the orders lets the first be answered before the second is given, which
        // fixes the order of the two statuses.
        world.Step(0.1f);
        service.SetFollowPath(AddPerson(new(0, 0, -5), south), Entity.Null);
        world.Step(0.1f);
        Assert.Equal([PathStatus.NotFound, PathStatus.TargetNotExist], reports);
    }

    /// <summary>He used to turn back from the house to which he walked.</summary>
    [Fact]
    public void A_pedestrian_walks_on_if_no_route_is_found()
    {
        Entities.Write<NodeSettingsComponent>(shortSide).NodeType = PedestrianNodeType.House;
        var person = AddPerson(new(0, 0, 1), shortSide);
        Entities.Write<DestinationComponent>(person).PreviuosDestinationNode = south;
        // The new node has no links, so no route can lead to it.
        service.SetFollowPath(person, AddNode(100, 100));
        world.Step(0.1f);
        Assert.Equal([PathStatus.NotFound], reports);
        // The failed order must leave his destination as it was.
        Assert.Equal(shortSide, NodeOf(person));
    }

    Entity AddPerson(Vector3 place, Entity node)
    {
        var person = world.AddPerson(place, Entities.Read<LocalToWorld>(node).Position);
        Entities.Write<DestinationComponent>(person).DestinationNode = node;
        Entities.Add(person, new PedestrianGroupComponent { Value = (PedestrianGroupType)(-1) });
        Entities.AddDisabled<ReachTargetTag>(person);
        // Runs one frame for the whole world, so people added earlier move on a little as well.
        world.Step(0.02f);
        return person;
    }

    Entity AddNode(float x, float z)
    {
        var node = Entities.Create();
        Entities.Add(node, LocalTransform.At(new(x, 0, z), Quaternion.Identity));
        // The matrix is written directly because AddPerson and the tests read places from it, even
        // before the world has been stepped.
        Entities.Add(node, new LocalToWorld { Value = Matrix4x4.CreateTranslation(x, 0, z) });
        Entities.Add(node, new NodeSettingsComponent { SumWeight = 2 });
        Entities.Add(node, new DynamicBuffer<NodeConnectionDataElement>());
        return node;
    }

    void Link(Entity a, Entity b)
    {
        // The length is read before the new element is added, so the weights run 1, 2, 3 in the
        // order of the calls. The southern node gets 1 for the long side and 2 for the short one,
        // which ends at the SumWeight set in AddNode.
        Entities.Buffer<NodeConnectionDataElement>(a)
            .Add(new() { ConnectedEntity = b, SumWeight = Entities.Buffer<NodeConnectionDataElement>(a).Length + 1 });
        Entities.Buffer<NodeConnectionDataElement>(b)
            .Add(new() { ConnectedEntity = a, SumWeight = Entities.Buffer<NodeConnectionDataElement>(b).Length + 1 });
    }
}
