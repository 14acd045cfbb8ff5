/*
 * Checks how pedestrians get past parked cars, and how they follow and finish their paths. The
 * larger tests start a TestTownScene with AddPavement as its roads and, where a navigation mesh is
 * wanted, call AddMesh before Start. Then they place cars with Park and count with Watch how often
 * people pass the middle of the pavement. The smaller ones build a PeopleWorld with one person and
 * only the systems they need. The static Entities belongs to the town, so tests with a PeopleWorld
 * must use that world's own entities instead.
 */
using System.Numerics;
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Npc;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>
/// A pavement of 12 by 50 m, on which pedestrians walk back and forth between its ends, until a car is parked across it.
/// </summary>
public class PathsRoundCarsTest
{
    /// <summary>
    /// The pavement covers x from 54 to 66 and z from 25 to 75, so the car at z = 50 stands halfway
    /// between the two end nodes.
    /// </summary>
    const float HalfWidth = 6, Start = 25, Length = 50, CarAt = 50, PavementAt = 60; // metres
    static readonly Vector3 carPlace = new(PavementAt, 0, CarAt), carSize = new(2, 1.5f, 4.4f);
    /// <summary>
    /// The car's long side lies almost across the pavement. With its slant it covers about 4.7 of
    /// the 12 m, which leaves room to pass on both sides.
    /// </summary>
    static readonly Quaternion carTurn = Rotations.Yaw(80);

    static EntityManager Entities => TestTownScene.Entities;

    [Theory]
    [InlineData(ObstacleAvoidanceType.SimpleNavMesh, NpcNavigationType.Temp)]
    [InlineData(ObstacleAvoidanceType.SimpleNavMesh, NpcNavigationType.Persist)]
    [InlineData(ObstacleAvoidanceType.LocalAvoidance, NpcNavigationType.Temp)]
    [InlineData(ObstacleAvoidanceType.CrowdAvoidance, NpcNavigationType.Temp)]
    [InlineData(ObstacleAvoidanceType.CrowdAvoidanceNavMesh, NpcNavigationType.Temp)]
    public void Pedestrians_walk_round_a_parked_car_and_straight_on_once_it_has_left(
        ObstacleAvoidanceType avoidance,
        NpcNavigationType navigation)
    {
        var town = new TestTownScene
        {
            Cars = 0,
            People = 150,
            Avoidance = avoidance,
            Navigation = navigation,
            Crowd = CrowdValues.Avoidance,
            Roads = AddPavement,
        };
        AddMesh(town);
        town.Start(1);
        // The scene also holds people on the roads of LitCross, who never come past the car and
        // would spoil the counts.
        var people = Array.FindAll(Entities.Query().All<PedestrianMovementSettings>().ToArray(), IsOnPavement);
        Assert.Equal([], town.Host.LogLines.Errors);
        Assert.NotEmpty(people);

        // The car appears at once, so it has to wait until nobody is within 4 m, or it would be
        // put on top of someone.
        while (people.Any(person => Vector3.Distance(PlaceOf(person), carPlace) < 4))
            town.Host.Step(0.02f);
        var car = Park(carPlace);
        var passed = Watch(town, people, 90, out _, out var nearest);
        Assert.Equal([], town.Host.LogLines.Errors);
        Assert.True(nearest > 0, "A pedestrian walks through the car.");
        // At least one pass shows that nobody is stuck before the car, and the upper limit that
        // nobody runs to and fro across its line.
        Assert.All(people, person => Assert.InRange(passed[person], 1, 4));

        Entities.Destroy(car);
        // These 20 s aren't judged: people who are still on a detour get time to return to the
        // straight line, and the navigation mesh to close the gap.
        Watch(town, people, 20, out _, out _);
        passed = Watch(town, people, 60, out var widest, out _);
        Assert.All(people, person => Assert.InRange(passed[person], 1, 3));
        // The car reached about 2.3 m to each side, so someone who still walked round its empty
        // place would pass farther out than 2 m.
        Assert.InRange(widest, 0, 2);
    }

