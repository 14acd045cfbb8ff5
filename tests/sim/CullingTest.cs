/*
 * Runs the culling of entities on small worlds and compares the resulting CullState with one
 * worked out by hand. Most tests put a config entity into the shared world through Launch, add
 * cull points and entities, update the world by one frame and read the state back with
 * AssertState. Launch comes before the first update, since the config reaches the system there.
 * The tests at the end cover the settings classes, baking and the physics, and use a Host or a
 * SceneBaking of their own where they need scenes.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Culling;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>
/// xUnit makes a new instance for each test and for each InlineData row, so every case starts with
/// an empty world, and Dispose releases it afterwards. That is why a test may launch a config
/// without clearing one from another test.
/// </summary>
public sealed class CullingTest : IDisposable
{
    /// <summary>
    /// The entity package and the simulation are named as two assemblies, the second by way of
    /// InitGroup, which lies in the simulation's namespace.
    /// </summary>
    readonly EntityWorld world = new(typeof(EntityWorld).Assembly, typeof(InitGroup).Assembly);

    EntityManager Entities => world.Entities;

    /// <summary>
    /// Limits of 10, 15 and 20 metres. The threshold's square is 21, so that the squares of all distances are whole numbers.
    /// </summary>
    static readonly CullConfig config = new() { visibleDistance = 10, preinitDistance = 15, maxDistance = 20, threshold = MathF.Sqrt(21) };

    public void Dispose() => world.Dispose();

    /// <summary>
    /// The limits are 100 and 400 in squared metres, and 21 is added to both only while the entity
    /// is in view. So 120 is still in view after InViewOfCamera, but 121 is not; 420 is close, but
    /// 421 is culled. An entity that is merely close has no such margin and is culled at exactly
    /// 400.
    /// </summary>
    [Theory]
    [InlineData(99, CullState.CloseToCamera, CullState.InViewOfCamera)]
    [InlineData(100, CullState.CloseToCamera, CullState.CloseToCamera)]
    [InlineData(120, CullState.InViewOfCamera, CullState.InViewOfCamera)]
    [InlineData(121, CullState.InViewOfCamera, CullState.CloseToCamera)]
    [InlineData(420, CullState.InViewOfCamera, CullState.CloseToCamera)]
    [InlineData(421, CullState.InViewOfCamera, CullState.Culled)]
    [InlineData(400, CullState.CloseToCamera, CullState.Culled)]
    [InlineData(150, CullState.Uninitialized, CullState.CloseToCamera)]
    public void An_entity_in_view_stays_in_view_a_little_beyond_the_limit(float distanceSQ, CullState before, CullState after)
    {
        Launch(config);
        AddPoint(Vector3.Zero);
        // The first place has to produce the state named by `before`: 1 metre is in view, and 18
        // metres gives 324, which lies between 100 and 400. For Uninitialized the entity starts at
        // the tested distance at once, so its first check already runs without the margin.
        var entity = AddEntity(CullStateList.Default, new Vector3(0, 0, before switch
        {
            CullState.InViewOfCamera => 1,
            CullState.CloseToCamera => 18,
            _ => MathF.Sqrt(distanceSQ),
        }));
        world.Update(0.02f);
        // Uninitialized can't be asserted here, as the update has just replaced it with a real
        // state.
        if (before != CullState.Uninitialized)
            AssertState(before, entity);
        // A plain square root could be rounded down, and its square would then fall just below a
        // limit such as 421 and give the wrong state.
        Entities.Write<LocalTransform>(entity).Position = new Vector3(0, 0, RootAbove(distanceSQ));
        world.Update(0.02f);
        AssertState(after, entity);
    }

    [Theory]
    [InlineData(CullMethod.CalculateDistance)]
    [InlineData(CullMethod.MultiplayerCalculateDistance)]
    public void Entities_that_need_preparation_have_a_distance_range_for_it(CullMethod method)
    {
        // With these limits an entity is prepared between 10 and 15 metres and is merely close
        // between 15 and 20.
        Launch(new CullConfig { cullMethod = method, visibleDistance = 10, preinitDistance = 15, maxDistance = 20 });
        AddPoint(Vector3.Zero);
        var entity = AddEntity(CullStateList.PreInit, Vector3.Zero);
        // One entity goes through all the distances, so each step starts from the state of the one
        // before. The 12 metres come twice: first for an entity that was never checked, and at the
        // end for one that was culled.
        foreach (var (distance, state) in new[]
            {
                (12, CullState.PreInitInCamera), (17, CullState.CloseToCamera),
                (5, CullState.InViewOfCamera), (30, CullState.Culled), (12, CullState.PreInitInCamera)
            })
        {
            Entities.Write<LocalTransform>(entity).Position = new Vector3(distance, 0, 0);
            world.Update(0.02f);
            AssertState(state, entity);
        }
    }

    /// <summary>Standing entities aren't checked in every frame, but must still change their state in the right frame.</summary>
    [Fact]
    public void A_standing_entity_changes_state_in_the_frame_in_which_the_player_comes_near()
    {
        Launch(config);
        var player = AddPoint(Vector3.Zero);
        // The fixed seed gives the same crowd and the same jumps in each run, so a failure can be
        // repeated.
        Random random = new(1);
        var crowd = Enumerable.Range(0, 300)
            .Select(_ => AddEntity(CullStateList.Default, new Vector3(random.Next(-60, 60), 0, random.Next(-60, 60)))).ToArray();
        // The test keeps its own state for each entity, because the margin depends on the state of
        // the frame before. No entity starts as in view, so the first frame is worked out without
        // a margin.
        var states = crowd.Select(_ => CullState.Uninitialized).ToArray();
        for (var frame = 0; frame < 600; frame++)
        {
            // The player walks, stands for a while, and is sometimes moved far away. Now and then an entity of the crowd moves too.
            ref var place = ref Entities.Write<LocalTransform>(player).Position;
            // The player takes steps of about 0.32 metres in 70 of every 100 frames. The other 30
            // let the test see that nothing changes, or is missed, while he stands.
            if (frame % 100 < 70)
                place += new Vector3(0.3f, 0, 0.1f);
            if (frame % 150 == 149)
                place = new Vector3(random.Next(-60, 60), 0, random.Next(-60, 60));
            // `place` refers to the component itself, so the value is copied to keep the position
            // that this update works with.
            var center = place;
            if (frame % 40 == 39)
                Entities.Write<LocalTransform>(crowd[random.Next(crowd.Length)]).Position += new Vector3(5, 0, 0);
            world.Update(0.02f);
            for (var i = 0; i < crowd.Length; i++)
            {
                // This is the rule under test in its plainest form, without skipping any entity.
                // At a squared distance of 110, one that was in view gets 110 - 21 = 89 and stays
                // in view, while one that was close stays close. At 410 the first gets 389 and is
                // only close, the other is culled.
                var distanceSQ = Vector3.DistanceSquared(center, Entities.Read<LocalTransform>(crowd[i]).Position)
                    - (states[i] == CullState.InViewOfCamera ? 21 : 0);
                states[i] = distanceSQ < 100 ? CullState.InViewOfCamera : distanceSQ < 400 ? CullState.CloseToCamera : CullState.Culled;
            }
            // Comparing the whole crowd in every frame also catches a change that comes a single
            // frame late.
            Assert.Equal(states, crowd.Select(entity => Entities.Read<CullStateComponent>(entity).State));
        }
    }

    /// <summary>
    /// The limit for culling is larger for an entity that is in view, and after the jump this one still counts as in view for one frame.
    /// </summary>
    [Fact]
    public void A_standing_entity_just_beyond_the_limit_is_culled_when_the_player_has_jumped_away()
    {
        Launch(config);
        var player = AddPoint(Vector3.Zero);
        var entity = AddEntity(CullStateList.Default, new Vector3(0, 0, 5));
        // Several frames pass without movement, so that the entity counts as standing before the
        // player jumps.
        for (var frame = 0; frame < 3; frame++)
            world.Update(0.02f);
        AssertState(CullState.InViewOfCamera, entity);
        // The distance becomes 20.2 metres, or 408.04 squared. With the margin that is 387.04,
        // below 400, so the first frame gives close. In the second the margin no longer applies,
        // 408.04 is above 400, and the entity must be culled although nothing has moved since.
        Entities.Write<LocalTransform>(player).Position = new Vector3(0, 0, 25.2f);
        world.Update(0.02f);
        AssertState(CullState.CloseToCamera, entity);
        world.Update(0.02f);
        AssertState(CullState.Culled, entity);
    }

    /// <summary>The second player stands far away, and entities around him are in view too.</summary>
    [Fact]
    public void The_nearest_of_several_players_decides()
    {
        Launch(new CullConfig { cullMethod = CullMethod.MultiplayerCalculateDistance });
        AddPoint(Vector3.Zero);
        AddPoint(new Vector3(500, 0, 0));
        // Seen from the first player alone, 460 and 510 would be culled like 250. They are 40 and
        // 10 metres from the second player, who therefore decides their state.
        var entities = new[] { 10, 60, 250, 460, 510 }.Select(x => AddEntity(CullStateList.Default, new Vector3(x, 0, 0))).ToArray();
        world.Update(0.02f);
        Assert.Equal(
            [CullState.InViewOfCamera, CullState.CloseToCamera, CullState.Culled, CullState.CloseToCamera, CullState.InViewOfCamera],
            entities.Select(entity => Entities.Read<CullStateComponent>(entity).State));
    }

    [Fact]
    public void An_entity_can_have_its_own_distances_and_can_be_excluded_from_culling()
    {
        // Both entities exist before the launch here, unlike in the other tests, so the system
        // must also pick up what was there already.
        var wide = AddEntity(CullStateList.Default, new Vector3(300, 0, 0));
        // The limits are given as squares. At 300 metres the entity has 90000 against its own
        // 160000 and is in view, while the launched config would cull it from 20 metres on.
        Entities.Add(wide, new CullSharedConfig { VisibleDistanceSQ = 400 * 400, MaxDistanceSQ = 500 * 500 });
        var frozen = AddEntity(CullStateList.Default, Vector3.Zero);
        Launch(config);
        AddPoint(Vector3.Zero);
        world.Update(0.02f);
        AssertState(CullState.InViewOfCamera, wide);
        AssertState(CullState.InViewOfCamera, frozen);

        // Disabling the component keeps its value. The entity is then moved 1000 metres away, and
        // both the state and its tag must stay as they were.
        Entities.SetEnabled<CullStateComponent>(frozen, false);
        Entities.Write<LocalTransform>(frozen).Position = new Vector3(1000, 0, 0);
        world.Update(0.02f);
        AssertState(CullState.InViewOfCamera, frozen);
    }

    /// <summary>The camera looks north from the cull point. Nothing behind the camera is in view, however near it is.</summary>
    [Theory]
    [InlineData(CullMethod.CameraView)]
    [InlineData(CullMethod.MultiplayerCameraView)]
    public void Only_what_the_camera_sees_is_in_view(CullMethod method)
    {
        using var host = new Host();
        var scene = host.Load("Street", static scene => scene.Create("Eye").Add<Camera>());
        host.Step(0.02f);
        Launch(new CullConfig { cullMethod = method, threshold = 0 });
        var point = AddPoint(Vector3.Zero);
        if (method == CullMethod.MultiplayerCameraView)
        {
            // In the multiplayer mode the camera belongs to the cull point, so the point gets the
            // reference to it and the component for its data before the first update.
            Entities.Add(point, new CameraDataRef { CameraRef = Camera.Main });
            Entities.Add<CameraData>(point);
        }
        // The entities differ in one respect each. The one beside the camera lies almost at a
        // right angle to the view, at 25 to the side and 1 ahead. The last is straight ahead, but
        // too far away.
        var ahead = AddEntity(CullStateList.Default, new Vector3(0, 0, 20));
        var farAhead = AddEntity(CullStateList.PreInit, new Vector3(0, 0, 30));
        var behind = AddEntity(CullStateList.Default, new Vector3(0, 0, -20));
        var beside = AddEntity(CullStateList.Default, new Vector3(25, 0, 1));
        var gone = AddEntity(CullStateList.Default, new Vector3(0, 0, 70));
        world.Update(0.02f);
        AssertState(CullState.InViewOfCamera, ahead);
        AssertState(CullState.PreInitInCamera, farAhead);
        AssertState(CullState.CloseToCamera, behind);
        AssertState(CullState.CloseToCamera, beside);
        AssertState(CullState.Culled, gone);
    }

    [Fact]
    public void A_baked_lamp_can_be_culled_by_the_camera_while_all_others_are_culled_by_distance()
    {
        using var host = new Host();
        using var baking = new SceneBaking(typeof(InitGroup).Assembly);
        host.Load("Street", scene =>
        {
            scene.Create("Eye").Add<Camera>();
            var authored = scene.Create("Authored");
            authored.Add<CullPointEntityAuthoring>();
            // Both lamps are 20 metres from the cull point at the origin, where the launched
            // config already culls. Only their own camera setting can tell them apart.
            foreach (var z in new[] { 20, -20 })
                scene.Create("Lamp", authored).Add<CullStateEntityAuthoring>(c =>
                {
                    c.overrideCullConfig = true;
                    c.cullMethod = CullMethod.CameraView;
                })
                    .Transform.Position = new(0, 0, z);
            baking.Bake(authored);
        });
        // The baked cull point and lamps are copied into the world before the launch, so this test
        // needs neither AddPoint nor AddEntity.
        Entities.CopyFrom(baking.Finish());
        host.Step(0.02f);
        Launch(config);
        world.Update(0.02f);
        foreach (var lamp in Entities.Query().All<CullStateComponent>().ToArray())
            AssertState(Entities.Read<LocalTransform>(lamp).Position.Z > 0 ? CullState.InViewOfCamera : CullState.CloseToCamera, lamp);
    }

    [Fact]
    public void The_visible_distance_is_limited_by_the_maximum()
    {
        // The two limits are tied in both directions: raising the visible distance lifts the
        // maximum to 90, and lowering the maximum to 20 pulls the visible distance down with it.
        // The pair for what is behind the camera follows the same rule.
        var far = new CullConfig { visibleDistance = 90, behindVisibleDistance = 70 };
        Assert.Equal((90, 70), (far.maxDistance, far.behindMaxDistance));
        var near = new CullStateEntityAuthoring { maxDistance = 20, behindMaxDistance = 10 };
        Assert.Equal((20, 10), (near.visibleDistance, near.behindVisibleDistance));
    }

    [Fact]
    public void Cull_distances_of_a_copied_object_can_be_changed_alone()
    {
        using var host = new Host();
        var scene = host.Load("Town", static _ => { });
        var lamp = scene.Create("Lamp").Add<CullStateEntityAuthoring>(c => c.maxDistance = 100);
        // The copy must hold distances of its own. If both components shared one object, the 40
        // would also show up in the first lamp.
        var copy = ComponentUtil.CopyComponent(lamp, scene.Create("Other lamp"));
        copy.maxDistance = 40;
        Assert.Equal((100, 40), (lamp.maxDistance, copy.maxDistance));
    }

    /// <summary>An entity from a pool must not start as culled, or it would be removed before its first check.</summary>
    [Theory]
    [InlineData(true, CullState.Uninitialized, CullState.CloseToCamera)]
    [InlineData(false, CullState.InViewOfCamera, CullState.InViewOfCamera)]
    public void Baked_entities_do_not_start_as_culled(bool hasCull, CullState placed, CullState pooled)
    {
        using var host = new Host();
        using var baking = new SceneBaking(typeof(InitGroup).Assembly);
        host.Load("Authored", scene =>
        {
            scene.Create("Config").Add<CullConfigAuthoring>(c => c.cullConfig = new CullConfig { hasCull = hasCull });
            scene.Create("Lamp").Add<CullStateEntityAuthoring>();
            scene.Create("Car").Add<CullStateEntityAuthoring>(c => c.cullStateList = CullStateList.PreInit);
        });
        // The config, the lamp and the car are separate roots, so each has to be baked by itself.
        foreach (var root in host.Scenes[0].Roots)
            baking.Bake(root);
        var lamp = baking.EntityOf(host.Find("Lamp")!);
        var car = baking.EntityOf(host.Find("Car")!);
        // The pool components are added after baking but before Finish. Only the car has them,
        // which is why the two entities can start in different states.
        PoolEntityUtils.AddPoolComponents(baking.Entities, car);
        var baked = baking.Finish();
        Assert.Equal((placed, pooled), (baked.Read<CullStateComponent>(lamp).State, baked.Read<CullStateComponent>(car).State));
        Assert.False(baked.IsEnabled<CulledEventTag>(car));
        Assert.Equal(!hasCull, baked.IsEnabled<InViewOfCameraTag>(car));
    }

    /// <summary>Where static bodies aren't culled, the wall stays in the physics wherever the player is.</summary>
    [Theory]
    [InlineData(true, false)]
    [InlineData(true, true)]
    [InlineData(false, false)]
    public void A_wall_is_in_the_physics_only_while_the_player_is_near(bool cullsWalls, bool preparesWalls)
    {
        using var host = new Host();
        using var baking = new SceneBaking(typeof(InitGroup).Assembly);
        var settings = new GeneralSettingDataSimulation
        {
            WorldSimulationType = WorldSimulationType.Kelvo,
            CullPhysics = true,
            CullStaticPhysics = cullsWalls
        };
        baking.Entities.Add(baking.Entities.Create(), GeneralCoreSettingsRuntimeAuthoring.CreateConfigStatic(settings));
        host.Load("City", scene =>
        {
            var authored = scene.Create("Authored");
            authored.SetActive(false);
            authored.Add<CullConfigAuthoring>(c => c.cullConfig = config);
            var wall = scene.Create("Wall", authored);
            wall.Add<BoxCollider>(c => c.Size = new(1, 2, 4));
            wall.Add<CullPhysicsEntityAuthoring>(c => c.preinitEnabling = preparesWalls);
            baking.Bake(authored);
            var initializer = scene.Create("Start").Add<CitySimulationInitializer>();
            initializer.NetworkStatus = new SceneNetworkStatus();
            initializer.Construct(settings);
            initializer.Initialize();
        });
        var live = DefaultWorldHolder.Of(host);
        live.Entities.CopyFrom(baking.Finish());
        live.GetOrCreate<CullInitializerSystem>().Launch();
        var player = live.Entities.Create(ComponentType.Of<CullPointTag>(), ComponentType.Of<LocalTransform>());

        // Select calls HasWallFrom only as the values are compared, one after the other, so each
        // distance continues from the last. At 30 metres the wall is culled; at 12 it is between
        // the limits of 10 and 15, where it is present only if it is prepared. The return to 5
        // shows that a removed wall comes back.
        Assert.Equal([true, !cullsWalls, preparesWalls || !cullsWalls, true], new[] { 5, 30, 12, 5 }.Select(HasWallFrom));

        bool HasWallFrom(int metres)
        {
            live.Entities.Write<LocalTransform>(player).Position = new(metres, 0, 0);
            // The new position has to pass through the culling and then reach the physics, so the
            // ray is cast only after a few steps.
            for (var i = 0; i < 3; i++)
                host.Step(0.02f);
            // The ray runs from -5 to 5 along the X axis and crosses the wall at the origin,
            // wherever the player stands.
            return PhysicsWorld.Of(host).Raycast(new(-5, 0, 0), Vector3.UnitX, 10, out _);
        }
    }

    void Launch(CullConfig config)
    {
        // The config must exist as an entity before Launch is called, so these two steps can't be
        // swapped.
        Entities.Add(Entities.Create(), new CullSystemConfigReference { Config = CullSystemConfig.From(config) });
        world.GetOrCreate<CullInitializerSystem>().Launch();
    }

    Entity AddPoint(Vector3 place)
    {
        var point = Entities.Create(ComponentType.Of<CullPointTag>());
        Entities.Add(point, LocalTransform.At(place, Quaternion.Identity));
        return point;
    }

    Entity AddEntity(CullStateList list, Vector3 place)
    {
        var entity = Entities.Create(CullComponentsExtension.GetComponentSet(list));
        Entities.Add(entity, LocalTransform.At(place, Quaternion.Identity));
        return entity;
    }

    /// <summary>Checks the state, and that the state's tag is the only one that is enabled.</summary>
    void AssertState(CullState state, Entity entity)
    {
        // Together the checks allow one enabled tag for a real state. For Uninitialized they would
        // require that none is enabled.
        Assert.Equal(state, Entities.Read<CullStateComponent>(entity).State);
        Assert.Equal(state == CullState.Culled, Entities.IsEnabled<CulledEventTag>(entity));
        Assert.Equal(state == CullState.CloseToCamera, Entities.IsEnabled<InPermittedRangeTag>(entity));
        Assert.Equal(state == CullState.InViewOfCamera, Entities.IsEnabled<InViewOfCameraTag>(entity));
        Assert.Equal(state == CullState.PreInitInCamera, Entities.IsEnabled<PreInitInCameraTag>(entity));
    }

    /// <summary>The smallest distance whose square is at least the given one.</summary>
    static float RootAbove(float square)
    {
        var root = MathF.Sqrt(square);
        // The root is off by less than one step of a float, so the next larger value is enough.
        // Exact roots such as 10 for 100 are returned unchanged.
        return root * root < square ? MathF.BitIncrement(root) : root;
    }
}
