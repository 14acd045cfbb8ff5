/*
 * Runs the simulation of the square and checks what its pedestrians, buses and delivery vans do.
 * Each test creates its own Host, loads a scene and, where behaviour over time matters, advances
 * simulated time before it reads the results from the entities or scene objects. The hosts that
 * are stepped use the seed 3 and IsRepeatable, so the ranges and time limits below belong to one
 * sequence of random numbers. Two of the tests look on through a SquareWatch, which has to be
 * updated after each simulated second.
 */
using System.Numerics;
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Npc;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>The square of the demo scenes, on which pedestrians show all their activities.</summary>
public class SquareTest
{
    /// <summary>
    /// Five pairs rather than all combinations: each kind of rendering runs once, with a different
    /// way of avoiding obstacles.
    /// </summary>
    public static TheoryData<NpcRigType, ObstacleAvoidanceType> Kinds => new()
    {
        { NpcRigType.HybridLegacy, ObstacleAvoidanceType.CrowdAvoidance },
        { NpcRigType.PureGPU, ObstacleAvoidanceType.Disabled },
        { NpcRigType.HybridAndGPU, ObstacleAvoidanceType.SimpleNavMesh },
        { NpcRigType.HybridOnRequestAndGPU, ObstacleAvoidanceType.LocalAvoidance },
        { NpcRigType.HybridShapeGPU, ObstacleAvoidanceType.CrowdAvoidanceNavMesh },
    };

    [Theory]
    [MemberData(nameof(Kinds))]
    public void Pedestrians_walk_and_get_round_cars_with_every_kind_of_rendering(NpcRigType rig, ObstacleAvoidanceType avoidance)
    {
        using var host = new Host { Random = new SeededRandom(3), IsRepeatable = true };
        host.Load("square", scene => SquareScene.Fill(scene, rig, avoidance));
        // People have to exist before their positions can be noted, so the scene runs for a second
        // first.
        host.StepFor(1);
        var entities = DefaultWorldUtils.EntityManager;
        var people = entities.Query().All<StateComponent, LocalTransform>().ToArray();
        var before = Array.ConvertAll(people, person => entities.Read<LocalTransform>(person).Position);
        host.StepFor(3);
        Assert.Equal([], host.LogLines.Errors);
        // Somebody may have left in the meantime, so Exists is asked before the position is read.
        // The distance is a straight line: more than 1.5 m in 3 s means an average above 0.5 m/s,
        // which a person who only jostles on the spot doesn't reach.
        Assert.InRange(
            people.Zip(before).Count(p =>
                entities.Exists(p.First) && Vector3.Distance(p.Second, entities.Read<LocalTransform>(p.First).Position) > 1.5f),
            40, 200);
    }

    /// <summary>The shapes used to stay where the pedestrians had appeared, and buses got stuck at them.</summary>
    [Fact]
    public void The_shapes_that_rays_hit_walk_along_with_the_pedestrians_and_hold_up_nobody()
    {
        using var host = new Host { Random = new SeededRandom(3), IsRepeatable = true };
        host.Load("square", Scenes.All["square-bodies"]);
        // Eight seconds give people time to walk away from where they appeared. A shape that had
        // stayed behind in the physics would then no longer be found at its transform.
        host.StepFor(8);
        var entities = DefaultWorldUtils.EntityManager;
        var found = new List<Collider>();
        // A person whose reference is empty or whose object has no capsule yields null here, which
        // OfType drops. NotEmpty below makes sure that some shapes are left to check.
        var shapes = entities.Query().All<StateComponent, SceneObjectRef>().ToArray()
            .Select(person => entities.Read<SceneObjectRef>(person).GetValue()?.Get<CapsuleCollider>())
            .OfType<CapsuleCollider>()
            .ToArray();
        Assert.NotEmpty(shapes);
        Assert.All(shapes, shape =>
        {
            // The query asks the physics, not the scene object: a ball of 0.1 m radius, 1 m above
            // the feet, has to touch the shape where its transform says it is.
            PhysicsWorld.Of(host).FindInBall(shape.Transform.Position + Vector3.UnitY, 0.1f, found);
            Assert.Contains(shape, found);
            Assert.Equal(Layers.Crowd, shape.Object.Layer);
        });
    }