    /// <summary>
    /// The pedestrian used to cut the corners so sharply that he touched any car that rolled a little. Then he trod on the spot beside it.
    /// </summary>
    [Fact]
    public void A_pedestrian_right_before_a_car_walks_round_it_at_some_distance()
    {
        var town = new TestTownScene { Cars = 0, People = 150, Avoidance = ObstacleAvoidanceType.SimpleNavMesh, Roads = AddPavement };
        AddMesh(town);
        town.Start(1);
        Park(carPlace);
        // The car is cut out of the mesh only after it has stood for half a second, so 5 s pass
        // before anyone is put beside it.
        for (var frame = 0; frame < 5 * 50; frame++)
            town.Host.Step(0.02f);
        // He must still be more than 5 m before the car and be heading for a point beyond it, so
        // that moving him doesn't reverse his way.
        var person = Entities.Query().All<PedestrianMovementSettings>().ToArray().First(one =>
            IsOnPavement(one) && PlaceOf(one).Z < CarAt - 5 && Entities.Read<DestinationComponent>(one).Value.Z > CarAt);
        // Half the car's width plus 0.8 m gives 1.8 m. He is moved to z = 48.2 and has to reach z
        // = 51.8 on the other side.
        var beside = new Vector3(0, 0, carSize.X / 2 + 0.8f);
        Entities.Write<LocalTransform>(person).Position = carPlace - beside;
        Entities.Write<DestinationComponent>(person).Value = carPlace + beside;
        for (var frame = 0; frame < 10 * 50 && !HasPassed(); frame++)
        {
            town.Host.Step(0.02f);
            // Checked in each frame: he may neither brush against the car nor swing out far.
            Assert.InRange(DistanceToCar(PlaceOf(person)), 0.4f, 2);
        }
        Assert.True(HasPassed());

        // Passing counts from 0.3 m before the target, here z = 51.5, so he needn't reach the
        // exact point.
        bool HasPassed() => PlaceOf(person).Z > (carPlace + beside).Z - 0.3f;
    }

    /// <summary>Some cars aren't cut out of the navigation mesh, for example those of the player and the police.</summary>
    [Fact]
    public void Pedestrians_turn_back_from_a_node_that_is_covered_by_a_car()
    {
        var town = new TestTownScene { Cars = 0, People = 150, Avoidance = ObstacleAvoidanceType.SimpleNavMesh, Roads = AddPavement };
        AddMesh(town);
        town.Start(1);
        var people = Array.FindAll(Entities.Query().All<PedestrianMovementSettings>().ToArray(), IsOnPavement);
        // The car stands on the far end node at z = 75. The tag is removed before the next step,
        // so the car isn't cut out of the mesh and paths still lead to the covered node.
        Entities.Remove<NavMeshObstacleLoadTag>(Park(new Vector3(PavementAt, 0, Start + Length)));
        var passed = Watch(town, people, 120, out _, out _);
        // Someone who stayed at the covered end would pass the middle once at most. A second pass
        // proves that he has turned back.
        Assert.All(people, person => Assert.InRange(passed[person], 2, 4));
    }

    [Fact]
    public void A_pedestrian_who_is_touched_by_a_second_car_on_the_way_round_the_first_gets_free()
    {
        var town = new TestTownScene { Cars = 0, People = 100, Avoidance = ObstacleAvoidanceType.LocalAvoidance, Roads = AddPavement };
        town.Start(1);
        var people = Array.FindAll(Entities.Query().All<PedestrianMovementSettings>().ToArray(), IsOnPavement);
        Park(carPlace);
        var walker = Entity.Null;
        // Waits up to 60 s for the first person who is led round the parked car. Array.Find
        // returns the default entity if there is none yet, and then the loop goes on.
        for (var frame = 0; frame < 3000 && walker == Entity.Null; frame++)
        {
            town.Host.Step(0.02f);
            walker = Array.Find(people, Entities.IsEnabled<PathLocalAvoidanceEnabledTag>);
        }

        var touched = PlaceOf(walker);
        // The second car's middle is 2.2 + 0.1 m to his right. That is half its length and a
        // little more, so its end touches him instead of covering him.
        var beside = Entities.Read<LocalTransform>(walker).Forward.RightOnGround() * (carSize.Z / 2 + 0.1f);
        var other = Park(touched + beside);
        town.Host.Step(0.02f);
        town.Host.Step(0.02f);
        Assert.True(Entities.IsEnabled<HasCollisionTag>(walker));
        for (var frame = 0; frame < 500; frame++)
            town.Host.Step(0.02f);
        Assert.False(Entities.IsEnabled<HasCollisionTag>(walker));
        Assert.False(Entities.Has<AntistuckDestinationComponent>(walker));
        // Being free of the collision isn't enough; he must also have walked on, at least 5 m in
        // the 10 s.
        Assert.InRange(Vector3.Distance(touched, PlaceOf(walker)), 5, 20);
        Assert.Equal([], town.Host.LogLines.Errors);
    }

