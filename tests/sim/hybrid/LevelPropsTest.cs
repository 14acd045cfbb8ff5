/*
 * Checks what becomes of a street prop when it is baked, knocked about, hidden from view or set
 * down on a surface. The tests of the first kind go through Bake, which builds a one-post scene,
 * turns it into entities, copies these into the test's own world and only then creates the prop
 * systems. After that a test changes the prop's transform or its cull tag, updates the world and
 * reads the tags and lamps that result. The snapping tests need no entities: they load colliders
 * into the host, sync its physics and look at the height where the prop ends up.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Culling;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Roads;
using Xunit;

namespace Streethaul.Tests.Sim;

public sealed class LevelPropsTest : IDisposable
{
    readonly Host host = new() { Random = new SeededRandom(1), IsRepeatable = true };
    readonly EntityWorld world = new(typeof(EntityWorld).Assembly, typeof(InitGroup).Assembly);

    EntityManager Entities => world.Entities;

    public void Dispose()
    {
        world.Dispose();
        host.Dispose();
    }

    /// <summary>The prop stands at (5, 0, 5) and faces east.</summary>
    Entity Bake(bool hasLights = false, bool canBreak = true)
    {
        // Set inside the callback below, so the scene must have been built by the time this is
        // handed to the baking.
        SceneObject authored = null!;
        host.Load("Street", scene =>
        {
            authored = scene.Create("EntitySubScene");
            var post = scene.Create("Post", authored);
            // A yaw of 90 degrees turns the forward axis from +Z to +X, which is the east of the
            // summary. The tests measure turns and the restored rotation against it.
            post.Transform.Place(new(5, 0, 5), Rotations.Yaw(90));
            post.Add<PropsAuthoring>(p => p.hasCustomPropReset = hasLights);
        });
        var settings = new GeneralSettingDataSimulation
        {
            WorldSimulationType = WorldSimulationType.Kelvo,
            PropsDamageSystemSupport = canBreak
        };
        using var baking = new SceneBaking(typeof(PropsAuthoring).Assembly);
        // Both configs are made from the same settings and stand in the baking world before Bake
        // runs. This is how canBreak reaches the prop and decides about its components.
        baking.Entities.Add(baking.Entities.Create(), GeneralCoreSettingsRuntimeAuthoring.CreateConfigStatic(settings));
        baking.Entities.Add(baking.Entities.Create(), GeneralSettingsCommonRuntimeAuthoring.CreateConfigStatic(settings));
        baking.Bake(authored);
        Entities.CopyFrom(baking.Finish());
        // Single throws unless the bake has made exactly one entity with a cull state, so a second
        // prop in this scene would break each test that calls Bake.
        var prop = Entities.Query().Present<CullStateComponent>().Single();
        // The prop starts as one that is in view. The light test switches this tag on later to
        // bring about the reset.
        Entities.SetEnabled<CulledEventTag>(prop, false);
        Entities.Add(prop, PhysicsWorldIndex.Simulated);
        world.CreateAndAddSystemUnmanaged<LightPropDamageSystem>();
        world.CreateAndAddSystemUnmanaged<LightPropResetSystem>();
        world.CreateAndAddSystemUnmanaged<PropsResetSystem>();
        world.CreateAndAddSystemUnmanaged<PropsDamageSystem>();
        world.CreateAndAddSystemUnmanaged<PropsCullSystem>();
        return prop;
    }

    /// <summary>
    /// Each case changes one thing, and the pairs enclose the limits: a shift counts from somewhere
    /// between 0.31 and 0.32 m, a turn from between 4.9 and 5.1 degrees.
    /// </summary>
    [Theory]
    [InlineData(0.31f, 0, 0, false)]
    [InlineData(0.32f, 0, 0, true)]
    [InlineData(0, 4.9f, 0, false)]
    [InlineData(0, 5.1f, 0, true)]
    [InlineData(0, 0, 90, true)]
    public void A_prop_counts_as_hit_when_it_was_moved_turned_or_knocked_over(float metres, float turn, float fall, bool isHit)
    {
        var prop = Bake();
        // The baked yaw is 90 degrees, so the turn is added to that: 4.9 gives a yaw of 94.9,
        // which is still within the limit.
        Entities.Write<LocalTransform>(prop) = LocalTransform.At(new(5 + metres, 0, 5), Rotations.Euler(fall, 90 + turn, 0));
        world.Update(0.02f);
        Assert.Equal(isHit, Entities.IsEnabled<PropsProcessDamageTag>(prop));
    }

    [Fact]
    public void A_light_that_was_knocked_over_goes_dark_and_is_restored_once_it_is_out_of_view()
    {
        var post = Bake(hasLights: true);
        // The order matters: index 0 is the red lamp and index 1 the green one, both for the frame
        // data and for the letters in Lit.
        Entity[] lamps = [.. Enumerable.Range(0, 2).Select(_ => Entities.Create(ComponentType.Of<MeshInstance>()))];
        Entity handler = Entities.Create(), frame = Entities.Create(ComponentType.Of<LightHandlerStateUpdateTag>());
        Entities.Add(handler, new LightHandlerComponent { State = LightState.Red });
        Entities.Add(frame, new LightFrameHandlerEntityComponent { RelatedEntityHandler = handler });
        // The frame still records RedYellow while its handler is already at Red, so the two differ
        // when the systems first run.
        Entities.Add(frame, new LightFrameHandlerStateComponent { CurrentLightState = LightState.RedYellow });
        Entities.Add(frame, new LightFrameData { RedEntity = lamps[0], GreenEntity = lamps[1] });
        Entities.AddDisabled<PropsDamagedTag>(frame);
        Entities.Add<LightPropTag>(post);
        Entities.Add(post, new DynamicBuffer<LightFrameEntityHolderElement>());
        // This entry is the link from the post to its light frame, by which damage to the post can
        // reach the lamps.
        Entities.Buffer<LightFrameEntityHolderElement>(post).Add(new() { FrameEntity = frame });
        world.CreateAndAddSystemUnmanaged<WorldLightSwitchSystem>();
        // Gives one character for each lamp, its letter if it is lit and a dash if not: "r-" means
        // red alone, "--" means dark.
        string Lit() => string.Join("", lamps.Select((lamp, i) => Entities.IsEnabled<MeshInstance>(lamp) ? "rg"[i..(i + 1)] : "-"));
        void Wait()
        {
            // Several frames, so that a tag set by one system in one frame can still be acted on
            // by another in the next.
            for (var i = 0; i < 4; i++)
                world.Update(0.02f);
        }
        Entities.SetEnabled<MeshInstance>(lamps[1], false);
        Wait();
        Assert.Equal("r-", Lit());

        // The post is put 4 m away from its place and tipped by 90 degrees, both far beyond the
        // limits for a hit.
        Entities.Write<LocalTransform>(post) = LocalTransform.At(new(9, 0.3f, 5), Rotations.Euler(90, 0, 0));
        Wait();
        Assert.Equal(("--", true), (Lit(), Entities.IsEnabled<PropsDamagedTag>(post)));

        // From here on the post counts as out of view. The damage is undone only now, not while
        // somebody could see it.
        Entities.SetEnabled<CulledEventTag>(post, true);
        Wait();
        var place = Entities.Read<LocalTransform>(post);
        Assert.Equal(new(5, 0, 5), place.Position);
        // Compares where the forward axis points rather than the quaternions, because q and -q are
        // the same rotation and would differ number by number.
        Assert.True(Vector3.Distance(Vector3.UnitX, Vector3.Transform(Vector3.UnitZ, place.Rotation)) < 1e-3f);
        Assert.Equal(("r-", false), (Lit(), Entities.IsEnabled<PropsDamagedTag>(post)));
    }

    /// <summary>
    /// With damage support off, the bake leaves out PropsComponent and gives the prop the ordinary
    /// physics culling tag instead of the custom one.
    /// </summary>
    [Fact]
    public void A_prop_that_cannot_break_is_culled_like_any_other_body()
    {
        var prop = Bake(canBreak: false);
        Assert.Equal(
            (false, true, false),
            (Entities.Has<PropsComponent>(prop), Entities.Has<CullPhysicsTag>(prop), Entities.Has<CustomCullPhysicsTag>(prop)));
    }

    /// <summary>
    /// From 1 m up the prop drops to the ground at 0. From 2.5 m up it finds nothing within reach
    /// and keeps its height.
    /// </summary>
    [Theory]
    [InlineData(1, 0)]
    [InlineData(2.5f, 2.5f)]
    public void A_prop_is_put_on_the_ground_below_it(float height, float expected)
    {
        PropsAuthoring prop = null!;
        host.Load("Street", scene =>
        {
            scene.Create("Ground").Add<BoxCollider>(c =>
            {
                // The box is 2 m high with its centre at -1, so its top lies at exactly 0.
                c.Size = new(50, 2, 50);
                c.Center = new(0, -1, 0);
            });
            prop = scene.Create("Post").Add<PropsAuthoring>();
            // The prop has a collider of its own, on a child. The snap must pass over it and find
            // the ground instead.
            scene.Create("Pole", prop.Object).Add<BoxCollider>(c => c.Size = new(0.2f, 4, 0.2f));
        });
        prop.Transform.Position = new(0, height, 0);
        // The prop was moved after the scene was loaded, so physics has to take over the new
        // positions before the snap searches for a surface.
        PhysicsWorld.Of(host).Sync();
        prop.SnapToSurface();
        Assert.Equal(expected, prop.Transform.Position.Y, 1e-3f);
    }

    [Fact]
    public void Only_the_chosen_object_counts_as_ground_also_below_others()
    {
        SceneObject bridge = null!, prop = null!;
        host.Load("Street", scene =>
        {
            foreach (var (name, height) in (ReadOnlySpan<(string, float)>)[("Ground", 0), ("Bridge", 5), ("Roof", 9)])
            {
                var box = scene.Create(name);
                box.Add<BoxCollider>(c => c.Size = new(50, 2, 50));
                // Each box is 2 m high, so a centre at height - 1 puts its top at the given
                // height: 0, 5 and 9.
                box.Transform.Position = new(0, height - 1, 0);
                // Keeps the bridge once it is found; the passes for the other two boxes leave the
                // variable as it was.
                bridge = name == "Bridge" ? box : bridge;
            }
            prop = scene.Create("Post");
        });
        PhysicsWorld.Of(host).Sync();
        SnapUtils.SnapToSurface(prop.Transform, -1, customSnapObject: bridge);
        // The result is the top of the bridge, neither the ground at 0 nor the roof at 9.
        Assert.Equal(5, prop.Transform.Position.Y, 1e-3f);
    }
}