    [Fact]
    public void Pedestrians_rest_on_benches_let_cars_pass_and_leave_by_every_exit()
    {
        using var host = new Host { Random = new SeededRandom(3), IsRepeatable = true };
        host.Load("square", Scenes.All["square"]);
        var watch = new SquareWatch(host);
        // Ends as soon as every activity has been seen; 300 simulated seconds are only the limit.
        for (var second = 0; second < 300 && !watch.HasSeenAll; second++)
        {
            host.StepFor(1);
            watch.Update();
        }
        Assert.Equal([], host.LogLines.Errors);
        Assert.Equal("", watch.Missing);
        // Rests are counted in whole updates of the watch, one per second, so a measured rest can
        // differ from the real one by about a second.
        Assert.All(watch.Rests, seconds => Assert.InRange(seconds, 14, 21));

        // The spawner is switched off before the people are cleared. Otherwise newcomers could
        // reserve seats or places in queues, and the count below would not show whether those of
        // the removed people were given back.
        host.EntityWorld!.GetOrCreate<PedestrianEntitySpawnerSystem>().Enabled = false;
        // The character that the scene has placed would come back at once, and could take a seat.
        host.FindAll<RuntimeCustomNpc>().Single().Object.SetActive(false);
        host.EntityWorld!.GetOrCreate<PedestrianCleanerSystem>().Clear();
        host.StepFor(0.2f);
        Assert.Equal(0, watch.TakenPlaces);
    }

    /// <summary>
    /// People turn round there at once. They aim at a point beside each node, and turn 1 m before they reach it, which saves them up to
    /// 3.5 m of the way. The fountain was no farther from its path, so that they seemed to walk on the spot.
    /// </summary>
    [Fact]
    public void Places_at_which_pedestrians_only_look_in_are_some_steps_from_the_path()
    {
        // Nothing is stepped here: the nodes are checked as the scene builds them, so no random
        // numbers are needed.
        using var host = new Host();
        Town? town = null;
        host.Load("square", scene => town = SquareScene.Build(scene));
        var places = town!.Roads.Object.GetInChildren<PedestrianNode>()
            .Where(node => node.PedestrianNodeType is PedestrianNodeType.Trigger or PedestrianNodeType.TalkArea)
            .ToArray();
        Assert.Equal(3, places.Length);
        Assert.All(places, place =>
        {
            // Such a place hangs on its path by a single connection. With at least 6 m to go, of
            // which up to 3.5 m are saved, people still walk 2.5 m before they turn.
            var turnOff = Assert.Single(place.DefaultConnectedPedestrianNodes);
            Assert.InRange(Vector3.Distance(place.Transform.Position, turnOff.Transform.Position), 6, 50);
        });
    }

    /// <summary>The bus used to stand at its stop for as long as he did.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_bus_leaves_without_somebody_who_is_stopped_on_the_way_to_its_door(bool isTakenOver)
    {
        using var host = new Host { Random = new SeededRandom(3), IsRepeatable = true };
        host.Load("square", Scenes.All["square"]);
        var entities = DefaultWorldUtils.EntityManager;
        // People linked to a queue who also have a destination; FindDoor picks from them the one
        // who is already heading for a vehicle.
        var queuing = entities.Query().All<WaitQueueLinkedComponent, DestinationComponent>();
        Entity bus = default, called = default;
        // Steps frame by frame, for at most 300 s, in order to catch the moment at which somebody
        // has been called to the door but hasn't got in yet.
        for (var frame = 0; frame < 300 * 50 && called == Entity.Null; frame++)
        {
            host.Step(0.02f);
            called = queuing.ToArray().FirstOrDefault(FindDoor);
        }
        Assert.True(IsAtStop());
        // Two ways to keep him from arriving: he is taken out of the simulation, or a path
        // selector takes charge of him.
        if (isTakenOver)
            Assert.True(PedestrianInteractUtils.RemoveFromSimulation(called));
        else
            AddSelector(host.ActiveScene!).SelectEntity(called);
        // The bus gets 25 s to give him up and drive off.
        host.StepFor(25);
        Assert.False(IsAtStop());

        // Has a side effect: it stores the bus that belongs to the door. FirstOrDefault stops at
        // the first match, so bus and called fit together.
        bool FindDoor(Entity person)
        {
            // Only a destination node that is linked to a vehicle counts as a door; people who
            // still stand in the queue head for other nodes.
            if (!entities.TryRead(entities.Read<DestinationComponent>(person).DestinationNode, out VehicleLinkComponent door))
                return false;
            bus = door.LinkedVehicle;
            return true;
        }

        bool IsAtStop() => entities.Read<TrafficStateComponent>(bus).HasIdleState(TrafficIdleState.PublicTransportStop);
    }

