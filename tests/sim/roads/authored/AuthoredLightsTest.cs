/*
 * Checks lights that are authored as scene objects on a crossroad and then baked into entities.
 * The first test runs a whole town and records how the lights of a main and a side road alternate
 * when cars request green. The other two bake a crossroad inside the scene's load callback, copy
 * the result into a world of their own and update that world directly. Whatever is set on the
 * authored objects must therefore be set before baking. The last test also builds a post with
 * lamps, using the two helpers at the end.
 */
using System.Numerics;
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Xunit;

namespace Streethaul.Tests.Sim;

public class AuthoredLightsTest
{
    /// <summary>The main road has green until a car comes out of a side road. No green is too short to be used.</summary>
    [Fact]
    public void A_light_turns_green_when_a_car_waits()
    {
        var town = new TestTownScene
        {
            People = 0,
            Roads = authored =>
            {
                var cross = new LitCross(authored);
                // Two edges get trigger nodes and the other two keep their type, which is why
                // exactly two triggers are expected after the start.
                foreach (var node in (TrafficNode[])[cross.Edges[0], cross.Edges[2]])
                {
                    node.TrafficNodeType = TrafficNodeType.TriggerLight;
                    node.CustomAchieveDistance = 6; // distance at which cars start to brake for a red light
                    node.Object.Add<TrafficNodeLightTriggerAuthoring>().Reset();
                }
            },
        };
        town.Start(seed: 1);
        var waiting = TestTownScene.Entities.Query().All<LightTrigger>().ToArray();
        Assert.Equal(2, waiting.Length);
        var side = TestTownScene.Entities.Read<LightTrigger>(waiting[0]).SourceLightEntity;
        // Single also checks that the side road's request holds back one light and no more.
        var main =
            Assert.Single(TestTownScene.Entities.Read<DynamicBuffer<LightTriggerRelatedEntity>>(waiting[0]).AsSpan().ToArray()).LightEntity;
        var shown = new List<(LightState, LightState)>();
        var switched = new List<int>();
        // 120 s in frames of 0.02 s.
        for (var frame = 0; frame < 120 * 50; frame++)
        {
            town.Host.Step(0.02f);
            // The pattern matches every pair and only gives it a name. A pair is stored when it
            // differs from the last one, so the list holds changes and not frames.
            if ((StateOf(side), StateOf(main)) is var both && (shown.Count == 0 || shown[^1] != both))
            {
                shown.Add(both);
                switched.Add(frame);
            }
        }
        Assert.Equal([(LightState.Red, LightState.Green), (LightState.Green, LightState.Red)], shown.Take(2));
        // With two distinct pairs in all, the lights were never both green, and no yellow or
        // common red was shown.
        Assert.Equal(2, shown.Distinct().Count());
        // At least seven entries mean six changes, so cars got green and gave it back several
        // times.
        Assert.True(shown.Count > 6);
        // A car may come at any time after the start, so only what follows the first change was switched by a car.
        Assert.All(switched.Skip(1).Zip(switched.Skip(2)), static turn => Assert.InRange(turn.Second - turn.First, 4 * 50, int.MaxValue));
        Assert.Equal([], town.Host.LogLines.Errors);
        // As many cars as the town was given must still be there at the end.
        Assert.Equal(town.Cars, TestTownScene.Entities.Query().All<TrafficTag, SceneObjectRef>().Count);

        static LightState StateOf(Entity light) => TestTownScene.Entities.Read<LightHandlerComponent>(light).State;
    }

    /// <summary>The arrow's green begins five seconds before the road's, and lasts eight seconds.</summary>
    [Fact]
    public void An_arrow_lets_the_cars_of_one_path_start_earlier()
    {
        using var host = new Host();
        using var world = new EntityWorld(typeof(EntityWorld).Assembly, typeof(InitializerBase).Assembly);
        host.Load("Crossroad", scene =>
        {
            var authored = scene.Create("authored");
            var cross = new LitCross(authored);
            // Gives one path of the lane a light of its own, which then appears in the crossroad's
            // list of arrows. Its times are set before baking, because the world gets only the
            // baked result.
            cross.Edges[1].Lanes[0].paths[0].TryToAddCustomLight();
            var arrow = Assert.Single(cross.Crossroad.CustomArrowLights);
            arrow.startTimeOffset = -5;
            arrow.enabledDuration = 8;
            using var baking = new SceneBaking(typeof(InitializerBase).Assembly);
            baking.Bake(authored);
            world.Entities.CopyFrom(baking.Finish());
        });
        var entities = world.Entities;
        // Pairs the light of each lane with the separate light of a path that starts there. Paths
        // without one hold Entity.Null and are left out, so a single pair must remain.
        var paths = from lane in entities.Query().All<TrafficNodeComponent>().ToArray()
                    from path in entities.Read<DynamicBuffer<PathConnectionElement>>(lane).AsSpan().ToArray()
                    where path.CustomLightEntity != Entity.Null
                    select (Road: entities.Read<TrafficNodeComponent>(lane).LightEntity, Arrow: path.CustomLightEntity);
        var (road, arrowLight) = Assert.Single(paths);
        var seconds = new Dictionary<(LightState, LightState), int>();
        for (var second = 0; second < 40; second++)
        {
            world.Update(1);
            var both = (entities.Read<LightHandlerComponent>(road).State, entities.Read<LightHandlerComponent>(arrowLight).State);
            // Counts the seconds for which each pair of states is shown, one sample a second.
            seconds[both] = seconds.GetValueOrDefault(both) + 1;
        }
        // The arrow has 5 s alone and 3 s together with the road, which makes its 8 s. The road's
        // green lasts 3 + 12 = 15 s. A pair that never occurred would throw here and fail the test
        // too.
        Assert.Equal(5, seconds[(LightState.Red, LightState.Green)]);
        Assert.Equal(3, seconds[(LightState.Green, LightState.Green)]);
        Assert.Equal(12, seconds[(LightState.Green, LightState.Red)]);
    }