    /// <summary>In a long game more pedestrians are spawned than there are queries of the navigation mesh.</summary>
    [Fact]
    public void Removed_pedestrians_return_their_query_of_the_navigation_mesh()
    {
        var town = new TestTownScene
        {
            Cars = 0,
            People = 100,
            Avoidance = ObstacleAvoidanceType.CrowdAvoidanceNavMesh,
            Crowd = CrowdValues.Avoidance,
            Roads = AddPavement,
        };
        town.Start(1);
        // The collection is fetched once and read again after the removal, so it has to be the one
        // that the system itself fills.
        var free = Entities.Singleton<NavMeshQueryHolderSystem.Singleton>().FreeIndices;
        // Of 1000 queries, 80 to 200 must be in use. This shows that people have really taken some
        // before their return is checked.
        Assert.InRange(free.Count, 800, 920);

        // With the player 2 km away, the pedestrians around his former place are removed during
        // the next 5 s.
        town.Player.Position = new Vector3(2000, 0, 0);
        for (var frame = 0; frame < 250; frame++)
            town.Host.Step(0.02f);

        // Both counts are needed: the first finds an index that was never returned, the second one
        // that was returned twice.
        Assert.Equal(1000, free.Distinct().Count());
        Assert.Equal(1000, free.Count);
    }

    /// <param name="width">Width of the node in metres.</param>
    [Theory]
    [InlineData(5, true)]
    [InlineData(0.5f, false)]
    public void A_pedestrian_whose_target_is_under_a_car_chooses_another_point_of_the_node_or_turns_back(float width, bool hasRoom)
    {
        using var world = new PeopleWorld(isCrowd: false);
        var entities = world.Entities;
        world.Add(new ObstacleAvoidanceSettingsReference { SettingsReference = new() { CheckTargetAvailability = true } });
        world.Create<LocalAvoidanceObstacleSystem>();
        var node = entities.Create();
        entities.Add(
            node,
            new NodeSettingsComponent { HasMovementRandomOffset = true, NodeShapeType = NodeShapeType.Circle, MaxPathWidth = width });
        entities.Add(node, new LocalToWorld { Value = Matrix4x4.CreateTranslation(carPlace) });
        var car = world.AddVehicle(carPlace, Vector3.UnitX, carSize);
        var start = carPlace - new Vector3(0, 0, 9);
        // At speed 0 he stays 9 m before the car, so a changed destination comes from the new
        // choice of target and not from walking.
        var person = world.AddPerson(start, carPlace, speed: 0);
        entities.Add(person, ComponentType.Of<LocalAvoidanceAgentTag>(), ComponentType.Of<DynamicBuffer<PathPointAvoidanceElement>>());
        entities.AddDisabled<PathLocalAvoidanceEnabledTag>(person);
        entities.AddDisabled<EnabledNavigationTag>(person);
        world.Step(PeopleWorld.FrameTime);

        entities.Write<DestinationComponent>(person).DestinationNode = node;
        // Names the car as the obstacle in his way; the enabled tag below then requests a new
        // target in the next step.
        entities.Write<NavAgentComponent>(person).ObstacleEntity = car;
        entities.SetEnabled<UpdateNavTargetTag>(person, true);
        world.Step(PeopleWorld.FrameTime);
        var target = entities.Read<DestinationComponent>(person).Value;
        var beside = Vector3.Abs(target - carPlace);
        // The car points along X here, so its length of 4.4 m counts along X and its width of 2 m
        // along Z. A target is clear if it is beyond 2.2 m in X or 1 m in Z.
        Assert.True(beside.X > carSize.Z / 2 || beside.Z > carSize.X / 2, $"{target} lies under the car");
        // A node of 0.5 m has no point outside the car, so he is sent back to where he came from,
        // which is exactly start. The wide node offers a point beside the car, and a path round it
        // is switched on.
        Assert.Equal(hasRoom, target != start);
        Assert.Equal(hasRoom, entities.IsEnabled<PathLocalAvoidanceEnabledTag>(person));
    }

