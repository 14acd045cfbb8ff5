/*
 * Checks the services that sit between scene objects and entities: selection by click, routes,
 * path planning, baking and effects. Some tests load a scene and put entities straight into the
 * live world. Others go through Bake, which authors an object, bakes it in a world of its own and
 * copies the result into the live one. The tests then read back entities, transforms or drawn
 * lines, in many cases after advancing the host in fixed steps. The host is the shared state.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Npc;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using Xunit;
using Selected = Streethaul.Sim.Hybrid.EntitySelectionService.EntityType;

namespace Streethaul.Tests.Sim;

public sealed class CommonServicesTest : IDisposable
{
    /// <summary>
    /// xUnit builds a new instance of the class for every test case, so each row of a theory starts
    /// with a fresh host and seed 1.
    /// </summary>
    readonly Host host = new() { Random = new SeededRandom(1), IsRepeatable = true };

    EntityManager Entities => DefaultWorldHolder.Of(host).Entities;

    public void Dispose() => host.Dispose();

    /// <summary>
    /// The author callback fills a child of the sub-scene root, and the whole root is baked. The
    /// prepare callback gets the manager of the baking world, not the live one, and runs before
    /// Bake so that baking finds its entities. Nothing baked shows up in Entities before CopyFrom.
    /// </summary>
    void Bake(Action<SceneObject> author, Action<EntityManager>? prepare = null)
    {
        SceneObject authored = null!;
        host.Load("City", scene =>
        {
            authored = scene.Create("EntitySubScene");
            author(scene.Create("Thing", authored));
        });
        using var baking = new SceneBaking(typeof(InitGroup).Assembly);
        prepare?.Invoke(baking.Entities);
        baking.Bake(authored);
        Entities.CopyFrom(baking.Finish());
    }

    /// <summary>
    /// The car is 2 away from the clicked point and the walker 3. Radius 0 still finds them, so it
    /// does not stand for a search of no size, while 1 ends short of both and -1 finds nothing.
    /// </summary>
    [Theory]
    [InlineData(Selected.Any, 0, "car")]
    [InlineData(Selected.Pedestrian, 0, "walker")]
    [InlineData(Selected.Any, 1, "")]
    [InlineData(Selected.Any, -1, "")]
    public void A_click_into_the_city_finds_the_nearest_car_or_pedestrian(Selected kinds, float radius, string expected)
    {
        EntitySelectionService service = null!;
        host.Load("City", scene => service = scene.Create("Selection").Add<EntitySelectionService>());
        Entity car = Entities.Create(), walker = Entities.Create();
        var cars = new MultiMap<int, CarHashEntityComponent>();
        var people = new MultiMap<int, NpcHashMapSystem.NpcHashEntityComponent>();
        cars.Add(CarHashMapSystem.KeyOf(new(2, 0, 0)), new() { Entity = car, Position = new(2, 0, 0) });
        people.Add(NpcHashMapSystem.KeyOf(new(-3, 0, 0)), new() { Entity = walker, Position = new(-3, 0, 0) });
        cars.Build();
        people.Build();
        Entities.Add(Entities.Create(), new CarHashMapSystem.Singleton { CarHashMap = cars });
        Entities.Add(Entities.Create(), new NpcHashMapSystem.Singleton { NpcMultiHashMap = people });
        var found = service.SelectEntity(Vector3.Zero, kinds, radius);
        Assert.Equal(expected, found == car ? "car" : found == walker ? "walker" : "");
        // The walker comes first although the car is nearer, so callers cannot rely on an order by
        // distance. With nothing in reach the result is null, not an empty list.
        Assert.Equal([walker, car], service.SelectEntities(Vector3.Zero, Selected.Any, 4)!);
        Assert.Null(service.SelectEntities(new(0, 0, 500), Selected.Any, 4));
    }

    /// <summary>The boat takes a second from one point to the other. Its last step is shorter than the others.</summary>
    [Theory]
    [InlineData(4)]
    [InlineData(33)]
    public void A_boat_moves_back_and_forth_between_two_points(float speed)
    {
        Transform hull = null!;
        Bake(o =>
        {
            Transform At(float x)
            {
                var point = o.Scene.Create("Point");
                point.Transform.Position = new(x, 0, 0);
                return point.Transform;
            }
            hull = o.Transform;
            o.Add<SimpleRouteFollowerAuthoring>(f =>
            {
                // A step of 0.02 seconds covers 0.02 * speed, so the distance of 0.994 * speed
                // takes 49.7 steps. At speed 4 that is 3.976 in steps of 0.08, which leaves 0.056
                // for the 50th step.
                f.route = o.Scene.Create("Route").Add<SimpleRoute>(r => r.points = [At(speed * 0.994f), At(0)]);
                f.movementSpeed = speed;
                f.hybridEntity = true;
            });
        });
        for (var second = 1; second <= 4; second++)
        {
            for (var step = 0; step < 50; step++)
                host.Step(0.02f);
            // The boat starts at 0 and heads for the first point, so it is near speed after odd
            // seconds and near 0 after even ones. The tolerance equals five steps of travel.
            Assert.Equal(second % 2 * speed, hull.Position.X, tolerance: speed / 10);
        }
    }

    [Fact]
    public void A_route_can_be_drawn_and_a_character_that_follows_it_copied()
    {
        SimpleRoute route = null!;
        host.Load("City", scene =>
        {
            scene.Create("Eye").Add<Camera>();
            route = scene.Create("Route").Add<SimpleRoute>(r =>
            {
                r.points = [r.Transform, scene.Create("A").Transform, scene.Create("B").Transform];
                r.routeColor = new(1, 0, 0);
            });
        });
        DebugDraw.IsOn = true;
        Assert.Equal(0, CountLines());
        route.showRoute = true;
        // Three points give three lines, because the last point is joined to the first again.
        Assert.Equal(route.points.Length, CountLines());

        var follower = route.Object.Add<SimpleRouteFollowerAuthoring>(f =>
        {
            f.route = route;
            f.movementSpeed = 9;
        });
        follower.Enabled = false;
        var other = route.Object.Scene.Create("Other");
        // The type argument is just the base type, yet a SimpleRouteFollowerAuthoring is added, so
        // the runtime type of the component decides. Copying again onto the same object updates
        // that component instead of adding a second.
        ComponentUtil.CopyComponent<SceneComponent>(follower, other);
        var copy = other.Get<SimpleRouteFollowerAuthoring>()!;
        Assert.Equal((route, 9, false), (copy.route, copy.movementSpeed, copy.Enabled));
        Assert.Same(other, copy.Object);
        follower.movementSpeed = 2;
        Assert.Same(copy, ComponentUtil.CopyComponent<SceneComponent>(follower, other));
        Assert.Equal(2, copy.movementSpeed);

        // Steps the host first so that a change of showRoute takes effect. Two vertices make a
        // line, and the colour separates the route from other lines.
        int CountLines()
        {
            host.Step(0.02f);
            return new PictureTaker().Take(host).Lines.Count(vertex => vertex.Color == new Color(1, 0, 0).ToBytes()) / 2;
        }
    }

    /// <summary>The walls have a narrow gap for people, right ahead, and a wide one for cars, far to the side.</summary>
    [Theory]
    [InlineData("Humanoid", 0, 2)]
    [InlineData("Vehicle", 15, 30)]
    public void A_planned_route_takes_a_gap_that_is_wide_enough(string type, float least, float most)
    {
        var mesh = NavigationMesh.Of(host);
        mesh.Add(WalkableOutline.Rectangle(new(-30, -30), new(30, 30)));
        // With the last vector read as half extents, the left wall covers x from -31 to -1 and the
        // right one from 1 to 15. That leaves a gap of 2 around x = 0 and one of 15 up to the edge
        // of the mesh at 30. The agent crosses from z = -20 to z = 20.
        mesh.SetHole("left", new NavigationHole(new(-16, 0, 0), Quaternion.Identity, new(15, 1, 1)));
        mesh.SetHole("right", new NavigationHole(new(8, 0, 0), Quaternion.Identity, new(7, 1, 1)));
        Bake(o =>
        {
            o.Transform.Position = new(0, 0, -20);
            o.Add<PathAgentAuthoring>(a => a.type = type);
        });
        var world = DefaultWorldHolder.Of(host);
        world.CreateAndAddSystemUnmanaged<PathDestinationSystem>();
        world.CreateAndAddSystemUnmanaged<PathSystem>();
        world.CreateAndAddSystemUnmanaged<PathMeshQuerySystem>();
        world.CreateAndAddSystemUnmanaged<PathPlanSystem>();
        var agent = Assert.Single(Entities.Query().Present<PathAgent>().ToArray());
        host.StepFor(1);
        Entities.Write<PathDestination>(agent).WorldPoint = new(0, 0, 20);
        // The point is written before the destination is enabled, so the path systems do not start
        // on an unset one.
        Entities.SetEnabled<PathDestination>(agent, true);
        host.StepFor(0.1f);
        Assert.False(Entities.IsEnabled<PathProblem>(agent));
        float farthest = 0;
        foreach (var corner in Entities.Buffer<PathBufferElement>(agent))
            farthest = MathF.Max(farthest, corner.Value.X);
        Assert.InRange(farthest, least, most);
    }

    [Theory]
    [InlineData("what is shown", 2, 1)]
    [InlineData("its own size", 3, 5)]
    [InlineData("its hole in the navigation mesh", 4, 6)]
    public void Traffic_takes_the_size_of_an_obstacle_from(string source, float width, float length)
    {
        Bake(o =>
        {
            var obstacle = o.Add<ObstacleAuthoring>(static a => a.trafficObstacle = true);
            if (source == "its own size")
                obstacle.size = new(3, 1, 5);
            if (source == "its hole in the navigation mesh")
            {
                // The hole grows with its object: (2, 0.5, 3) times the scale of 2 gives (4, 1,
                // 6).
                o.Transform.LocalScale = new(2);
                obstacle.navMeshObstacle = o.Add<NavigationObstacle>(static hole => hole.Size = new(2, 0.5f, 3));
            }
            // The mesh is there in all rows, so the other two also show that an explicit size or
            // hole wins over it.
            o.Add<MeshRenderer>(r => r.Mesh = new Mesh { Bounds = new Bounds(Vector3.Zero, new(2, 1, 1)) });
        });
        var crate = Entities.Query().All<ObstacleTag>().Single();
        Assert.Equal(new Vector3(width, 1, length) / 2, Entities.Read<BoundsComponent>(crate).Extents);
        Assert.True(Entities.Has<CarTag>(crate) && Entities.Has<TrafficCustomRaycastTargetTag>(crate));
    }

    [Theory]
    [InlineData(true, PedestrianNodeType.Trigger)]
    [InlineData(false, PedestrianNodeType.Default)]
    public void Trigger_nodes_are_only_baked_if_the_city_has_listeners(bool hasListeners, PedestrianNodeType expected)
    {
        Entity node = default;
        Bake(static _ => { }, baked =>
        {
            node = baked.Create(ComponentType.Of<TriggerNodeValidationTag>());
            baked.Add(node, new NodeSettingsComponent { NodeType = PedestrianNodeType.Trigger });
            baked.Add(node, new EntityIDBakingData { Value = 7 });
            baked.Add(baked.Create(), new TriggerNodeConfigReference { Config = new() { IsActivated = hasListeners } });
            baked.Add(baked.Create(), new EntityBindingConfigReference { Config = new() { IsAvailable = hasListeners } });
        });
        // The node is looked up by query because the handle in node belongs to the baking world.
        var live = Entities.Query().All<NodeSettingsComponent>().Single();
        Assert.Equal((expected, hasListeners), (Entities.Read<NodeSettingsComponent>(live).NodeType, Entities.Has<EntityID>(live)));
        if (hasListeners)
            Assert.Equal(7, Entities.Read<EntityID>(live).Value);
    }

    [Fact]
    public void An_effect_follows_its_car_and_ends_with_it()
    {
        VFXBehaviour smoke = null!;
        host.Load("City", scene => smoke = scene.Create("Smoke").Add<Particles>().Object.Add<VFXBehaviour>());
        var car = Entities.Create();
        Entities.Add(car, new LocalToWorld { Value = Matrix4x4.CreateTranslation(5, 0, 0) });
        smoke.Play(car, duration: 100, offset: new(0, 1, 2));
        host.Step(0.02f);
        // The car's 5 and the offset's 2 arrive in x and z, but the height stays 0 in spite of the
        // offset's 1.
        Assert.Equal(new(5, 0, 2), smoke.Transform.Position);
        Entities.Destroy(car);
        host.Step(0.02f);
        Assert.True(smoke.IsDestroyed);

        host.Load("Later", scene => smoke = scene.Create("Spark").Add<Particles>(p => p.Lifetime = 1.5f).Object.Add<VFXBehaviour>());
        smoke.PlayOneShot(new(1, 2, 3));
        // The lifetime is 1.5 seconds: after 14 steps the effect is at 1.4 and still there, and
        // three more take it to 1.7.
        for (var i = 0; i < 14; i++)
            host.Step(0.1f);
        Assert.Equal((new(1, 2, 3), false), (smoke.Transform.Position, smoke.IsDestroyed));
        for (var i = 0; i < 3; i++)
            host.Step(0.1f);
        Assert.True(smoke.IsDestroyed);
    }

    [Fact]
    public void An_effect_on_a_car_that_is_deactivated_returns_to_the_pool()
    {
        SceneObject car = null!;
        host.Load("City", scene =>
        {
            scene.Create("Pools").Add<PoolManager>();
            car = scene.Create("Car");
        });
        host.Step(0.02f);
        var template = new Template("Smoke", static o => o.Add<Particles>().Object.Add<VFXBehaviour>());
        var smoke = ObjectPoolHelper.Clone(template)!;
        smoke.Get<VFXBehaviour>()!.Play(car.Transform, duration: 100, offset: default);
        host.Step(0.02f);
        car.SetActive(false);
        host.Step(0.02f);
        // Getting the same object from the pool proves that it was returned and not destroyed. It
        // must also have left the car, or it would stay hidden under an inactive parent.
        Assert.Equal((smoke, false), (ObjectPoolHelper.Clone(template)!, smoke.Transform.Parent == car.Transform));
    }
}