    /// <summary>
    /// Creates the service before the selector, because the selector's set-up callback already
    /// needs it. Both callbacks run during Add, so the selector is set when it is returned.
    /// </summary>
    static PedestrianPathSelector AddSelector(Scene scene)
    {
        PedestrianCustomPathService? service = null;
        PedestrianPathSelector? selector = null;
        scene.Create("Service").Add<PedestrianCustomPathService>(s => service = s);
        scene.Create("Selector").Add<PedestrianPathSelector>(s =>
        {
            s.entityCustomPathService = service!;
            s.destinationType = PathSelectorBase.DestinationType.CustomPoint;
            selector = s;
        });
        return selector!;
    }

    /// <summary>
    /// When delivery vans returned, they used to run over people who walked on their places, and left again at once.
    /// </summary>
    [Fact]
    public void Delivery_vans_wait_for_people_in_their_way_and_then_stay()
    {
        using var host = new Host { Random = new SeededRandom(3), IsRepeatable = true };
        host.Load("square", Scenes.All["square"]);
        host.StepFor(1);
        // The van that leaves first keeps the wait short.
        var van = host.FindAll<LeavesAndReturns>().MinBy(van => van.leavesAt)!;
        // One second has passed already, so with leavesAt = 20 this stops at 19.5 s, just before
        // the van would go.
        host.StepFor(van.leavesAt - 1.5f);
        var place = van.Transform.Position;
        // The rear end of the van's box, and 1 m more. With Min.Z = -2.5 the point lies 3.5 m
        // behind the van's origin.
        var behind = place + van.Transform.Forward * (van.Get<VehicleObstacle>()!.box.Min.Z - 1);
        var entities = DefaultWorldUtils.EntityManager;
        var person = entities.Query().All<StateComponent, LocalTransform>().ToArray()[0];
        for (var frame = 0; frame < 5 * 50; frame++)
        {
            // He is put back before every step, since he would walk on by himself and clear the
            // way.
            entities.Write<LocalTransform>(person).Position = behind;
            host.Step(PeopleWorld.FrameTime);
        }
        Assert.InRange(Vector3.Distance(place, van.Transform.Position), 0, 0.01f);
        // Once he stands 20 m away, the van has 12 s to set off; 2 to 11 m show that it has left
        // its place but is not far yet.
        entities.Write<LocalTransform>(person).Position = place + new Vector3(0, 0, 20);
        host.StepFor(12);
        Assert.InRange(Vector3.Distance(place, van.Transform.Position), 2, 11);

        // By now it has to be back on its place to within 1 cm, and to have stayed there.
        host.StepFor(34);
        Assert.InRange(Vector3.Distance(place, van.Transform.Position), 0, 0.01f);
    }

    [Fact]
    public void Pedestrians_who_are_scene_objects_also_get_up_from_benches()
    {
        using var host = new Host { Random = new SeededRandom(3), IsRepeatable = true };
        host.Load("square", scene => SquareScene.Fill(scene, NpcRigType.HybridLegacy));
        var watch = new SquareWatch(host);
        // A rest is recorded only when somebody stops sitting, so the first entry already proves
        // that a person has got up.
        for (var second = 0; second < 120 && watch.Rests.Count == 0; second++)
        {
            host.StepFor(1);
            watch.Update();
        }
        Assert.NotEmpty(watch.Rests);
    }
}