    /// <summary>In a yard with its gate at the back, people used to turn back after two metres, again and again.</summary>
    [Fact]
    public void A_pedestrian_whose_path_first_leads_away_from_his_node_does_not_pause()
    {
        using var world = new PeopleWorld(isCrowd: false);
        var person = world.AddPerson(default, new(0, 0, 20));
        world.Entities.Add(person, ComponentType.Of<NavAgentTag>(), ComponentType.Of<EnabledNavigationTag>());
        world.Step(0.1f);
        // The test plays the part of the navigation and sets the corners itself. The first takes
        // him from 20 m to 26 m away from his node, which must not be mistaken for a lack of
        // progress.
        foreach (var corner in (Vector3[])[new(0, 0, -6), new(3, 0, -6), new(3, 0, 6)])
        {
            world.Entities.Write<NavAgentSteeringComponent>(person) = new() { SteeringTarget = 1, SteeringTargetValue = corner };
            // A corner counts as reached within 0.3 m, or is given up after 500 frames. The check
            // of Z after the loop finds out whether he got to the last one.
            for (var frame = 0; frame < 10 * 50 && Vector3.Distance(world.PlaceOf(person), corner) > 0.3f; frame++)
            {
                world.Step(PeopleWorld.FrameTime);
                Assert.False(world.Entities.Read<WalkProgress>(person).Pauses);
            }
        }
        Assert.InRange(world.PlaceOf(person).Z, 5.5f, 6);
    }

    /// <summary>They used to climb down, and walked on below it.</summary>
    [Fact]
    public void Pedestrians_stay_on_a_footbridge_above_the_mesh()
    {
        const float height = 4;
        var town = new TestTownScene
        {
            Cars = 0,
            People = 150,
            Avoidance = ObstacleAvoidanceType.SimpleNavMesh,
            Navigation = NpcNavigationType.Persist,
            Roads = static root => AddPavement(root, height),
        };
        AddMesh(town);
        town.Start(1);
        town.Host.StepFor(5);
        var people = Array.FindAll(Entities.Query().All<PedestrianMovementSettings>().ToArray(), IsOnPavement);
        Assert.NotEmpty(people);
        // The mesh lies at a height of 0.1 m, so anyone who was pulled onto it would be almost 4 m
        // too low.
        Assert.All(people, static person => Assert.Equal(height, PlaceOf(person).Y, 0.1f));
    }

    /// <summary>Two pedestrians used to circle round the end of their paths for ever, because it lay below them.</summary>
    [Theory]
    [InlineData(0.25f, 0.4f, true)]
    [InlineData(0.25f, 5, false)]
    [InlineData(0.35f, 0, false)]
    public void A_pedestrian_reaches_the_end_of_his_path_a_little_above_it_but_not_on_a_bridge(float beside, float above, bool isReached)
    {
        // Distance along the ground and height must be judged apart. In the first case he is 0.47
        // m from the end in space and has reached it, while in the third 0.35 m along the ground
        // is too far. The second case is as close on the ground as the first, but 5 m above it.
        using var world = new PeopleWorld(isCrowd: false);
        var entities = world.Entities;
        world.Add(new NavAgentConfigReference { Config = new NavAgentConfig() });
        world.Create<NavAgentNavigationSystem>();
        var person = world.AddPerson(carPlace + new Vector3(beside, above, 0), carPlace, speed: 0);
        entities.Add(person, ComponentType.Of<NavAgentTag>(), ComponentType.Of<EnabledNavigationTag>());
        entities.AddDisabled<AchievedNavTargetTag>(person);
        entities.AddDisabled<PathPlanning>(person);
        entities.AddDisabled<PathProblem>(person);
        entities.Add(person, ComponentType.Of<DynamicBuffer<PathBufferElement>>());
        // The path has a single point, so its end is the next point, and one step is enough to
        // decide.
        entities.Buffer<PathBufferElement>(person).Add(carPlace);
        world.Step(PeopleWorld.FrameTime);
        Assert.Equal(isReached, entities.IsEnabled<AchievedNavTargetTag>(person));
    }

    /// <summary>
    /// The mesh reaches 2 m beyond both end nodes, from z = 23 to 77, so that they don't lie on its
    /// edge. It is added before the town starts, so that the first paths can use it.
    /// </summary>
    static void AddMesh(TestTownScene town)
    {
        var corner = new Vector2(PavementAt - HalfWidth, Start - 2);
        NavigationMesh.Of(town.Host).Add(WalkableOutline.Rectangle(corner, corner + new Vector2(2 * HalfWidth, Length + 4), height: 0.1f));
    }