    [Fact]
    public void Lamps_that_are_entities_show_what_cars_obey()
    {
        using var host = new Host();
        using var world = new EntityWorld(typeof(EntityWorld).Assembly, typeof(InitializerBase).Assembly);
        host.Load("Crossroad", scene =>
        {
            var authored = scene.Create("authored");
            AddPost(authored, new LitCross(authored).Crossroad);
            using var baking = new SceneBaking(typeof(InitializerBase).Assembly);
            baking.Bake(authored);
            world.Entities.CopyFrom(baking.Finish());
        });
        // The two systems that pass a light's state on to lamp entities are added by hand to this
        // world.
        world.CreateAndAddSystemUnmanaged<WorldLightListenerSystem>();
        world.CreateAndAddSystemUnmanaged<WorldLightSwitchSystem>();
        var entities = world.Entities;
        var frames = entities.Query().All<LightFrameData>().ToArray();
        // One frame for each of the two groups that AddPost creates.
        Assert.Equal(2, frames.Length);
        var shown = new HashSet<(LightState, string)>();
        for (var step = 0; step < 100; step++)
        {
            world.Update(0.5f);
            foreach (var frame in frames)
            {
                var lamps = entities.Read<LightFrameData>(frame);
                // Joins the letters of the lamps that are lit, so two at once would give a text
                // such as "RY", and none an empty one.
                var lit = Show(lamps.RedEntity, "R") + Show(lamps.YellowEntity, "Y") + Show(lamps.GreenEntity, "G");
                shown.Add((
                    entities.Read<LightHandlerComponent>(entities.Read<LightFrameHandlerEntityComponent>(frame).RelatedEntityHandler).State,
                    lit));
            }
            // The query leaves out disabled components, so of the six lamps only one for each
            // frame may count.
            Assert.Equal(frames.Length, entities.Query().All<MeshInstance>().Count);
        }
        // The set must hold these three pairs and nothing else. A lamp that followed its light a
        // step late would add a pair such as red with "Y".
        Assert.Equal([(LightState.Green, "G"), (LightState.Yellow, "Y"), (LightState.Red, "R")], shown.OrderBy(state => state.Item1));

        string Show(Entity lamp, string name) => entities.IsEnabled<MeshInstance>(lamp) ? name : "";
    }

    /// <summary>
    /// Builds a post with one frame for each of the two groups and three lamps in each frame. It
    /// must be a child of the authored object, because that object is what gets baked.
    /// </summary>
    static void AddPost(SceneObject authored, TrafficLightCrossroad crossroad)
    {
        var post = authored.Scene.Create("post", authored);
        var lights = post.Add<TrafficLightObject>();
        lights.AssignCrossRoad(crossroad);
        for (var group = 0; group < 2; group++)
        {
            var frame = TrafficLightConverterUtils.CreateFrame(lights, group);
            frame.redLight = AddLamp(frame.Object);
            frame.yellowLight = AddLamp(frame.Object);
            frame.greenLight = AddLamp(frame.Object);
            lights.AddFrame(group, frame);
        }
        post.Add<TrafficLightObjectAuthoring>(authoring => authoring.trafficLightObject = lights);
    }

    /// <summary>
    /// The mesh sits on a child of the lamp, not on the lamp object that the frame refers to. The
    /// test still expects the baked lamp entity to switch a mesh on and off.
    /// </summary>
    static SceneObject AddLamp(SceneObject frame)
    {
        var glass = new MeshBuilder();
        glass.Quad(Vector3.Zero, Vector3.UnitY, Vector3.One, Vector3.UnitX, Color.White);
        var lamp = frame.Scene.Create("lamp", frame);
        frame.Scene.Create("glass", lamp).Add<MeshRenderer>(renderer =>
        {
            renderer.Mesh = glass.ToMesh("glass");
            renderer.Material = new Material(Shaders.Lit);
        });
        return lamp;
    }
}