    static void AddPavement(SceneObject root) => AddPavement(root, height: 0);

    /// <summary>
    /// The two end nodes are created and connected first and baked afterwards, so that the
    /// connection exists when they are baked.
    /// </summary>
    static void AddPavement(SceneObject root, float height)
    {
        _ = new LitCross(root);
        PedestrianNode AddNode(float z) =>
            PedestrianNodeUtils.InstantiateTemplate(
                root.Scene,
                PedestrianNodeUtils.NodeTemplate,
                new Vector3(PavementAt, height, z),
                root.Transform);
        var one = AddNode(Start);
        var other = AddNode(Start + Length);
        one.AddConnection(other);
        one.Bake();
        other.Bake();
    }

    /// <summary>
    /// Creates a car from the bare components that avoidance and the mesh need, always turned by
    /// carTurn. It is cut out of the mesh once it has stood still for 0.5 s, so a caller has to
    /// step the town before paths lead round it.
    /// </summary>
    static Entity Park(Vector3 place)
    {
        var car = Entities.Create(ComponentType.Of<CarTag>(), ComponentType.Of<LocalToWorld>(), ComponentType.Of<NavMeshObstacleLoadTag>());
        Entities.Add(car, LocalTransform.At(place, carTurn));
        Entities.Add(car, new BoundsComponent { Size = carSize });
        Entities.Add(
            car,
            new NavMeshObstacleData
            {
                Size = carSize,
                Carve = true,
                CarveOnlyStationary = true,
                TimeToStationary = 0.5f,
                MoveThreshold = 0.1f
            });
        return car;
    }

    /// <summary>Counts how often each pedestrian passes the car's position.</summary>
    /// <param name="widest">The largest distance from the straight line when pedestrians pass the car's position.</param>
    /// <param name="nearest">The smallest distance to the car after the first seconds; negative inside the car.</param>
    static Dictionary<Entity, int> Watch(TestTownScene town, Entity[] people, float seconds, out float widest, out float nearest)
    {
        // All the people must stay alive during the watch, because their places are read in every
        // frame.
        var passed = people.ToDictionary(person => person, _ => 0);
        var before = people.ToDictionary(person => person, PlaceOf);
        widest = 0;
        nearest = float.MaxValue;
        for (var frame = 0; frame < seconds * 50; frame++)
        {
            town.Host.Step(0.02f);
            foreach (var person in people)
            {
                var place = PlaceOf(person);
                // A pass is a change of side between two frames, in either direction: from z =
                // 49.98 to 50.01 counts once. Someone who turns round before the line isn't
                // counted.
                if (before[person].Z < CarAt != place.Z < CarAt)
                {
                    passed[person]++;
                    widest = MathF.Max(widest, MathF.Abs(place.X - PavementAt));
                }
                before[person] = place;
                // The first 200 frames, or 4 s, don't count for nearest, as people need time to
                // react to a new car. Passes are counted from the start.
                if (frame < 200)
                    continue;
                nearest = MathF.Min(nearest, DistanceToCar(place));
            }
        }
        return passed;
    }

    /// <summary>Returns a negative distance for a place inside the car.</summary>
    static float DistanceToCar(Vector3 place)
    {
        // Turns the place into the car's own axes and subtracts half its size. For a point 1.8 m
        // before the middle along z, this gives about 0.77 in X and -1.89 in Z, so the distance is
        // 0.77. Diagonally off a corner, the larger value is less than the true distance. The
        // height is ignored, and so is whether a car stands at carPlace.
        var offset = Vector3.Abs(Vector3.Transform(place - carPlace, Quaternion.Conjugate(carTurn))) - carSize / 2;
        return MathF.Max(offset.X, offset.Z);
    }

    /// <summary>
    /// Accepts x between 54 and 66 and z above 23. There is no upper limit for z.
    /// </summary>
    static bool IsOnPavement(Entity person) => MathF.Abs(PlaceOf(person).X - PavementAt) < HalfWidth && PlaceOf(person).Z > Start - 2;

    static Vector3 PlaceOf(Entity person) => Entities.Read<LocalTransform>(person).Position;
}
